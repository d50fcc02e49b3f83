namespace Vornhald.Battle.Entities;

/// <summary>A thing that belongs to the ground: scenery, terrain.</summary>
public struct MapItem;

/// <summary>The map is a world without end: who walks on in one direction comes back to where he was.</summary>
public struct SphericalMap;

/// <summary>
/// The map repeats in all directions. Only one of all its copies exists, the one nearest to the hero: whatever he would
/// have behind him half a map away is brought before him. On a map without end that holds for creatures and pickups, too.
/// </summary>
sealed class SphericalMapByMovePlayerSystem : BattleSystem
{
    /// <summary>Somebody who stands so far below the field isn't seen, even where the view is late behind the hero.</summary>
    const float Unseen = 4;

    Query endless = null!;
    Vector2 hero, size, seen;

    protected override void OnCreate() => endless = World.Query<SphericalMap>();

    protected override bool Begin()
    {
        hero = Services.CenterControlComponent.PlayerPosProp;
        size = new Vector2(Map.Width, Map.Height) * Map.CellSize;
        seen = Vector2.Min(Services.CameraControl.Field / 2 + new Vector2(Unseen), size / 2 - Vector2.One);
        return Map.Valid;
    }

    protected override void Update()
    {
        Run(nameof(BringGround));
        if (!endless.IsEmpty)
            Run(nameof(BringOthers));
    }

    [All<MapItem>, None<Parent>]
    void BringGround(ref Translation place) => Bring(ref place, unseen: default);

    /// <summary>
    /// Brings creatures and pickups to where they are nearest to the hero. Who is in the air or rushes comes to where he was meant to,
    /// and follows then. Who flees would never get away. And who has just come from beyond one edge would stand inside the other: he
    /// walks.
    /// </summary>
    [All<SpriteUv>, None<MapItem, Parent, Player, Fall, Parabola>, None<Dashing, RushMark, Escaping>]
    void BringOthers(ref Translation place) => Bring(ref place, seen);

    /// <param name="unseen">The distance from the hero within which nothing may appear.</param>
    void Bring(ref Translation place, Vector2 unseen)
    {
        Vector2 maps = (hero - place.XY) / size;
        if (MathF.Abs(maps.X) <= 0.5f && MathF.Abs(maps.Y) <= 0.5f)
            return;
        Vector2 shift = Map.Nearest(place.XY, hero) - place.XY, there = Vector2.Abs(place.XY + shift - hero);
        if (there.X < unseen.X && there.Y < unseen.Y)
            return;
        place.XY += shift;
        place.Z += shift.Y * Constant.YRatio;
    }
}
