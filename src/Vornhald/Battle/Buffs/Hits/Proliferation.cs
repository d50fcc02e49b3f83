namespace Vornhald.Battle.Buffs;

/// <summary>At a hit the shot makes another one, which goes on with what is left.</summary>
public struct Proliferation : IBuffData
{
    /// <summary>-1 never ends.</summary>
    [Sum] public int Count;

    public Entity Creator { get; set; }
    public float Time { get; set; }

    public readonly bool CanRemove() => Count is 0 or < -1;

    public void Did()
    {
        if (Count != -1)
            Count--;
    }
}

public sealed class ProliferationBuffVariable : BuffVariable<Proliferation>;
