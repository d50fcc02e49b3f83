using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>The way through the game as a player goes it.</summary>
public class RoadTests
{
    [Theory]
    [InlineData("en")]
    [InlineData("zh-Hans")]
    public void From_the_title_into_a_battle_and_back(string locale)
    {
        using var game = new GameDriver(locale: locale);
        void Stop<T>(string name, double seconds = 1) where T : UIFormBase
        {
            game.WaitFor<T>();
            game.Pass(seconds);
            game.Photograph($"{locale}/{name}");
        }

        game.OldPlayer();
        game.Game.Start();
        game.Press("Agreement");
        Stop<TitleUIForm>("title", 0.5);
        game.Press("StartGame");
        Stop<HallUIForm>("hall", 2);
        game.Press("Menu");
        game.Press("Setting");
        Stop<SettingUIForm>("settings");
        game.Press("ReturnClose");
        game.WaitFor("the hall", () => !game.Forms.Has<SettingUIForm>());
        game.Steer(Vector2.UnitY, 0.3);
        Assert.Equal(game.Game.Texts.Get("Script", "Function.Quendrel"), game.Text("Function/Face/Text"));
        game.Photograph($"{locale}/room");
        game.Steer(-Vector2.UnitY, 0.3);
        game.Press("Function");
        Stop<MapOverseaUIForm>("map");
        game.Click(game.Find("MapPreview")!.Rect().Center);
        game.WaitFor("modes", () => game.Find("Easy/Btn") != null);
        game.Photograph($"{locale}/modes");
        game.Press("SearchDrop");
        game.WaitFor<MapDropUIForm>();
        game.WaitFor("drops", () => game.Find("MaterialContent")?.Children.Count > 1);
        game.Pass(0.5);
        game.Click(game.Find("MaterialContent")!.Children[0].Rect().Center);
        game.Photograph($"{locale}/drops");
        game.Strike(Key.Escape);
        game.WaitFor("modes", () => !game.Forms.Has<MapDropUIForm>());
        game.Press("Easy/Btn");
        Stop<LoadingMapUIForm>("loading");
        game.Haste = 4;
        Stop<BattleInfoUIForm>("battle", 4);
        MapConfig map = game.Game.Stage.MapConfig!;
        Guid next = ((MapRewardConfig)map.CompletionReward[MapMode.Easy]).MapGuid;
        Assert.Null(Account.Instance.MapData.GetMapItemData(next));
        game.Open<DataDebugWindow>();
        game.Press("Nothing hurts");
        game.Strike(Key.Escape);
        game.WaitFor("the battle", () => !game.Forms.Has<DataDebugWindow>());
        BattleContext battle = BattleContext.Current!;
        Assert.True(battle.World.Has<LockHp>(battle.Services.CenterControlComponent.GetPlayerEntity));
        battle.Events.Raise(new OnBattleFinish(BattleResult.Victory));
        Stop<BattleFinishUIForm>("finish");
        game.Press("Comfirm");
        Stop<ResultUIForm>("result");
        long coins = Account.Instance.Coin.Value;
        Assert.True(coins > 0);
        Assert.Equal(1, Account.Instance.StatisticsData.GetStatisticsCount(AchievementDataType.Explore, $"{map.MapIndex}-{MapMode.Easy}-Win"));
        Assert.NotNull(Account.Instance.MapData.GetMapItemData(next)); // what the first victory pays
        Assert.Equal((coins.InDigits(), true), (game.Text("Facts/Coin/Value"), game.Find("Twice") != null));
        long Saved() => game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!.Coin.Value;
        Assert.Equal(coins, Saved());
        game.Press("Confirm");
        game.WaitFor<HallUIForm>();

        // Today's gift is his as he comes in, that of the month with it, and nothing covers the tavern.
        Assert.True(Saved() > coins);
        game.Pass(4);
        game.Photograph($"{locale}/home");
        Assert.IsType<HallUIForm>(game.Forms.Top);
        game.ExpectNoErrors();
    }
}
