namespace Vornhald.Battle.Buffs;

/// <summary>Wounds add up; the fourth bursts.</summary>
public struct AccumulateWound : IBuffData
{
    /// <summary>One shot can wound the same enemy again.</summary>
    [Keep] public bool SameBulletJudge;
    /// <summary>What a hit adds.</summary>
    [Keep] public float Value;
    /// <summary>Of the full hit points.</summary>
    [Replace] public float DamageRatio;
    /// <summary>Seconds of peace after the burst.</summary>
    [Keep] public float BloodExplodeTime;
    /// <summary>Seconds without a hit until they heal.</summary>
    [Keep] public float ExceedValue;
    /// <summary>What makes one wound; as much heals in a second.</summary>
    [Keep] public float ReduceValue;
    /// <summary>The weapon's strength limits it.</summary>
    public bool UseDynamicDamage;

    // While it lasts.
    public float ImmuneTimer;
    [Keep] public float CurrentCounter;
    public float ReduceTimer;
    public Entity WoundEffectEntity;
    public int LastWoundCount;
    public float WeaponAtkRatio;

    public Entity Creator { get; set; }
    [Keep] public float Time { get; set; }

    public readonly int WoundCount => (int)(CurrentCounter / ReduceValue);
}

public sealed class AccumulateWoundVariable : BuffVariable<AccumulateWound>
{
    protected override AccumulateWound Add(AccumulateWound present, AccumulateWound added) =>
        base.Add(present, added) with { ReduceTimer = present.ExceedValue };
}
