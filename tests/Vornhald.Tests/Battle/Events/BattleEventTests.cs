namespace Tests.Battle.Events;

public sealed class BattleEventTests : IDisposable
{
    readonly TestApp app = new();
    readonly TestWorld test = TestWorld.With(
        typeof(DamageSystem), typeof(DeathSystem), typeof(DestroySystem), typeof(PropsSystem), typeof(EcsEventSystem));

    public void Dispose()
    {
        test.Dispose();
        app.Dispose();
        Assert.Empty(test.Logged);
    }

    void Frames(int count)
    {
        for (int i = 0; i < count; i++)
        {
            test.Tick();
            app.App.Frame(1 / 60.0);
        }
    }

    [Fact]
    public void A_dead_boss_wins_the_battle_and_takes_all_creatures_along()
    {
        var boss = test.Create(new Enemy(), new Boss(), new Translation(), new LocalToWorld(), new Dead());
        var other = test.Create(new Enemy(), new Translation());
        var material = test.Create(new EnemyMaterial());
        Frames(5);
        Assert.False(test.Services.Start);
        Assert.True(test.Services.CancellationTokenSource.IsCancellationRequested);
        Assert.Equal((true, false), (test.World.Exists(boss), test.World.Exists(other)));
        Assert.True(test.Has<ClaimPropsState>(material));
    }

    [Theory]
    [InlineData(0, false, true)]
    [InlineData(1, false, true)]
    [InlineData(9, false, false)]
    [InlineData(0, true, false)] // there a boss ends no night
    public void Whoever_falls_in_one_moment_with_the_boss_has_won(int ticksLater, bool isEndless, bool wins)
    {
        test.Services.IsEndless = isEndless;
        Entity hero = test.Services.GetPlayerEntity = test.Create(new Player(), new Translation(), new LocalToWorld(), new HPData(9), new Dead());
        test.Get<HPData>(hero).Hp.CurrentValue = -5;
        Entity boss = test.Create(new Enemy(), new Boss(), new Translation(), new LocalToWorld());
        Frames(ticksLater);
        test.World.Put(boss, new Dead());
        Frames(10);
        Assert.Equal((!wins, !wins, !wins), (test.Services.Start, test.Has<Dead>(hero), test.Has<Disabled>(hero)));
        Assert.Equal(wins ? 1 : -5, test.Get<HPData>(hero).Hp.CurrentValue);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_fallen_boss_holds_nobody(bool hasFallen)
    {
        test.Services.IsEndless = true;
        Entity skill = test.Create(new SkillData());
        Entity hero = test.Services.GetPlayerEntity = test.Create(new Player(), new Imprison { Creator = skill, Time = 3 });
        var skills = new Buf<SkillEntityData>();
        skills.Add(new() { MainEntity = skill });
        Entity boss = test.Create(new Enemy(), new SmallBoss(), new SpriteColor(), skills);
        if (hasFallen)
            test.World.Add<Dead>(boss);
        Frames(1);
        Assert.Equal(!hasFallen, test.Has<Imprison>(hero));
    }

    [Fact]
    public void Whoever_gets_away_is_not_counted_among_the_fallen()
    {
        using TestWorld night = TestWorld.With(typeof(EcsEventSystem), typeof(LevelStatisticsSystem), typeof(DeathSystem), typeof(DestroySystem));
        Entity thief = night.Create(new Enemy(), new Translation(99, 0), new LocalToWorld());
        night.Battle.Events.Raise(new EscapeEvent(new Vector3(99, 0, 0), thief));
        night.Tick(times: 5);
        Assert.Equal((false, 0), (night.World.Exists(thief), night.Battle.Frame.Find<LevelStatisticsSystem>()!.KillEnemyCnt));
    }

    [Fact]
    public void The_battle_waits_while_a_boss_enters_and_goes_on_whatever_happens()
    {
        var boss = test.Create(new Boss(), new Translation(7, 8), new SpriteSheetAnimationData { UpdateMode = UpdateMode.EngineDeltaTime });
        TimeSystem.Pause();
        test.Battle.Events.Raise(new OnBossCreate(boss, new(7, 8, 0)));
        Frames(60);
        Assert.True(test.Services.FollowPlayer); // an open dialog comes first
        TimeSystem.Resume();
        Frames(60);
        Assert.Equal((false, new Vector2(7, 8), 7), (test.Services.FollowPlayer, test.Services.Position, test.Get<Translation>(boss).X));
        Assert.True(test.Battle.Clock.IsPaused);
        Frames(200);
        Assert.True(test.Services.FollowPlayer);
        Assert.False(test.Battle.Clock.IsPaused);
        Assert.Equal(UpdateMode.GameTime, test.Get<SpriteSheetAnimationData>(boss).UpdateMode);
    }

    [Theory]
    [InlineData(0, 300)]
    [InlineData(3, 180)]
    [InlineData(9, 100)]
    public void Endless_loops_shorten_the_time_for_a_boss(int loop, float seconds)
    {
        (test.Services.IsEndless, test.Services.EndlessLoopRound) = (true, loop);
        var boss = test.Create(new Boss { EndGameTime = 300 }, new EndlessBoss { LoopReduceTime = 40, EndGameMinTime = 100 });
        test.Battle.Events.Raise(new OnBossCreate(boss, default));
        Assert.Equal(seconds, test.Get<Boss>(boss).EndGameTime);
    }

    [Fact]
    public void Chests_open_one_after_the_other()
    {
        TimeSystem.Pause();
        for (int i = 0; i < 2; i++)
            test.Battle.Events.Raise(new OnClaimTreasureChestEvent(Rarity.Rare));
        Frames(3);
        Assert.DoesNotContain(test.Services.Sounds, sound => sound.Contains("Chest"));
        TimeSystem.Resume();
        Frames(3);
        Assert.Equal(2, test.Services.Sounds.Count(sound => sound.Contains("Chest")));
    }

    [Fact]
    public void A_row_of_barrels_leaves_one_gap_and_the_boss_rests_a_second()
    {
        Entity skill = test.Create(new ParkourShockComplete());
        test.Battle.Events.Raise(new ParkourShockEvent(2, skill));
        float[] row = [.. test.World.Query<ParkourObstacle, Translation>().ToList().Select(barrel => test.Get<Translation>(barrel).X).Order()];
        Assert.Equal(7, row.Length);
        Assert.All(row, x => Assert.Equal(1, MathF.Abs(x) % 2));
        Assert.InRange(row[0], -7, -5);
        Frames(70);
        Assert.Equal((true, false), (test.Has<Disabled>(skill), test.Has<ParkourShockComplete>(skill)));
    }

    [Fact]
    public void Lights_show_the_way_of_a_cart_until_it_is_over()
    {
        Entity lost = test.Create(new GetHurtByEnemyCollision()), other = test.Create(new GetHurtByEnemyCollision());
        test.Battle.Events.Raise(new OnCreateColdCarEvent(lost, new(1, 2), new(3, 4)));
        test.Battle.Events.Raise(new OnCreateColdCarEvent(other, new(5, 6), new(7, 8)));
        Assert.Equal([1, 3, 5, 7], Lights());
        test.World.Destroy(lost);
        test.Battle.Events.Raise(new OnColdCarFailedEvent());
        Frames(3);
        Assert.Equal([5, 7], Lights());
        test.World.Add<Dead>(other);
        test.Battle.Events.Raise(new OnColdCarSuccessEvent());
        Frames(3);
        Assert.Empty(Lights());

        IEnumerable<float> Lights() => test.World.Query<EscortLight>().ToList().Select(light => test.Get<Translation>(light).X).Order();
    }
}
