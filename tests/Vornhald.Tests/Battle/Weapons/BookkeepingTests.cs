using Vornhald.PlayerData;
using KillStatistics = Vornhald.Battle.Combat.LevelStatisticsSystem;
using Progress = Vornhald.OuterSystem.PlayerControllerSystem;
using PropsKeeper = Vornhald.OuterSystem.PropsSystem;
using Statistics = Vornhald.OuterSystem.LevelStatisticsSystem;

namespace Tests.Battle.Weapons;

/// <summary>What is counted in a battle, and what is cleared away.</summary>
public sealed class BookkeepingTests : IDisposable
{
    readonly TestWorld test = TestWorld.With(typeof(Progress), typeof(KillStatistics), typeof(Statistics), typeof(PropsKeeper));

    public void Dispose() => test.Dispose();

    [Theory]
    [InlineData(2000, 0)]
    [InlineData(2001, 10)]
    public void Too_many_gems_far_away_become_a_few_worth_the_same(int count, int few)
    {
        test.Battle.Get<PathFindingGrid>().SetGrid(10, 10, 10, default, [.. Enumerable.Repeat(true, 100)]);
        for (int i = 0; i < count; i++)
            test.Create(new Exp { Count = 2 }, new LocalToWorld { Value = Matrix3x2.CreateTranslation(i < 501 ? 0 : 80, 0) });
        test.Battle.Frame.Find<PropsKeeper>()!.ResetAllFarExp();
        List<Entity> left = test.World.Query<Exp>(typeof(Destroy)).ToList();
        Assert.Equal(few == 0 ? count : 501 + few, left.Count);
        Assert.Equal(count * 2, left.Sum(gem => test.Get<Exp>(gem).Count), 2);
        Vector2 view = new Vector2(test.Services.CameraRectWidth, test.Services.CameraRectHeight) / 2;
        Assert.All(left.FindAll(test.Has<Props>), gem => // nothing appears before the player's eyes
            Assert.True(Vector2.Abs(test.Get<Translation>(gem).XY) is var place && (place.X > view.X || place.Y > view.Y)));
    }

    [Fact]
    public void A_settled_battle_counts_for_tasks()
    {
        Content.Load<EnemyDatabase>();
        Account.LoadSave(new Account { IsCompleteBeginnerTutorial = true });
        KillStatistics kills = test.Battle.Frame.Find<KillStatistics>()!;
        kills.KillEnemyCnt = 14;
        kills.KillEnemyTypeDic = new() { [0] = 12, [KillStatistics.EliteKey] = 2, [-5] = 1 };
        Statistics statistics = test.Battle.Frame.Find<Statistics>()!;
        statistics.GameOverStatistics(new MapConfig { MapIndex = 3 }, coin: 70, seconds: 61.5f);
        statistics.VictoryStatistics(new MapConfig { MapIndex = 3 }, MapMode.Nightmare);
        (string Key, int Count)[] expected =
        [
            ("Kill", 14), ("KillElite", 2), ("KillBoss", 1), ("Coin", 70), ("Live", 61), ("Map3", 1), ("Times", 1), ("Victory", 1),
            ("NightmareVictory", 1), ("Death", 0),
        ];
        var counted = Account.Instance.StatisticsData.StatisticsDic.Values.SelectMany(static counters => counters).ToDictionary();
        Assert.Equal(expected, expected.Select(one => (one.Key, counted[one.Key])));
    }
}
