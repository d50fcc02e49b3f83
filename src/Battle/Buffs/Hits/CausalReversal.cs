namespace Vornhald.Battle.Buffs;

/// <summary>A shot that hits nobody saves its damage for the next one.</summary>
public struct CausalReversal : IBuffData
{
    /// <summary>Part of the attack that is saved each time.</summary>
    [Replace] public float AddDamageRatio;

    // These change while it lasts.
    public float TotalDamage;
    public float Timer;

    [Replace] public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class CausalReversalBuffSystem : BuffSystem<CausalReversal>
{
    const float PausesOfHits = 1.5f;

    [None<Destroy>]
    void Charge(Job j, ref CausalReversal buff, in EquipmentData data, in Buf<CollisionEvent> contacts)
    {
        if (contacts.Count == 0)
        {
            if ((buff.Timer += Dt) <= PausesOfHits * data.DamageColdDown.Value)
                return;
            buff.Timer = 0;
            buff.TotalDamage += buff.AddDamageRatio * data.Atk.Value;
            return;
        }
        buff.Timer = 0;
        if (buff.TotalDamage > 0)
            j.Append(contacts[0].Other, new DamageEvent { Attacker = Hero, AttackerBullet = j.Self, Damage = buff.TotalDamage });
        buff.TotalDamage = 0;
    }
}
