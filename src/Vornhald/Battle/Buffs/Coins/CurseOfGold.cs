namespace Vornhald.Battle.Buffs;

/// <summary>Coins are worth double, and explode if they lie too long.</summary>
public struct CurseOfGold : IBuffData
{
    public CoinDestruct Destruct;
    /// <summary>The explosion is larger by this part.</summary>
    public float AroundRate;
    public float TipTime;
    public ParticleParam DestructTip;

    public Entity Creator { get; set; }
    [Keep] public float Time { get; set; }
}

public sealed class CurseBuffVariable : BuffVariable<CurseOfGold>;

/// <summary>How a cursed coin explodes.</summary>
public struct CoinDestruct
{
    public ColliderShape2D ColliderShape2D;
    public ParticleParam ParticleParam;
    public float EnemyDamage;
    public float RepulseForce;
    public float PlayerDamage;
    public float PlayerForce;
    /// <summary>Seconds until it explodes.</summary>
    public float CountDown;
    /// <summary>Seconds until that can be seen, and no more be stopped.</summary>
    public float BoomTime;
    public RepulseType RepulseType;
    public float Duration;
}
