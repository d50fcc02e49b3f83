namespace Vornhald.Battle.Buffs;

/// <summary>Changes how hard the unit hits by touch.</summary>
public struct AttackChange : IBuffData
{
    /// <summary>Ratio; -1 takes it all.</summary>
    [Sum] public float FixValue;
    public bool NoColorChange;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class AttackChangeBuffVariable : BuffVariable<AttackChange>;
