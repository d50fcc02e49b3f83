namespace Vornhald.Battle.Buffs;

/// <summary>Measures how long the unit has been hit.</summary>
public struct DamageCalcTime : IBuffData
{
    /// <summary>What each hit adds.</summary>
    public float AddTime;
    /// <summary>From here on it counts as long.</summary>
    public float TargetTime;
    public float Value;

    // While it lasts.
    public float DelTimer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class DamageCalcTimeVariable : BuffVariable<DamageCalcTime>;
