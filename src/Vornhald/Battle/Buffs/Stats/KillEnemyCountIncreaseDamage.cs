namespace Vornhald.Battle.Buffs;

/// <summary>The weapon gets stronger with the kills of the battle.</summary>
[Keep]
public struct KillEnemyCountIncreaseDamage : IBuffData
{
    public int PerDamageIncreaseNeedKillCount;
    public float DamageIncreaseRatio;
    public int MaxTimes;

    // While it lasts.
    public int IncreaseTimes;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class KillEnemyCountIncreaseDamageBuffVariable : BuffVariable<KillEnemyCountIncreaseDamage>;
