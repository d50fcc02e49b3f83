namespace Vornhald.Battle.Buffs;

/// <summary>The saw in the hero's hand pushes enemies along, while he is slower.</summary>
[Keep]
public struct DesperateResist : IBuffData
{
    /// <summary>Whoever resists more isn't pushed.</summary>
    [Sum] public float AntiRepulseForceLimitValue;
    [Sum] public float PlayerSpeedReduceRatio;
    public int SkillAnimId;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class DesperateResistVariable : BuffVariable<DesperateResist>;
