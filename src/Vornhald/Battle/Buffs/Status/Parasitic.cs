namespace Vornhald.Battle.Buffs;

/// <summary>A parasite on the hero, which bites after a while.</summary>
public struct Parasitic : IBuffData
{
    [Max] public float Damage;
    public float WaitTime;

    public Entity Creator { get; set; }
    [Min] public float Time { get; set; }
}

public sealed class ParasiticBuffVariable : BuffVariable<Parasitic>;
