namespace Vornhald.Battle.Buffs;

/// <summary>Twice as many shots, all at once, that live half as long.</summary>
public struct Scattering : IBuffData
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class ScatteringBuffVariable : BuffVariable<Scattering>;
