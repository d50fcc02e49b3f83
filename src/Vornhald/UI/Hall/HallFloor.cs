namespace Vornhald.UI;

public enum HallArea { Square, Doorway, Room }

/// <summary>Where one can walk in the hall: the room, its door, and the square before it. Y goes up.</summary>
static class HallFloor
{
    /// <summary>Behind it one is inside.</summary>
    const float Threshold = 60, Door = 540;

    static readonly (Vector2 Low, Vector2 High)[] floors =
    [
        (new(110, 250), new(970, 980)), (new(Door - 80, -40), new(Door + 80, 260)), (new(110, -610), new(970, -30)),
    ];

    public static HallArea AreaOf(Vector2 place) => place.Y < Threshold ? HallArea.Square : place.Y < floors[0].Low.Y ? HallArea.Doorway : HallArea.Room;

    public static float DistanceToDoor(Vector2 place) => Vector2.Distance(place, new Vector2(Door, Threshold));

    /// <summary>As far as the floor reaches; along a wall one slides.</summary>
    public static Vector2 Step(Vector2 from, Vector2 to)
    {
        Vector2 best = from;
        foreach ((Vector2 low, Vector2 high) in floors)
        {
            Vector2 reached = Vector2.Clamp(to, low, high);
            if (Vector2.Clamp(from, low, high) == from && Vector2.DistanceSquared(reached, to) < Vector2.DistanceSquared(best, to))
                best = reached;
        }
        return best;
    }
}
