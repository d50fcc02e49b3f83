namespace Vornhald.Battle.Combat;

/// <summary>Hit points of a unit and how they come back.</summary>
public struct HPData(float value)
{
    const float MinRatio = -0.9999f;

    public Value Hp = new(value);
    /// <summary>Lost before the hero's own hit points.</summary>
    public float CurTmpHp;
    /// <summary>Hit points regained per second.</summary>
    public float HpRecovery;
    public bool NoHpRecovery;
    /// <summary>Healing not yet shown as a number, and the seconds until it is.</summary>
    public float RestoreHpDisplayNumber;
    public float RestoreHpDisplayTimer;
    /// <summary>Freezes the maximum.</summary>
    public bool LimitAddHp;

    /// <summary>Raises the current value with the maximum; lowering the maximum leaves it.</summary>
    public void ModifyMaxValue(bool ratio, float value)
    {
        if (LimitAddHp)
            return;
        float before = Hp.MaxValue.Value;
        if (ratio)
            Hp.MaxValue.Ratio = Math.Max(Hp.MaxValue.Ratio + value, MinRatio);
        else
            Hp.MaxValue.BasicValue = Math.Max(Hp.MaxValue.BasicValue + value, 1);
        Hp.CurrentValue += Math.Max(Hp.MaxValue.Value - before, 0);
    }

    /// <summary>Heals; what doesn't fit raises the maximum.</summary>
    public void AddHpAddExpandLimit(float value)
    {
        float missing = Hp.MaxValue.Value - Hp.CurrentValue;
        Hp.CurrentValue += Math.Min(value, missing);
        if (value > missing)
            ModifyMaxValue(false, value - missing);
    }
}
