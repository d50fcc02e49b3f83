namespace Vornhald.Battle.Director;

/// <summary>Where things appear.</summary>
sealed class Places(NightCourse night) : NightPart(night)
{
    /// <summary>Half a creature: whatever appears at the edge of the view keeps so far off it.</summary>
    const float Unseen = 2;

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

    public Vector2 JustOutOfView() => In(new OutOfScreenRectangularRingShape(), PlayerPos, View + new Vector2(Unseen));
    public Vector2 JustOutOfViewOfHero() => NearHero(new OutOfScreenRectangularRingShape(), View + new Vector2(Unseen));

    /// <summary>Open ground where he is going.</summary>
    public Vector2 Ahead(float distance) =>
        In(new RectEnemySpawnShape { a = 3, b = 3 }, PlayerPos + distance * Services.Control.LastJoyStickValue.Direction(), View);
}
