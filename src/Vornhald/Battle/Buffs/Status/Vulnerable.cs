namespace Vornhald.Battle.Buffs;

/// <summary>The first hit of each tick hurts more.</summary>
public struct Vulnerable : IBuffData
{
    /// <summary>0.5 is half as much again.</summary>
    [Sum] public float DamageAdd;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class VulnerableBuffVariable : BuffVariable<Vulnerable>;
