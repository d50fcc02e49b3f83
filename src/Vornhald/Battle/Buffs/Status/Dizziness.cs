/*
 * Works as a bare mark, with no strength, only creator and time.
 */
namespace Vornhald.Battle.Buffs;

/// <summary>Stunned.</summary>
public struct Dizziness : IBuffData
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class DizzinessBuffVariable : BuffVariable<Dizziness>;
