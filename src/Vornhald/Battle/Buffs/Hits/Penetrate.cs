namespace Vornhald.Battle.Buffs;

/// <summary>The shot flies on through those it hits.</summary>
public struct Penetrate : IBuffData
{
    /// <summary>Hits it survives; -1 is all of them.</summary>
    [EndlessSum] public int Count;

    public Entity Creator { get; set; }
    public float Time { get; set; }

    public readonly bool CanRemove() => Count is 0 or < -1;

    public void Did()
    {
        if (Count != -1)
            Count--;
    }
}

public sealed class PenetrateBuffVariable : BuffVariable<Penetrate>;
