/*
 * Marks a unit as held; besides creator and time it carries one switch.
 */
namespace Vornhald.Battle.Buffs;

/// <summary>Held in its place.</summary>
public struct Imprison : IBuffData
{
    public bool NoParticle;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class ImprisonBuffVariable : BuffVariable<Imprison>;
