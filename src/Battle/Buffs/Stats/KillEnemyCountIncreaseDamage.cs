namespace Vornhald.Battle.Buffs;

/// <summary>The weapon gets stronger with the kills of the battle.</summary>
[Keep]
public struct KillEnemyCountIncreaseDamage : IBuffData
{
    public int PerDamageIncreaseNeedKillCount;
    public float DamageIncreaseRatio;
    public int MaxTimes;

    // These change while it lasts.
    public int IncreaseTimes;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class KillEnemyCountIncreaseDamageBuffSystem : BuffSystem<KillEnemyCountIncreaseDamage>
{
    LevelStatisticsSystem? statistics;

    protected override void OnCreate() => statistics = Battle.Frame.Find<LevelStatisticsSystem>();

    /// <summary>Makes the weapon stronger, by one step in each tick at most.</summary>
    void Strengthen(ref KillEnemyCountIncreaseDamage buff, ref EquipmentData weapon)
    {
        if (buff.IncreaseTimes >= buff.MaxTimes || buff.PerDamageIncreaseNeedKillCount == 0
            || statistics?.KillEnemyCnt / buff.PerDamageIncreaseNeedKillCount <= buff.IncreaseTimes)
            return;
        buff.IncreaseTimes++;
        weapon.Atk.ModifyRatio(buff.DamageIncreaseRatio);
    }
}
