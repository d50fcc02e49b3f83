namespace Vornhald.Battle.Buffs;

/// <summary>The shot sticks to an enemy, explodes, and pulls others in.</summary>
public struct StickyBomb : IBuffData
{
    [Sum] public Explode Explode;
    /// <summary>Seconds it sticks.</summary>
    [Keep] public float DelayExplodeTime;
    public ParticleParam DelayParticleParam;
    /// <summary>Also takes a part of the enemy's full hit points, up to the limit.</summary>
    [Keep] public bool PercentageDamage;
    public float Percent;
    public float DamageLimit;
    [Sum] public DragEnemy DragEnemy;
    public ParticleParam DragEnemyParticleParam;
    public float DragEnemyRadius;
    public float DragLifeTime;

    // While it lasts.
    public float Timer;
    public float SpeedBackup;
    [Keep] public int Stage;
    [Keep] public bool DelayExplodeTrigger;
    public int DelayState;
    public int ExplodeState;
    public Entity TargetEntity;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class StickyBombVariable : BuffVariable<StickyBomb>;
