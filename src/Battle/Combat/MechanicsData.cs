namespace Vornhald.Battle.Combat;

/// <summary>Rules of this battle that upgrades may bend. Stands on the hero.</summary>
[SavedAs("Vornhald.MechanicsData")]
public struct MechanicsData(int freshCount, int reviveCount)
{
    const int AdsRevives = 3;

    public int FreshCount = freshCount;
    public int MaxReviveCount = reviveCount;
    public int ReviveCount = reviveCount;
    /// <summary>How many of <see cref="ReviveCount"/> are his only for a while. They are used up first.</summary>
    public int LentReviveCount;
    /// <summary>Whether only revivals for a watched advertisement are left.</summary>
    public bool NoReviveCount;
    public int MaxAdsReviveCount = AdsRevives;
    public int AdsReviveCount = AdsRevives;
    /// <summary>Lengthens the invulnerable moment after a broken shield.</summary>
    public float LockHpRatio;
    public bool IsLevelUpInvincible;
    /// <summary>The level-up shock wave: each addition is a ratio or a plain value.</summary>
    public bool UpGradeRadiusRatio;
    public float UpGradeRadius;
    public bool UpGradeDamageRatio;
    public float UpGradeDamage;
    public bool UpGradeRepelRatio;
    public float UpGradeRepel;
    public float EnemyHpAddRatio;
    public float EnemySpeedAddRatio;
    public float EnemyAtkAddRatio;
    public float EnemyAntiRepulseForceAddRatio;
    public int RefreshWeaponCount;

    public readonly int TotalReviveCount => ReviveCount + AdsReviveCount;

    public void ReduceReviveCount()
    {
        if (ReviveCount >= 1 && !NoReviveCount)
            (ReviveCount, LentReviveCount) = (ReviveCount - 1, Math.Max(0, LentReviveCount - 1));
        else if (AdsReviveCount >= 1)
            AdsReviveCount--;
    }
}
