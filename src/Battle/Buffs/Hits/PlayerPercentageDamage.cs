namespace Vornhald.Battle.Buffs;

/// <summary>Hits also take as much as a part of the hero's full hit points.</summary>
[Keep]
public struct PlayerPercentageDamage : IBuffData
{
    public float PercentageDamage;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class PlayerPercentageDamageBuffSystem : BuffSystem<PlayerPercentageDamage>
{
    void Hit(Job j, in PlayerPercentageDamage buff, in EquipmentData data, in EquipmentLogicData bullet, in Buf<CollisionEvent> contacts)
    {
        if (contacts.Count == 0 || !j.TryGet(bullet.PlayerEntity, out HPData hero))
            return;
        foreach (CollisionEvent contact in contacts.Span)
            PercentageHit.Add(j, contact.Other, hero.Hp.MaxValue.Value * buff.PercentageDamage, data, bullet);
    }
}
