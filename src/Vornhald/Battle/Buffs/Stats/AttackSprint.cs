namespace Vornhald.Battle.Buffs;

/// <summary>Attacks make the hero faster for a moment.</summary>
public struct AttackSprint : IBuffData
{
    [Sum] public float FixValue;
    [Sum] public float Duration;

    // While it lasts.
    public bool CanSpeedUp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class AttackSprintBuffVariable : BuffVariable<AttackSprint>;
