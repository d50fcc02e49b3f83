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
}
