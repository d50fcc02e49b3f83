namespace Vornhald.Battle.Buffs;

/// <summary>Lets the weapon fire a large shot that pierces, after some volleys.</summary>
[Keep]
public struct ChargePenetrateBullet : IBuffData
{
    /// <summary>Volleys.</summary>
    public int CompleteChargeCount;
    public float DamageMultipler;
    public int PenetrateCount;
    public float Speed;
    public float BulletSize;

    // These change while it lasts.
    public int ChargeCount;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class ChargePenetrateBulletBuffSystem : VolleyBuffSystem<ChargePenetrateBullet>
{
    void Fire(Job j, ref ChargePenetrateBullet buff, in Buf<GenerateJob> shots, in EquipmentData weapon, in Buf<EmissionData> steps,
        in LocalToWorld place)
    {
        buff.ChargeCount += shots.Count;
        if (shots.Count == 0 || buff.ChargeCount < buff.CompleteChargeCount * weapon.BulletCount.Value)
            return;
        buff.ChargeCount = 0;
        EquipmentData charged = weapon;
        charged.Atk.More(buff.DamageMultipler);
        charged.BulletSpeed.More(buff.Speed);
        charged.BulletSize.More(buff.BulletSize);
        Rng random = j.Rng();
        GenerateJob shot = Prepare(j, charged, ref random, steps.Span, DirType.NearestEnemy, place.Position);
        Entity bullet = Bullets.Launch(j, Particles, charged, shot, place.Position,
            new DoubleBarreledShotgunLogic { Color = DoubleBarreledShotgunSystem.ColorOf(j), FinalLifeCoefficient = random.NextFloat(0.5f, 1) });
        j.Set(bullet, new Rotation(shot.CurrentAngle));
        j.Put(bullet, new Penetrate { Count = buff.PenetrateCount, Time = buff.Time });
        j.Add<IgnoreRebound>(bullet);
        Bullets.Announce(j, bullet, shot);
    }
}
