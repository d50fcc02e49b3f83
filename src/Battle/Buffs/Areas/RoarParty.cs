namespace Vornhald.Battle.Buffs;

/// <summary>The hero's dash hurts whoever is in his way.</summary>
public struct RoarParty : IHeroBuff
{
    [Keep] public float DamageRatio;
    [Keep] public float RepulseForceRatio;
    [Keep] public float DamageInterval;
    [Keep] public float DashRatio;
    public float SpeedLimitValue;
    public bool IsFirePath;
    public FirePath FirePath;
    public bool IsFlyingBody;
    public FlyingBody FlyingBody;
    /// <summary>Smaller ones are flung away.</summary>
    public float FlyingBodyUnitSize;

    public Entity Creator { get; set; }
    public float Time { get; set; }

    /// <summary>The numbers of the box as those of a weapon, for what burns on its way.</summary>
    public readonly EquipmentData WeaponOf(float speed) => new()
    {
        Atk = DamageRatio * DashRatio * speed * speed, RepulseForce = RepulseForceRatio * DashRatio * speed * speed, RepulseType = RepulseType.PlayerPos,
    };
}

/// <summary>Goes with the hero and touches others for him.</summary>
public struct RoarPartyTag;

/// <summary>The box of the hero.</summary>
public record struct RoarPartyBox(Entity Box);

sealed class RoarPartyBuffSystem : BuffSystem<RoarParty>
{
    RoarParty party;
    SpeedData speed;
    bool isDashing;

    protected override bool Begin()
    {
        bool begins = base.Begin();
        World.TryGet(Hero, out party);
        World.TryGet(Hero, out speed);
        isDashing = World.Has<TurnSprintStartDash>(Hero);
        return begins;
    }

    [All<RoarParty>, None<RoarPartyBox, Dead, Destroy>]
    void Begin(Job j, in ColliderShape2D body)
    {
        Entity box = j.Spawn();
        j.Add<RoarPartyTag>(box);
        j.Put(box, new Translation(HeroPos));
        j.Put(box, new Rotation());
        j.Put(box, new NonUniformScale(1));
        j.Put(box, party.WeaponOf(speed.Value));
        j.Put(box, new EquipmentLogicData { EquipmentEntity = j.Self });
        TriggerBody.Arm(j, box, body, HeroPos, 1);
        j.Put(j.Self, new RoarPartyBox(box));
    }

    [None<RoarParty>]
    void End(Job j, in RoarPartyBox box)
    {
        j.Add<Destroy>(box.Box);
        j.Remove<RoarPartyBox>(j.Self);
    }

    [All<RoarPartyTag>, None<Destroy>]
    void Run(Job j, ref Translation place, in Buf<CollisionEvent> contacts)
    {
        bool burns = j.Has<FirePath>(j.Self);
        if (party.IsFirePath && isDashing && !burns)
            j.Put(j.Self, party.FirePath with { Creator = Hero });
        else if (!isDashing && burns)
            j.Remove<FirePath>(j.Self);
        float pace = speed.DeltaValue;
        if (pace == 0)
            return;
        place.XY = HeroPos;
        float ratio = isDashing ? 1 + party.DashRatio : 1, limited = Math.Min(pace, party.SpeedLimitValue);
        foreach (CollisionEvent contact in contacts.Span)
        {
            if (!j.TryGet(contact.Other, out LocalToWorld unit))
                continue;
            Vector2 away = (unit.Position - HeroPos).Direction();
            j.Append(contact.Other, new DamageEvent
            {
                Attacker = Hero, AttackerBullet = j.Self, RepulseVector = away, RepulseForce = party.RepulseForceRatio * ratio * pace * pace,
                Damage = party.DamageRatio * ratio * limited * limited, DamageColdDown = party.DamageInterval,
            });
            if (party.IsFlyingBody && j.TryGet(contact.Other, out SpriteUv sprite) && sprite.UnitAreaSize < party.FlyingBodyUnitSize)
                j.Put(contact.Other, party.FlyingBody with { FlyingDir = away, Creator = j.Self });
        }
    }
}
