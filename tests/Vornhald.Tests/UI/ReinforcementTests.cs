using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.UI;

public sealed class ReinforcementTests
{
    /// <summary>Nobody is asked, unless he has to watch something for it.</summary>
    [Fact]
    public void After_a_lost_night_help_lies_in_the_boat()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        int entered = 0;
        Task Enter()
        {
            entered++;
            return Task.CompletedTask;
        }
        game.Finish(TimeLimitedReinforcementUIForm.Offer(Enter, MapMode.Easy)); // not before the first night
        Assert.Equal(1, entered);

        (Account.Instance.IsCompletePlayIndependently, Account.Instance.LastBattleResult) = (true, BattleResult.Defeat);
        List<TimeLimitedReinforcementConfig> all = Database.Get<TimeLimitedReinforcementDatabase>().Values;
        foreach ((MapMode mode, int kind) in new[] { (MapMode.Easy, 2), (MapMode.Nightmare, 3), (MapMode.Endless, 1), (MapMode.Wild, 0) })
        {
            game.Finish(TimeLimitedReinforcementUIForm.Offer(Enter, mode));
            Assert.Same(all[kind], game.Game.Stage.Director.SelectTimeLimitedReinforcementConfig);
        }
        Assert.Equal(5, entered);

        game.Game.Ads.Init(new PaidVideos());
        game.Finish(TimeLimitedReinforcementUIForm.Offer(Enter, MapMode.Easy));
        game.WaitFor<TimeLimitedReinforcementUIForm>();
        game.WaitFor("kinds of help", () => game.Find("Rows")?.Children.Count == all.Count);
        game.Pass(1);
        game.Photograph("reinforcement");
        game.Click(game.Find("Rows")!.Children[1].Rect().Center);
        game.Press("ShowReward");
        game.WaitFor("the battle", () => entered == 6);
        Assert.Same(all[1], game.Game.Stage.Director.SelectTimeLimitedReinforcementConfig);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Help_ends_after_five_minutes_and_leaves_nothing()
    {
        using var app = new TestApp();
        var battle = new HeadlessBattle(app.App, Tests.Content.Load<MapDatabase>().Values[0]) { Steer = ScriptedPlayer.Fight };
        battle.Director.SelectTimeLimitedReinforcementConfig = new()
        {
            AddStatEntries = [new SpeedStatEntry { Ratio = true, Value = 0.5f }], RemoveStatEntries = [new SpeedStatEntry { Ratio = true, Value = -0.5f }],
            AddStatModifer = [new() { StatType = StatType.Atk, ModiferType = ModiferType.Scale, Value = 1 }],
            RemoveStatModifer = [new() { StatType = StatType.Atk, ModiferType = ModiferType.Scale, Value = -1 }],
        };
        battle.Enter(MapMode.Easy);
        battle.Play(0.1f);
        battle.Director.CancellationTokenSource.Cancel(); // nobody comes: five minutes of a crowd take long
        battle.Gains.ChooseLevelUp = null; // nothing else makes him stronger
        (float Speed, float Attack) Strength() =>
            (battle.World.Get<SpeedData>(battle.Hero).FixValue.Ratio, battle.World.Get<EquipmentData>(battle.Gains.WeaponDictionary[0].WeaponEntity).Atk.Ratio);
        (float Speed, float Attack) helped = Strength();
        battle.Play(299);
        Assert.Equal(helped, Strength());
        battle.Play(3);
        Assert.Equal((helped.Speed - 0.5f, helped.Attack - 1), Strength());
        battle.Leave();
        BattleContext.Current?.Dispose();
        Assert.Empty(app.Logged);
    }
}
