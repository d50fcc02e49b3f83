namespace Vornhald.Battle.Buffs;

/// <summary>Hits send out a ring. Its ratios are of the weapon's own values.</summary>
public struct SonicShock : IBuffData
{
    [Replace] public float BulletDamageRatio;
    [Replace] public float BulletRepulseRatio;
    [Replace] public float BulletScaleRatio;
    public float RipplingDamageColdDown;
    /// <summary>It begins at the enemy, not between the two.</summary>
    public bool CreateEnemyPos;

    [Replace] public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class SonicShockBuffVariable : BuffVariable<SonicShock>;
