using System.Text.Json;
using Vornhald.Services;

namespace Tests.Framework;

/// <summary>What is told about the player stays on his computer, in the words that reports are made of.</summary>
public class AnalyticsTests
{
    [Fact]
    public void Events_are_written_with_their_properties()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        Reports.AdExposed(AdPlaceId.Magnet);
        Reports.AdExposed(AdPlaceId.ExchangeTicket); // isn't counted
        Reports.AdExposed((AdPlaceId)99);
        Reports.CompleteGuide("first", 3, ifSkip: false);
        Reports.OpenUI("MapOverseaUIForm");
        var box = new BeginnerSupplyBoxConfig { Name = "Box.First" };
        Reports.OpenSupplyBox(box, "金币", 0);
        Reports.OpenSupplyBox(box, "金币", 10);
        Reports.BuySkin(new StoreItemOverSeaSkinConfig { PropName = "Skin.Gold", Price = 60, HeroGuid = Guid.NewGuid() });
        game.Game.Ads.Init(new BuiltInAds());
        Task<bool> watched = Videos.Watch(AdPlaceId.ResultDoubleCoin, new AssetGet("Coins", "7", 40));
        game.Press("WarningButton");
        Assert.True(game.Finish(watched));

        string[] told = [.. File.ReadLines(Path.Combine(game.PrivateFolder, "analytics.log")).Select(static line =>
        {
            JsonElement entry = JsonDocument.Parse(line).RootElement;
            return $"{entry.GetProperty("Name")} {string.Join(' ', entry.GetProperty("Properties").EnumerateObject()
                .Where(static property => property.Name is not ("cost_time" or "ads_duration")).Select(static property => property.Value))}";
        })];
        Assert.Equal(
        [
            "ads_button_show Magnet battle",
            "guide_complete first 3 False",
            "on_ui_open MapOverseaUIForm",
            "open_supply_box Box.First 金币 10",
            "buy_skin Skin.Gold  60",
            "on_ui_open UniversalDialogUIForm",
            """ads_watch_success ResultDoubleCoin battle_end True [{"asset_type":"Coins","asset_id":"7","asset_num":40}] BuiltInAds""",
        ], told);
        Assert.Equal(3, Reports.CurGuideId);
    }
}
