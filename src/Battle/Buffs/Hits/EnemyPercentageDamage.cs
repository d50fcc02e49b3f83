namespace Vornhald.Battle.Buffs;

/// <summary>Hits also take a part of the enemy's full hit points.</summary>
[Keep]
public struct EnemyPercentageDamage : IBuffData
{
    public float PercentageDamage;
    public float MaxDamage;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class EnemyPercentageDamageBuffSystem : BuffSystem<EnemyPercentageDamage>
{
    void Hit(Job j, in EnemyPercentageDamage buff, in EquipmentData data, in EquipmentLogicData bullet, in Buf<CollisionEvent> contacts)
    {
        foreach (CollisionEvent contact in contacts.Span)
        {
            if (j.TryGet(contact.Other, out HPData unit))
                PercentageHit.Add(j, contact.Other, Math.Min(unit.Hp.MaxValue.Value * buff.PercentageDamage, buff.MaxDamage), data, bullet);
        }
    }
}

/// <summary>A second hit beside the shot's own. It pauses together with it.</summary>
static class PercentageHit
{
    public static void Add(Job j, Entity unit, float damage, in EquipmentData data, in EquipmentLogicData bullet)
    {
        if (j.Has<LocalToWorld>(unit) && !j.Has<Destroy>(unit))
        {
            j.Append(unit, new DamageEvent
            {
                Attacker = bullet.EquipmentEntity, AttackerBullet = j.Self, Damage = damage,
                RepulseForce = data.RepulseForce.Value, DamageColdDown = data.DamageColdDown.Value, LeechLife = data.LeechLife.Value,
            });
        }
    }
}
