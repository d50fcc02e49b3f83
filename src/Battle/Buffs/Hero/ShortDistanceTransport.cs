namespace Vornhald.Battle.Buffs;

/// <summary>A tower takes the hero away before he dies.</summary>
[Keep]
public struct ShortDistanceTransport : IHeroBuff
{
    /// <summary>Hit points he keeps.</summary>
    public float TransportHp;
    public float LockHpTime;
    public int RestoreHp;
    /// <summary>The arc generators get these ratios for a while.</summary>
    [Sum] public float LightningRadius;
    [Sum] public float LightningNums;
    [Sum] public float LightningUpgradeTime;

    // These change while it lasts.
    public bool IsReady;
    public Vector2 TargetPos;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The arc generator is stronger for a while.</summary>
public struct ShortDistanceTransportingBuffArcGenerator
{
    public float LightningRadius;
    public float LightningNums;
    public float Timer;
}

sealed class ShortDistanceTransportSystem : BuffSystem<ShortDistanceTransport>
{
    bool isOnTheWay;
    ShortDistanceTransport buff;

    protected override bool Begin()
    {
        bool begins = base.Begin();
        isOnTheWay = World.Has<ShortDistanceTransporting>(Hero) && World.TryGet(Hero, out buff);
        return begins;
    }

    [All<ArcGeneratorEquipment>, None<ShortDistanceTransportingBuffArcGenerator>]
    void Charge(Job j, ref EquipmentData weapon)
    {
        if (!isOnTheWay)
            return;
        weapon.BulletRange.ModifyRatio(buff.LightningRadius);
        weapon.BulletCount.ModifyRatio(buff.LightningNums);
        j.Put(j.Self, new ShortDistanceTransportingBuffArcGenerator
        {
            LightningRadius = buff.LightningRadius, LightningNums = buff.LightningNums, Timer = buff.LightningUpgradeTime,
        });
    }

    void Discharge(Job j, ref ShortDistanceTransportingBuffArcGenerator charge, ref EquipmentData weapon)
    {
        if (isOnTheWay)
            charge.Timer = buff.LightningUpgradeTime;
        if ((charge.Timer -= Dt) > 0)
            return;
        weapon.BulletRange.ModifyRatio(-charge.LightningRadius);
        weapon.BulletCount.ModifyRatio(-charge.LightningNums);
        j.Remove<ShortDistanceTransportingBuffArcGenerator>(j.Self);
    }
}
