using Vornhald.Config;
using Vornhald.PlayerData;

namespace Tests.UI;

public class MapTests
{
    /// <summary>Even when a reward covers the strip at first.</summary>
    [Fact]
    public void A_new_place_comes_to_the_middle_and_loses_its_lock_before_the_players_eyes()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        MapConfig[] maps = [.. Database.Get<MapDatabase>()!.Values.Where(static map => !map.Ignore)];
        account.MapData.MapItemList[0].IsNew = false;
        account.MapData.AddMap(maps[1].Guid);
        game.Open<RewardUIForm>(new CoinRewardConfig(1)); // once read from disk, it opens before the strip has turned
        game.Strike(Key.Escape);
        game.WaitFor("its end", () => !game.Forms.Has<RewardUIForm>());
        game.Forms.Open<MapOverseaUIForm>();
        game.WaitFor<MapOverseaUIForm>();
        game.Open<RewardUIForm>(new CoinRewardConfig(1));
        game.Pass(2);
        game.Strike(Key.Escape);
        Assert.Equal(maps[1].Name.Of(game.Game.Texts), game.Text("Words/Name"));
        SceneObject strip = game.Find("ScrollView")!;
        bool IsLocked() => strip.GetAll<Image>().Any(static picture => picture.Object is { Name: "Lock", ActiveInTree: true } @lock && Math.Abs(@lock.Rect().Center.X - 540) < 150);
        game.WaitFor("its lock", IsLocked);
        Assert.False(game.Forms.Has<RewardUIForm>());
        game.Photograph("new-place");
        game.WaitFor("its end", () => !IsLocked());
        game.ExpectNoErrors();
    }
}
