namespace Vornhald.Battle.Buffs;

/// <summary>Coins are worth double, and explode if they lie too long.</summary>
[FormerKind("CurseBuffVariable")]
public struct CurseOfGold : IHeroBuff
{
    public CoinDestruct Destruct;
    /// <summary>The explosion is larger by this part.</summary>
    public float AroundRate;
    public float TipTime;
    public ParticleParam DestructTip;

    public Entity Creator { get; set; }
    [Keep] public float Time { get; set; }
}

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
    /// <summary>Seconds until the end can be seen, and no more be stopped.</summary>
    public float BoomTime;
    public RepulseType RepulseType;
}

/// <summary>A coin is cursed.</summary>
public struct CoinDestructSession
{
    public CoinDestructStage Stage;
    /// <summary>Seconds since it was cursed.</summary>
    public float Timer;
    public Entity TipParticle;
    /// <summary>How visible the coin was.</summary>
    public float Alpha;
}

public enum CoinDestructStage
{
    Quiet,
    /// <summary>The warning stands in its place.</summary>
    Warning,
    /// <summary>It is too late to pick it up.</summary>
    Bursting,
}

/// <summary>The explosion of a coin.</summary>
public struct CoinBoomLogic;

sealed class CurseOfGoldSystem : BuffSystem<CurseOfGold>
{
    CurseOfGold curse;
    bool isCursed;

    protected override bool Begin()
    {
        bool begins = base.Begin();
        isCursed = World.TryGet(Hero, out curse);
        return begins;
    }

    [None<CoinDestructSession, Destroy>]
    void Curse(Job j, ref Coin coin, in Props props)
    {
        if (!isCursed || props.Pick)
            return;
        coin.Count *= 2;
        j.Add<CoinDestructSession>(j.Self);
    }

    [None<Destroy>]
    void Count(Job j, ref CoinDestructSession coin, ref SpriteColor color, in Props props, in NonUniformScale scale, in LocalToWorld place)
    {
        if (props.Pick && coin.Stage != CoinDestructStage.Bursting)
        {
            Warn(j, ref coin, ref color, isShown: false);
            j.Remove<CoinDestructSession>(j.Self);
            return;
        }
        coin.Timer += Dt;
        CoinDestruct explosion = curse.Destruct;
        float size = scale.X * (1 + curse.AroundRate);
        switch (coin.Stage)
        {
            case CoinDestructStage.Quiet when isCursed && coin.Timer >= curse.TipTime:
                coin.Stage = CoinDestructStage.Warning;
                Warn(j, ref coin, ref color, isShown: true);
                break;
            case CoinDestructStage.Warning when coin.Timer >= explosion.BoomTime:
                coin.Stage = CoinDestructStage.Bursting;
                j.Add<StartCoinDestructSession>(j.Self);
                j.Add<Destroy>(coin.TipParticle);
                Particles.Create(j, new CreateParticleEvent(explosion.ParticleParam) { Position = new Vector3(place.Position, 0), Scale = new Vector3(size) });
                break;
            case CoinDestructStage.Bursting when coin.Timer >= explosion.CountDown:
                Entity boom = j.Spawn();
                j.Add<CoinBoomLogic>(boom);
                TriggerBody.Arm(j, boom, explosion.ColliderShape2D, place.Position, size);
                j.Put(boom, TriggerBody.Explosion);
                j.Add<Destroy>(j.Self);
                break;
        }
    }

    /// <summary>The warning hides the coin.</summary>
    void Warn(Job j, ref CoinDestructSession coin, ref SpriteColor color, bool isShown)
    {
        if (isShown)
        {
            (coin.Alpha, color.BasicColor.W) = (color.BasicColor.W, 0);
            coin.TipParticle = Particles.Create(j, new CreateParticleEvent(curse.DestructTip) { Parent = j.Self, IgnoreZ = true });
        }
        else if (coin.Stage == CoinDestructStage.Warning)
        {
            color.BasicColor.W = coin.Alpha;
            j.Add<Destroy>(coin.TipParticle);
        }
    }

    [All<CoinBoomLogic>, None<Destroy>]
    void Burst(Job j, in Buf<CollisionEvent> contacts, in LocalToWorld place)
    {
        j.Add<Destroy>(j.Self);
        CoinDestruct explosion = curse.Destruct;
        foreach (CollisionEvent contact in contacts.Span)
        {
            if (j.Has<Player>(contact.Other))
            {
                j.Append(contact.Other, new DamageEvent { Damage = explosion.PlayerDamage });
                j.Put(contact.Other, new PlayerForceEvent(new ForceEvent(explosion.PlayerForce, (HeroPos - place.Position).Direction())));
            }
            else if (j.Has<Enemy>(contact.Other) && j.TryGet(contact.Other, out LocalToWorld unit))
            {
                Vector2 from = explosion.RepulseType == RepulseType.PlayerPos ? HeroPos : place.Position;
                j.Append(contact.Other, new DamageEvent
                {
                    Attacker = curse.Creator, AttackerBullet = j.Self, Damage = explosion.EnemyDamage, RepulseForce = explosion.RepulseForce,
                    RepulseVector = (unit.Position - from).Direction(),
                });
            }
        }
    }
}
