namespace Vornhald.Battle.Buffs;

/// <summary>Frozen: the unit neither moves nor attacks.</summary>
public struct Freeze : IBuffData
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class FreezeBuffVariable : BuffVariable<Freeze>;
