namespace Vornhald.UI;

public enum HallArea { Square, Doorway, Room }

/// <summary>Where one can walk in the hall: the room, its door, and the square before it. Y goes up.</summary>
static class HallFloor
{
    /// <summary>The line behind which one is inside, and the middle of the door.</summary>
    const float Threshold = 60, Door = 540;

    /// <summary>How far the bar reaches, and a room on either side of it.</summary>
    public const float West = 110, East = 970, SideRoom = 900;
    /// <summary>How far sandbags lie into the bar where the tide still stands.</summary>
    public const float Sandbags = 80;

    static readonly (Vector2 Low, Vector2 High)[] floors =
    [
        (new(West, 250), new(East, 900)), (new(Door - 80, -40), new(Door + 80, 260)), (new(West, -610), new(East, -30)),
    ];

    public static HallArea AreaOf(Vector2 place) => place.Y < Threshold ? HallArea.Square : place.Y < floors[0].Low.Y ? HallArea.Doorway : HallArea.Room;

    public static float DistanceToDoor(Vector2 place) => Vector2.Distance(place, new Vector2(Door, Threshold));

    /// <summary>The place through which one comes from everywhere in the room to the square and back.</summary>
    public static Vector2 Doorstep => new(Door, Threshold);

    /// <summary>
    /// A step as far as the floor reaches, with the side rooms that are open; along a wall one slides. Whoever stands beside it comes
    /// back.
    /// </summary>
    public static Vector2 Step(Vector2 from, Vector2 to, float west = West, float east = East)
    {
        ReadOnlySpan<(Vector2 Low, Vector2 High)> open = [(floors[0].Low with { X = west }, floors[0].High with { X = east }), .. floors.AsSpan(1)];
        Vector2 start = Clamp(open[0], from);
        foreach ((Vector2, Vector2) floor in open)
            start = Nearer(from, start, Clamp(floor, from));
        Vector2 best = start;
        foreach ((Vector2, Vector2) floor in open)
        {
            if (Clamp(floor, start) == start)
                best = Nearer(to, best, Clamp(floor, to));
        }
        return best;
    }

    static Vector2 Clamp((Vector2 Low, Vector2 High) floor, Vector2 place) => Vector2.Clamp(place, floor.Low, floor.High);
    static Vector2 Nearer(Vector2 to, Vector2 one, Vector2 other) => Vector2.DistanceSquared(other, to) < Vector2.DistanceSquared(one, to) ? other : one;
}
