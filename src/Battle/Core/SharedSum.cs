namespace Vornhald.Battle.Core;

/// <summary>A sum to which all threads add. It is kept in whole parts, so that their order doesn't matter.</summary>
struct SharedSum
{
    const float Parts = 1024;
    long parts;

    public float Value
    {
        readonly get => parts / Parts;
        set => parts = (long)(value * Parts);
    }

    public void Add(float value) => Interlocked.Add(ref parts, (long)(value * Parts));
}
