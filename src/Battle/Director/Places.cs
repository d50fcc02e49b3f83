namespace Vornhald.Battle.Director;

/// <summary>Where things appear.</summary>
sealed class Places(NightCourse night) : NightPart(night)
{
    /// <summary>A creature, and what the view is late behind a hero who runs: whatever appears beyond an edge keeps so far off it.</summary>
    internal const float Unseen = 4;

    /// <summary>Creatures appear beyond what is seen.</summary>
    public SpawnField Field => new(PlayerPos, Services.CameraControl.Field + new Vector2(2 * Unseen), Battle.Get<PathFindingGrid>());

    public Vector2 In(IEnemySpawnShape shape, Vector2 center, Vector2 view)
    {
        Span<Vector2> place = stackalloc Vector2[1];
        shape.Scatter(ref World.Random, Field with { View = view }, center, place);
        return place[0];
    }

    public Vector2 InView() => In(AnywhereInView, PlayerPos, View);
    public Vector2 InViewOfHero() => NearHero(AnywhereInView, View);
    IEnemySpawnShape AnywhereInView => new RectEnemySpawnShape { a = View.X - 1, b = View.Y - 1 };

    /// <summary>A hero who stands still gets it where he stands.</summary>
    public Vector2 NearHero(IEnemySpawnShape shape, Vector2 view) => World.Has<StillState>(Hero) ? PlayerPos : In(shape, PlayerPos, view);

    /// <summary>A place above or below all that a window shows, however wide it is.</summary>
    public Vector2 OutOfView(float beyond = Unseen)
    {
        var edge = new Vector2(0, View.Y / 2 + beyond);
        return In(new RectEnemySpawnShape { a = View.X }, PlayerPos + (World.Random.Chance(0.5f) ? edge : -edge), View);
    }

    /// <summary>A hero who stands still gets it where he stands.</summary>
    public Vector2 OutOfViewOfHero() => World.Has<StillState>(Hero) ? PlayerPos : OutOfView();

    /// <summary>Open ground where he is going.</summary>
    public Vector2 Ahead(float distance) =>
        In(new RectEnemySpawnShape { a = 3, b = 3 }, PlayerPos + distance * Services.Control.LastJoyStickValue.Direction(), View);
}
