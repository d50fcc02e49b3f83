namespace Tests.Battle.PetsProps;

public sealed class PickupTests
{
    [Fact]
    public void A_magnet_draws_gems_from_where_they_lie()
    {
        using var w = TestWorld.With<PropsSystem>();
        w.Services.PlayerPosProp = new Vector2(20, 0);
        w.Services.GetPlayerEntity = w.Create(new Player(), new LocalToWorld { Value = Matrix3x2.CreateTranslation(20, 0) });
        var lies = new Vector2(32, 5);
        Entity gem = w.Create(new Props(), new Exp { Count = 1 }, new Translation(lies));
        w.Battle.Frame.Find<PropsSystem>()!.CollectAllExp();
        w.Tick();
        Assert.InRange(Vector2.Distance(w.Get<Translation>(gem).XY, lies), 0.01f, 0.5f);
        w.Tick(times: 60);
        Assert.True(w.Has<ClaimPropsState>(gem));
    }

    [Fact]
    public void A_coin_caught_in_the_air_comes_straight_to_the_hero()
    {
        using var w = TestWorld.With(typeof(ParabolaBuffSystem), typeof(PropsSystem));
        w.Services.GetPlayerEntity = w.Create(new Player(), new LocalToWorld());
        Entity coin = w.Create(new Props(), new Coin { Count = 1 }, new Translation(1, 0), new Rotation(), new SpeedData(4),
            new DirectionData { Value = Vector2.UnitX }, new Parabola { G = -30, W = new(8), Time = -1 });
        w.Tick(times: 30);
        Assert.True(w.Has<ClaimPropsState>(coin));
    }

    [Fact]
    public void A_chest_is_reached_from_the_edge_once_the_ground_below_it_has_given_way()
    {
        using var w = TestWorld.With<PropsSystem>();
        PathFindingGrid ground = w.Battle.Get<PathFindingGrid>();
        ground.SetGrid(10, 10, 1, new Vector2(-5), [.. Enumerable.Repeat(true, 100)]);
        w.Services.GetPlayerEntity = w.Create(new Player(), new LocalToWorld());
        Entity chest = w.Create(new TreasureChest(), new Translation(0.5f, 2));
        w.Tick();
        Assert.False(w.Has<ClaimPropsState>(chest));
        ground.LockGrid(5, 7, Walkable.All);
        w.Tick();
        Assert.True(w.Has<ClaimPropsState>(chest));
    }

    /// <summary>He may have fled from a crowd, and come back.</summary>
    [Fact]
    public void Coins_wait_two_minutes_for_whoever_has_gone_far_away()
    {
        using var w = TestWorld.With<PropsSystem>();
        w.Services.GetPlayerEntity = w.Create(new Player(), new LocalToWorld());
        Entity Drop(float x) => w.Create(new Props(), new Coin { Count = 1 }, new Translation(x, 0));
        Entity near = Drop(45), far = Drop(60);
        w.Tick(1, times: 110);
        Assert.False(w.Has<Destroy>(far));
        w.Tick(1, times: 20);
        Assert.Equal((false, true), (w.Has<Destroy>(near), w.Has<Destroy>(far)));
    }

    [Fact]
    public void What_the_hero_picks_up_is_paid_once()
    {
        using var w = TestWorld.With<ClaimSystem>();
        Entity hero = w.Services.GetPlayerEntity = w.Create(new Player(), new Buf<RestoreHpEvent>());
        for (int i = 0; i < 10; i++)
            w.Create(new Exp { Count = 1.5f }, new ClaimPropsState());
        w.Create(new Coin { Count = 7 }, new ClaimPropsState());
        Entity heart = w.Create(new Buf<RestoreHpEvent>(), new ClaimPropsState());
        w.Get<Buf<RestoreHpEvent>>(heart).Add(new RestoreHpEvent());
        w.Tick(times: 2);
        Assert.Equal((15f, 7f, 1), (w.Services.Experience, w.Services.Coin, w.Get<Buf<RestoreHpEvent>>(hero).Count));
        Assert.Equal(3, w.Services.Sounds.Count);
        Assert.True(w.Has<Destroy>(heart));
    }

    [Fact]
    public void Chests_wait_for_the_start_of_the_battle()
    {
        using var w = TestWorld.With<ClaimSystem>();
        w.Services.Start = false;
        Entity chest = w.Create(new TreasureChest(), new ClaimPropsState());
        w.Tick();
        Assert.True(w.Has<ClaimPropsState>(chest));
        w.Services.Start = true;
        w.Tick();
        Assert.True(w.Has<Destroy>(chest));
    }
}
