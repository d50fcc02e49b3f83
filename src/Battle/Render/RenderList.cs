namespace Vornhald.Battle.Render;

/// <summary>
/// All quads of a tick, from back to front, as they are drawn: those of entities, and those that others add.
/// </summary>
public sealed class RenderList
{
    const int Bits = 11, Steps = 1 << Bits;

    SpriteInstance[] found = new SpriteInstance[1024], sorted = new SpriteInstance[1024];
    ulong[] keys = new ulong[1024], otherKeys = new ulong[1024];
    int[] places = new int[1024], otherPlaces = new int[1024];
    readonly int[] counts = new int[Steps];
    int count;

    /// <summary>The part of the world that is drawn: what lies outside isn't gathered. Null gathers everything.</summary>
    public SpriteView? View { get; set; }
    /// <summary>The window shows what lies around the view, too.</summary>
    public CanvasFit Fit { get; set; } = new(9, 16);
    /// <summary>The way from the middle to the edges of the window.</summary>
    public Vector2 Reach => View is { } view ? Fit.Reach(view) : new Vector2(float.PositiveInfinity);
    public ReadOnlySpan<SpriteInstance> Sprites => sorted.AsSpan(0, count);

    public void Clear() => count = 0;

    /// <summary>Larger depths lie further back; of equal ones the lower order does.</summary>
    public void Add(in SpriteInstance sprite, float depth, int order) => Add(depth, order) = sprite;

    /// <summary>Adds a quad, to be filled in where it stands, which saves the many a copy.</summary>
    public ref SpriteInstance Add(float depth, int order)
    {
        if (count == found.Length)
            Grow();
        keys[count] = Key(depth, order);
        places[count] = count;
        return ref found[count++];
    }

    /// <summary>Bits that sort like the depths do, the farthest first.</summary>
    static ulong Key(float depth, int order)
    {
        uint bits = BitConverter.SingleToUInt32Bits(depth);
        uint ascending = (bits & 0x80000000) != 0 ? ~bits : bits | 0x80000000;
        return (ulong)~ascending << 22 | (uint)order & 0x3FFFFF;
    }

    void Grow()
    {
        int size = count * 2;
        Array.Resize(ref found, size);
        Array.Resize(ref keys, size);
        Array.Resize(ref places, size);
        sorted = new SpriteInstance[size];
        otherKeys = new ulong[size];
        otherPlaces = new int[size];
    }

    /// <summary>Digit by digit, each of eleven bits, which keeps what was in order.</summary>
    public void Sort()
    {
        for (int shift = 0; shift < 54; shift += Bits)
        {
            Array.Clear(counts);
            ReadOnlySpan<ulong> from = keys.AsSpan(0, count);
            foreach (ulong key in from)
                counts[(int)(key >> shift) & Steps - 1]++;
            if (count > 0 && counts[(int)(from[0] >> shift) & Steps - 1] == count)
                continue; // all alike here
            int start = 0;
            foreach (ref int step in counts.AsSpan())
                (step, start) = (start, start + step);
            for (int i = 0; i < from.Length; i++)
            {
                int to = counts[(int)(from[i] >> shift) & Steps - 1]++;
                otherKeys[to] = from[i];
                otherPlaces[to] = places[i];
            }
            (keys, otherKeys) = (otherKeys, keys);
            (places, otherPlaces) = (otherPlaces, places);
        }
        for (int i = 0; i < count; i++)
            sorted[i] = found[places[i]];
    }

    public static uint Tint(Vector4 color)
    {
        Vector4 bytes = Vector4.Clamp(color, Vector4.Zero, Vector4.One) * 255 + new Vector4(0.5f);
        return (uint)bytes.X | (uint)bytes.Y << 8 | (uint)bytes.Z << 16 | (uint)bytes.W << 24;
    }
}
