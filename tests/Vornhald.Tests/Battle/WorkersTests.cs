namespace Tests.Battle;

public sealed class WorkersTests
{
    /// <summary>It is the same for any number of threads, and as often as it is fought.</summary>
    [Fact]
    public void One_seed_gives_one_battle()
    {
        Content.Load<HeroDatabase>();
        var alone = Fight(1);
        Assert.Contains(alone, static unit => unit.Hp is > 100 and < 1e6f); // there was a fight
        Assert.Equal(alone, Fight(8));
        Assert.Equal(alone, Fight(8));
    }

    /// <summary>The battle is warm by then. Now and then a list still grows to a length that it hasn't had.</summary>
    [Fact]
    public void Most_ticks_make_no_garbage()
    {
        const int Ticks = 50, LongestWarmUp = 20;
        Content.Load<HeroDatabase>();
        using TestWorld test = CrowdedBattle.Create(workers: 1, enemies: 600, shots: 1500, pickups: 500);
        Assert.Contains(Enumerable.Range(0, LongestWarmUp), _ => Enumerable.Range(0, Ticks).Count(_ => IsClean(test)) > Ticks / 2);
    }

    static bool IsClean(TestWorld test)
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        test.Tick();
        return GC.GetAllocatedBytesForCurrentThread() == before;
    }

    static (float X, float Y, float Hp)[] Fight(int workers)
    {
        using TestWorld test = CrowdedBattle.Create(workers, enemies: 3000, shots: 800, pickups: 500);
        test.Tick(times: 60);
        Assert.Empty(test.Logged);
        return [.. test.World.Query<Translation, HPData>().ToList().Select(unit =>
            (test.Get<Translation>(unit).X, test.Get<Translation>(unit).Y, test.Get<HPData>(unit).Hp.CurrentValue))];
    }
}
