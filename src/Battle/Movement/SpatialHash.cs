namespace Vornhald.Battle.Movement;

/// <summary>Somebody or something, where it was when the tick began, and its place among all that were entered.</summary>
public readonly record struct QuadrantData(Entity Entity, Vector2 Pos, int Index);

/// <summary>
/// Finds who is near a place. It is filled anew in every tick: entries are sorted into the buckets of a square table,
/// which the world covers like a repeating pattern. Those far away that share a bucket only cost a look at their distance.
/// </summary>
public sealed class SpatialHash(float cellSize = SpatialHash.QuadrantCellSize)
{
    public const float QuadrantCellSize = 5;
    const int Side = 64, Mask = Side - 1;

    const int Nowhere = Side * Side;
    /// <summary>How many there are in a late battle: what has room for so many needn't grow while it goes on.</summary>
    public const int UsualCrowd = 2048;

    readonly int[] starts = new int[Nowhere + 2];
    QuadrantData[] added = new QuadrantData[UsualCrowd], sorted = new QuadrantData[UsualCrowd];
    ushort[] buckets = new ushort[UsualCrowd];

    int size;

    /// <summary>The places of those who count for more than all others: whoever aims takes the nearest of these first.</summary>
    public List<Vector2> Foremost { get; } = [];

    public int Count => starts[Nowhere];
    public ReadOnlySpan<QuadrantData> All => sorted.AsSpan(0, Count);

    /// <summary>Makes room for so many entries, all of which must then be set or left out.</summary>
    public void Begin(int count)
    {
        size = count;
        if (count <= added.Length)
            return;
        int capacity = Math.Max(count, added.Length * 2);
        added = new QuadrantData[capacity];
        sorted = new QuadrantData[capacity];
        buckets = new ushort[capacity];
    }

    /// <summary>Several threads may do this at once, each for its own indices.</summary>
    public void Set(int index, Entity entity, Vector2 pos)
    {
        added[index] = new QuadrantData(entity, pos, index);
        buckets[index] = (ushort)Bucket((int)MathF.Floor(pos.X / cellSize), (int)MathF.Floor(pos.Y / cellSize));
    }

    public void LeaveOut(int index) => buckets[index] = Nowhere;

    static int Bucket(int x, int y) => (x & Mask) + (y & Mask) * Side;

    /// <summary>Sorts the entries into their buckets. Within a bucket they keep their order.</summary>
    public void End()
    {
        if (size == 0 && Count == 0)
            return;
        Array.Clear(starts);
        ReadOnlySpan<ushort> used = buckets.AsSpan(0, size);
        foreach (ushort bucket in used)
            starts[bucket]++;
        int end = 0;
        for (int i = 0; i < starts.Length; i++)
            end = starts[i] += end;
        for (int i = used.Length - 1; i >= 0; i--)
            sorted[--starts[used[i]]] = added[i];
    }

    /// <summary>Everybody whose position is within a radius.</summary>
    public Neighbours Near(Vector2 pos, float radius) => new(this, pos, radius);

    /// <summary>Finds them from the inside out, for those who don't take everybody.</summary>
    public NearestFirst Around(Vector2 pos, float radius) => new(this, pos, radius);

    /// <summary>A walk over the cells around a place, row by row.</summary>
    public ref struct Neighbours
    {
        readonly ReadOnlySpan<int> starts;
        readonly ReadOnlySpan<QuadrantData> all;
        readonly Vector2 pos;
        readonly float squaredRadius;
        readonly int left, right, top;
        ReadOnlySpan<QuadrantData> row;
        int x, y, next;

        internal Neighbours(SpatialHash hash, Vector2 pos, float radius)
        {
            starts = hash.starts;
            all = hash.sorted;
            this.pos = pos;
            squaredRadius = radius * radius;
            (left, right) = Cells(pos.X, radius, hash.CellSize);
            (int bottom, top) = Cells(pos.Y, radius, hash.CellSize);
            (x, y) = (right + 1, bottom - 1);
        }

        /// <summary>The cells that a circle touches, never more than once around the table, or entries would be found twice.</summary>
        static (int First, int Last) Cells(float center, float radius, float size)
        {
            int first = (int)MathF.Floor((center - radius) / size);
            return (first, Math.Min((int)MathF.Floor((center + radius) / size), first + Side - 1));
        }

        public readonly Neighbours GetEnumerator() => this;
        public readonly ref readonly QuadrantData Current => ref row[next - 1];

        public bool MoveNext()
        {
            while (true)
            {
                while (next < row.Length)
                {
                    if (Vector2.DistanceSquared(row[next++].Pos, pos) <= squaredRadius)
                        return true;
                }
                if (x > right)
                {
                    x = left;
                    if (++y > top)
                        return false;
                }
                // The buckets of a row lie side by side, as far as the edge of the table.
                int bucket = Bucket(x, y), cells = Math.Min(right - x + 1, Side - (x & Mask));
                row = all[starts[bucket]..starts[bucket + cells]];
                next = 0;
                x += cells;
            }
        }
    }

    /// <summary>Looks at one narrow ring after the other.</summary>
    public ref struct NearestFirst(SpatialHash hash, Vector2 pos, float radius)
    {
        const float Width = 2;

        Neighbours near = hash.Near(pos, Math.Min(Width, radius));
        float inner = -1, outer = Math.Min(Width, radius);

        public readonly NearestFirst GetEnumerator() => this;
        public readonly ref readonly QuadrantData Current => ref near.Current;

        public bool MoveNext()
        {
            while (true)
            {
                while (near.MoveNext())
                {
                    if (inner < 0 || Vector2.DistanceSquared(near.Current.Pos, pos) > inner * inner)
                        return true;
                }
                if (outer >= radius)
                    return false;
                (inner, outer) = (outer, Math.Min(outer + Width, radius));
                near = hash.Near(pos, outer);
            }
        }
    }

    float CellSize => cellSize;
}
