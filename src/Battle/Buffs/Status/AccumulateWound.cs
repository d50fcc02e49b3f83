namespace Vornhald.Battle.Buffs;

/// <summary>Wounds add up; the fourth bursts.</summary>
public struct AccumulateWound : IBuffData
{
    /// <summary>Whether one shot can wound the same enemy again.</summary>
    [Keep] public bool SameBulletJudge;
    /// <summary>How much a hit adds.</summary>
    [Keep] public float Value;
    /// <summary>The damage, as a part of the full hit points.</summary>
    [Replace] public float DamageRatio;
    /// <summary>Seconds of peace after the burst.</summary>
    [Keep] public float BloodExplodeTime;
    /// <summary>Seconds without a hit until the wounds heal.</summary>
    [Keep] public float ExceedValue;
    /// <summary>How much makes one wound. As much heals in a second.</summary>
    [Keep] public float ReduceValue;
    /// <summary>The weapon's strength limits it.</summary>
    public bool UseDynamicDamage;

    // These change while it lasts.
    public float ImmuneTimer;
    [Keep] public float CurrentCounter;
    public float ReduceTimer;
    public Entity WoundEffectEntity;
    public int LastWoundCount;
    public float WeaponAtkRatio;

    public Entity Creator { get; set; }
    [Keep] public float Time { get; set; }

    public readonly int WoundCount => (int)(CurrentCounter / ReduceValue);
}

/// <summary>A shot has wounded this enemy.</summary>
public record struct WoundingBullet(Entity Value);

sealed class AccumulateWoundBuffSystem : BuffSystem<AccumulateWound>
{
    const int Bursts = 4, Remembered = 10;
    /// <summary>Bosses take only this part of a burst's damage, which goes by the full hit points.</summary>
    const float OfBosses = 0.05f;
    const float AboveHead = 0.1f, InFront = -0.1f;

    static readonly SpriteSheetParticleValue[] looks =
    [
        SpriteSheetParticleValue.HurtBuff_1, SpriteSheetParticleValue.HurtBuff_2, SpriteSheetParticleValue.HurtBuff_3,
        SpriteSheetParticleValue.HurtBuff_4, SpriteSheetParticleValue.HurtBuff_5,
    ];

    /// <summary>Shots pass it on to all they touch.</summary>
    [All<EquipmentLogicData>]
    void Infect(Job j, in AccumulateWound wound, in EquipmentData data, in Buf<CollisionEvent> contacts)
    {
        foreach (CollisionEvent contact in contacts.Span)
        {
            if (!j.Has<Enemy>(contact.Other) || j.Has<Destroy>(contact.Other)
                || !j.Give(contact.Other, wound with { CurrentCounter = wound.Value, WeaponAtkRatio = data.Atk.Value / data.Atk.BasicValue }))
                continue;
            j.Add<Buf<WoundingBullet>>(contact.Other);
            j.Append(contact.Other, new WoundingBullet(j.Self));
        }
    }

    [All<Enemy>, None<Dead, Destroy>]
    void Wound(Job j, ref AccumulateWound wound, ref Buf<WoundingBullet> known, in Buf<DamageEvent> hits, in HPData unit, in BoneData bones)
    {
        if (wound.WoundCount >= Bursts)
        {
            if ((wound.ImmuneTimer += Dt) >= wound.BloodExplodeTime)
                End(j, wound.WoundEffectEntity);
            return;
        }
        wound.ReduceTimer += Dt;
        if (IsWoundedAgain(j, wound.SameBulletJudge, ref known, hits))
        {
            wound.ReduceTimer = 0;
            wound.CurrentCounter += wound.Value * (j.TryGet(Hero, out AccumulateWoundSpeedDown slower) ? 1 - slower.value : 1);
        }
        else if (wound.ReduceTimer >= wound.ExceedValue && !j.Has<NonHealingWound>(Hero))
        {
            wound.CurrentCounter -= wound.ReduceValue * Dt;
            if (wound.WoundCount <= 0)
            {
                End(j, wound.WoundEffectEntity);
                return;
            }
        }
        ShowCount(j, ref wound, bones.HeadPos);
        if (wound.WoundCount >= Bursts)
            Burst(j, wound, unit.Hp.MaxValue, bones.HeadPos);
    }

    void ShowCount(Job j, ref AccumulateWound wound, Vector3 head)
    {
        int count = Math.Clamp(wound.WoundCount, 0, Bursts);
        if (wound.WoundEffectEntity.IsNull)
            wound.WoundEffectEntity = Show(j, looks[count], head);
        else if (count != wound.LastWoundCount)
            Particles.Switch(j, wound.WoundEffectEntity, (int)looks[count]);
        wound.LastWoundCount = count;
    }

    /// <summary>Whether a new hit counts: one does in each tick, and each shot once unless it may do so again.</summary>
    static bool IsWoundedAgain(Job j, bool mayRepeat, ref Buf<WoundingBullet> known, in Buf<DamageEvent> hits)
    {
        foreach (ref readonly DamageEvent hit in hits.Span)
        {
            var bullet = new WoundingBullet(hit.AttackerBullet);
            if (!j.Has<AccumulateWound>(hit.AttackerBullet) || !mayRepeat && known.Span.Contains(bullet))
                continue;
            if (known.Count == Remembered)
                known.RemoveAt(0);
            known.Add(bullet);
            return true;
        }
        return false;
    }

    void Burst(Job j, AccumulateWound wound, FloatNumeric hp, Vector3 head)
    {
        float damage = hp.Value * wound.DamageRatio;
        if (j.Has<Boss>(j.Self))
            damage *= OfBosses;
        if (wound.UseDynamicDamage)
            damage = Math.Min(damage, hp.BasicValue * wound.DamageRatio * wound.WeaponAtkRatio);
        Show(j, SpriteSheetParticleValue.HurtBuff_Explode, head / 2);
        j.Append(j.Self, new DamageEvent { Attacker = j.Self, Damage = damage });
    }

    Entity Show(Job j, SpriteSheetParticleValue look, Vector3 place) => Particles.Create(j, new CreateParticleEvent(look)
    {
        Position = new Vector3(place.X, place.Y + AboveHead, InFront), Parent = j.Self, IgnoreZ = true,
    });

    static void End(Job j, Entity effect)
    {
        j.Add<Destroy>(effect);
        j.Remove<AccumulateWound>(j.Self);
        j.Remove<Buf<WoundingBullet>>(j.Self);
    }
}
