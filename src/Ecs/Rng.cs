namespace Ecs;

/// <summary>
/// The random numbers of a battle: xorshift with 13, 17 and 5. Each entity draws from a generator seeded with its place
/// in the query, so results don't depend on the number of threads.
/// </summary>
public struct Rng(uint seed)
{
    const uint IndexOffset = 62; // the hash of 61 is 0, and a state of 0 never leaves it

    uint state = Step(seed);

    public readonly uint State => state;

    public static Rng FromIndex(uint index) => new(Hash(index + IndexOffset));

    static uint Step(uint x)
    {
        x ^= x << 13;
        x ^= x >> 17;
        return x ^ (x << 5);
    }

    static uint Hash(uint n)
    {
        n = n ^ 61 ^ (n >> 16);
        n *= 9;
        n ^= n >> 4;
        n *= 668265261;
        return n ^ (n >> 15);
    }

    uint Draw()
    {
        uint raw = state;
        state = Step(state);
        return raw;
    }

    public uint NextUInt() => Draw() - 1;

    /// <summary>A number from 0 up to, but not including, 1.</summary>
    public float NextFloat() => BitConverter.UInt32BitsToSingle(0x3F800000 | (Draw() >> 9)) - 1;
    public float NextFloat(float max) => NextFloat() * max;
    public float NextFloat(float min, float max) => min + (max - min) * NextFloat();

    /// <summary>A number from 0 up to, but not including, the maximum.</summary>
    public int NextInt(int max) => (int)((Draw() * (long)max) >> 32);
    public int NextInt(int min, int max) => min + NextInt(max - min);

    public bool Chance(float probability) => NextFloat() < probability;
}
