namespace Vornhald.Battle.Director;

/// <summary>
/// The surroundings in which a place is sought: the hero, the view around him, and the ground. Without a ground every
/// place will do.
/// </summary>
public readonly record struct SpawnField(Vector2 PlayerPos, Vector2 View, PathFindingGrid? Ground = null)
{
    /// <summary>How many places on bad ground are refused before the search ends.</summary>
    public const int MostRefusals = 50;

    /// <summary>The surroundings of the battle's hero.</summary>
    public static SpawnField Of(BattleContext battle) => new(
        battle.Services.CenterControlComponent.PlayerPosProp,
        battle.Services.CameraControl.View, battle.Get<PathFindingGrid>());

    public bool IsInView(Vector2 place) => Vector2.Abs(place - PlayerPos) is var away && away.X <= View.X / 2 && away.Y <= View.Y / 2;
    public bool IsFree(Vector2 place) => Ground == null || Ground.IsWalkable(place);

    public static bool IsOneDirection(Vector2 angles) => Math.Abs(angles.X - angles.Y) < 0.01f;

    /// <summary>Angles count from straight up, against the clock, in degrees.</summary>
    public static Vector2 Direction(float angle)
    {
        double radians = angle * 0.017453292f;
        return new Vector2(-(float)Math.Sin(radians), (float)Math.Cos(radians));
    }
}
