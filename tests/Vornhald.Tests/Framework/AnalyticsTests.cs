using System.Text.Json;
using Vornhald.Config;

namespace Tests.Framework;

/// <summary>What is told about the player stays on his computer, in the words that reports are made of.</summary>
public class AnalyticsTests
{
    [Fact]
    public void Events_are_written_with_their_properties()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        Main.AdExposed(AdPlaceId.Magnet);
        Main.AdExposed(AdPlaceId.ExchangeTicket); // isn't counted
        Main.AdExposed((AdPlaceId)99);
        Main.CompleteGuide("first", 3, ifSkip: false);
        Main.OpenUI("MapOverseaUIForm");
        var box = new BeginnerSupplyBoxConfig { Name = "Box.First" };
        Main.OpenSupplyBox(box, "金币", 0);
        Main.OpenSupplyBox(box, "金币", 10);
        Main.BuySkin(new StoreItemOverSeaSkinConfig { PropName = "Skin.Gold", Price = 60, HeroGuid = Guid.NewGuid() });
        game.Game.Ads.Init(new BuiltInAds());
        Task<bool> watched = Main.WatchVideo(AdPlaceId.ResultDoubleCoin, new AssetGet("Coins", "7", 40));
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
            """ads_watch_success ResultDoubleCoin battle_end True [{"asset_type":"Coins","asset_id":"7","asset_num":40}] BuiltInAds""",
        ], told);
        Assert.Equal(3, Main.CurGuideId);
    }
}
