namespace Vornhald.UI;

public enum HallArea { Square, Doorway, Room }

/// <summary>Where one can walk in the hall: the room, its door, and the square before it. Y goes up.</summary>
static class HallFloor
{
    /// <summary>Behind it one is inside.</summary>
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

    /// <summary>From everywhere in the room to the square and back one comes through here.</summary>
    public static Vector2 Doorstep => new(Door, Threshold);

    /// <summary>As far as the floor reaches, with the side rooms that are open; along a wall one slides.</summary>
    public static Vector2 Step(Vector2 from, Vector2 to, float west = West, float east = East)
    {
        Vector2 best = from;
        foreach ((Vector2 floorLow, Vector2 floorHigh) in floors)
        {
            bool isRoom = floorLow == floors[0].Low;
            Vector2 low = isRoom ? floorLow with { X = west } : floorLow, high = isRoom ? floorHigh with { X = east } : floorHigh;
            Vector2 reached = Vector2.Clamp(to, low, high);
            if (Vector2.Clamp(from, low, high) == from && Vector2.DistanceSquared(reached, to) < Vector2.DistanceSquared(best, to))
                best = reached;
        }
        return best;
    }
}
