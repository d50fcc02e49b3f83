namespace Vornhald.Battle.Buffs;

// Buffs that the rules of the fight ask for.

/// <summary>Nothing hurts the unit.</summary>
public struct LockHp { public Entity Creator; public float Time; }
/// <summary>The first hit of a frame is stronger.</summary>
public struct Vulnerable { public float DamageAdd; public Entity Creator; public float Time; }
public struct FlyingBody { public Entity Creator; public float Time; }
/// <summary>Gives hits back.</summary>
public struct DoubleReturn { public float DamageRatio; public float Repluse; public Entity Creator; public float Time; }
public struct OnPoisoned { public Entity Creator; public float Time; }
public struct ExtraDamageToBossAndElite { public float DamageIncrease; public Entity Creator; public float Time; }
/// <summary>The last hit points hold while the bullet is near.</summary>
public struct BulletLockHp { public float LockValue; public Entity NearBullet; public Entity Creator; public float Time; }
public struct SpeedChange { public FixValue FixValue; public Entity Creator; public float Time; }
public struct SelfAssembly { public Entity Creator; public float Time; }
public struct ShortDistanceTransport
{
    public bool IsReady;
    public float TransportHp;
    public float LockHpTime;
    public Entity Creator;
    public float Time;
}
/// <summary>Kills of the weapon bring coins.</summary>
public struct CoinHarvest
{
    public float Probability;
    public float LuckyAddition;
    public int DropCount;
    public int Worth;
    public Entity Creator;
    public float Time;
}
public struct ExpConvertCoin { public float dropRate; public Entity Creator; public float Time; }
/// <summary>What the unit drops flies to the hero at once.</summary>
public struct PickUp { public Entity Creator; public float Time; }
public struct Freeze { public Entity Creator; public float Time; }
public struct Dizziness { public Entity Creator; public float Time; }
public struct BackwardDefense { public float OffSet; public float Defense; public Entity Creator; public float Time; }

/// <summary>A buff that hits pass on.</summary>
public struct AttackBuffCreatorData { public Entity Value; public ComponentType BuffType; public float Probability; }
/// <summary>A buff that every new shot of the weapon gets.</summary>
public struct BulletBuffCreatorData { public Entity Value; public ComponentType BuffType; public float Probability; }
/// <summary>Asks the creator of a buff to put it on somebody.</summary>
public struct ActingOnEntityBuffer { public Entity Creator; public Entity Value; }
