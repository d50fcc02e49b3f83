using System.Runtime.CompilerServices;

namespace Vornhald.Battle.Combat;

/// <summary>A body as it lies on the ground in this tick.</summary>
readonly struct ContactBody
{
    public readonly Entity Entity;
    public readonly TriggerBody Layers;
    public readonly Vector2 Min, Max;
    readonly Vector2 center;
    readonly Vector2 half;
    /// <summary>Direction of the box's width; zero for a circle, whose radius is half.X.</summary>
    readonly Vector2 axis;

    public ContactBody(Entity entity, in TriggerBody layers, in ColliderShape2D shape, in Matrix3x2 place)
    {
        var (right, up) = (new Vector2(place.M11, place.M12), new Vector2(place.M21, place.M22));
        var scale = new Vector2(right.Length(), up.Length());
        (Entity, Layers) = (entity, layers);
        center = place.Translation + right * shape.Center.X + up * shape.Center.Y;
        Vector2 reach;
        if (shape.ShapeType == ShapeType.Circle)
        {
            half = reach = new(shape.Radius * scale.X);
        }
        else
        {
            half = shape.Size * scale / 2;
            axis = scale.X > 0 ? right / scale.X : Vector2.UnitX;
            var across = Vector2.Abs(axis);
            reach = new(half.X * across.X + half.Y * across.Y, half.X * across.Y + half.Y * across.X);
        }
        (Min, Max) = (center - reach, center + reach);
    }

    public bool IsIn(uint layers) => (Layers.BelongsTo & layers) != 0 && Exists;

    /// <summary>Whether there is a body: it isn't switched off by size 0, nor lost in space.</summary>
    public bool Exists => half is { X: > 0, Y: > 0 } && float.IsFinite(Min.X + Min.Y + Max.X + Max.Y);

    bool IsCircle => axis == default;

    public bool Touches(in ContactBody other)
    {
        if ((Layers.BelongsTo & other.Layers.CollidesWith) == 0 || (Layers.CollidesWith & other.Layers.BelongsTo) == 0
            || Min.X > other.Max.X || Min.Y > other.Max.Y || other.Min.X > Max.X || other.Min.Y > Max.Y)
            return false;
        if (IsCircle && other.IsCircle)
            return Vector2.DistanceSquared(center, other.center) <= Square(half.X + other.half.X);
        if (other.IsCircle)
            return Holds(other.center, other.half.X);
        if (IsCircle)
            return other.Holds(center, half.X);
        return OverlapsAlongAxes(other) && other.OverlapsAlongAxes(this);
    }

    bool Holds(Vector2 point, float radius)
    {
        var inside = Vector2.Abs(Local(point - center)) - half;
        return Vector2.Max(inside, default).LengthSquared() <= radius * radius;
    }

    bool OverlapsAlongAxes(in ContactBody other)
    {
        var distance = Vector2.Abs(Local(other.center - center));
        var along = Vector2.Abs(Local(other.axis));
        return distance.X <= half.X + other.half.X * along.X + other.half.Y * along.Y
            && distance.Y <= half.Y + other.half.X * along.Y + other.half.Y * along.X;
    }

    Vector2 Local(Vector2 v) => new(v.X * axis.X + v.Y * axis.Y, v.Y * axis.X - v.X * axis.Y);

    static float Square(float x) => x * x;
}

/// <summary>
/// Finds who overlaps whom. A body stands in every cell it covers; a pair is looked at only in the lowest cell that
/// both cover, so that nobody is found twice.
/// </summary>
sealed class ContactGrid
{
    const float CellSize = 2;

    ContactBody[] bodies = new ContactBody[SpatialHash.UsualCrowd];
    (int X, int Y, int Body)[] entries = new (int, int, int)[4 * SpatialHash.UsualCrowd];
    int[] starts = new int[1 << 10];
    int count, entryCount;

    /// <summary>Makes room; then every index below the count must be put.</summary>
    public void Clear(int bodyCount)
    {
        count = bodyCount;
        if (bodies.Length < count)
            bodies = new ContactBody[Math.Max(count, bodies.Length * 2)];
    }

    /// <summary>Puts a body into the grid. Any thread may do so, with each index once.</summary>
    public void Put(int index, in ContactBody body) => bodies[index] = body;

    /// <summary>Sorts the bodies of the wanted layers into their cells.</summary>
    public void Build(uint wantedLayers)
    {
        if (starts.Length < count)
            starts = new int[(int)BitOperations.RoundUpToPowerOf2((uint)count)];
        Array.Clear(starts);
        int total = 0;
        for (int i = 0; i < count; i++)
        {
            ref readonly var body = ref bodies[i];
            if (!body.IsIn(wantedLayers))
                continue;
            var (left, bottom, right, top) = Cells(body);
            for (int x = left; x <= right; x++)
                for (int y = bottom; y <= top; y++)
                    starts[Slot(x, y)]++;
            total += (right - left + 1) * (top - bottom + 1);
        }
        if (entries.Length < total)
            entries = new (int, int, int)[Math.Max(total, entries.Length * 2)];

        int end = 0;
        foreach (ref int start in starts.AsSpan())
            start = end += start;
        // Filling backwards leaves every start at the first entry of its slot, and the bodies in order.
        for (int i = count - 1; i >= 0; i--)
        {
            ref readonly var body = ref bodies[i];
            if (!body.IsIn(wantedLayers))
                continue;
            var (left, bottom, right, top) = Cells(body);
            for (int x = left; x <= right; x++)
                for (int y = bottom; y <= top; y++)
                    entries[--starts[Slot(x, y)]] = (x, y, i);
        }
        entryCount = total;
    }

    public void Find(in ContactBody body, ref Buf<CollisionEvent> contacts)
    {
        if (!body.Exists)
            return;
        var (left, bottom, right, top) = Cells(body);
        for (int x = left; x <= right; x++)
        {
            for (int y = bottom; y <= top; y++)
            {
                int slot = Slot(x, y);
                int end = slot + 1 < starts.Length ? starts[slot + 1] : entryCount;
                for (int i = starts[slot]; i < end; i++)
                {
                    var entry = entries[i];
                    if (entry.X != x || entry.Y != y)
                        continue;
                    ref readonly var other = ref bodies[entry.Body];
                    if (x == Math.Max(left, Cell(other.Min.X)) && y == Math.Max(bottom, Cell(other.Min.Y))
                        && body.Touches(other) && other.Entity != body.Entity)
                        contacts.Add(new(other.Entity));
                }
            }
        }
    }

    static (int Left, int Bottom, int Right, int Top) Cells(in ContactBody body) =>
        (Cell(body.Min.X), Cell(body.Min.Y), Cell(body.Max.X), Cell(body.Max.Y));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static int Cell(float x) => (int)MathF.Floor(x / CellSize);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    int Slot(int x, int y) => (int)((uint)x * 73856093 ^ (uint)y * 19349663) & (starts.Length - 1);
}
