namespace Vornhald.Battle.Buffs;

/// <summary>The shot leaves ice that slows and pushes.</summary>
public struct IceRoad : IBuffData
{
    /// <summary>The weapon lays it itself.</summary>
    public bool CustomControlInvoke;
    public ParticleParam ParticleParam;
    public float Damage;
    public float IceRoadRepulseForce;
    public float IceRoadDamageInterval;
    /// <summary>Negative slows.</summary>
    public float DecelerateRatio;
    public ColliderShape2D ColliderShape2D;
    public float SizeValue;
    public float IceRoadRadius;
    /// <summary>Shots of a weapon that have ice at a time: that of older ones melts.</summary>
    public int MaxLimitCount;

    // These change while it lasts.
    /// <summary>Which of its weapon's shots it is, from 1.</summary>
    public int Number;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>A cell of the ground that is covered with ice.</summary>
public struct IceRoadSlotEffect
{
    public IceRoad Buff;
    public (int X, int Y) Cell;
    /// <summary>The shot that passed last, and whose it was.</summary>
    public Entity Carrier;
    public Entity Weapon;
    /// <summary>Which way the road leads.</summary>
    public Vector2 Dir;
    public float Radius;
    public float Timer;
    /// <summary>Laid by the hero: it does nothing until he has left it.</summary>
    public bool IsUnderHero;
}

/// <summary>The ice melts.</summary>
public struct IceRoadRemoveTag(float time)
{
    public float DelayTime = time;
}

sealed class IceRoadBuffSystem : BuffSystem<IceRoad>
{
    const float Melting = 1, MeltingOfHero = 2, SlowTime = 0.5f;

    readonly Dictionary<(int X, int Y), Entity> cells = [];
    /// <summary>Shots of each weapon that have left ice.</summary>
    readonly Dictionary<Entity, int> shots = [];

    [None<Destroy>, SingleThread]
    void Lay(Job j, ref IceRoad buff, in EquipmentData weapon, in EquipmentLogicData bullet, in DirectionData direction,
        in ColliderShape2D shape, in LocalToWorld place)
    {
        if (buff.CustomControlInvoke)
            return;
        if (buff.Number == 0)
            buff.Number = shots[bullet.EquipmentEntity] = shots.GetValueOrDefault(bullet.EquipmentEntity) + 1;
        if (IsOld(bullet.EquipmentEntity, buff))
            return;
        float size = weapon.BulletSize.Value;
        var ice = new IceRoadSlotEffect
        {
            Buff = buff, Carrier = j.Self, Weapon = bullet.EquipmentEntity, Dir = direction.Value, Radius = Math.Max(buff.IceRoadRadius, 1) * size,
        };
        Cover(j, ice, place.Position + shape.Center.Rotate(direction.Value.Angle()) * size, size * Math.Max(buff.SizeValue, 1));
    }

    bool IsOld(Entity weapon, in IceRoad buff) => shots[weapon] - buff.Number >= buff.MaxLimitCount;

    [All<Player>, SingleThread]
    void LayByHero(Job j, in IceRoad buff, in DirectionData direction, in LocalToWorld place)
    {
        if (Battle.HeroStands())
            return;
        float radius = Math.Max(buff.IceRoadRadius, 1);
        IceRoad harmless = buff;
        harmless.Damage = 0;
        var ice = new IceRoadSlotEffect { Buff = harmless, Dir = direction.Value, Radius = radius, IsUnderHero = true };
        Cover(j, ice, place.Position, radius);
    }

    void Cover(Job j, IceRoadSlotEffect ice, Vector2 place, float size)
    {
        ice.Cell = Map.GetRealXY(place);
        if (!Map.EnemyMayStand(place))
            return;
        if (cells.TryGetValue(ice.Cell, out Entity present))
        {
            if (!ice.IsUnderHero && j.TryGet(present, out IceRoadSlotEffect last) && last.Carrier != ice.Carrier)
                j.Set(present, ice with { Timer = last.Timer });
            return;
        }
        Entity cell = Particles.Create(j, new CreateParticleEvent(ice.Buff.ParticleParam)
        {
            Position = new Vector3(place, 0), Scale = new Vector3(size), LifeTime = MathUtility.Infinity,
        });
        cells.Add(ice.Cell, cell);
        j.Put(cell, ice);
        if (ice.IsUnderHero)
            j.Put(cell, new IceRoadRemoveTag(MeltingOfHero));
        TriggerBody.Arm(j, cell, ice.Buff.ColliderShape2D, place, size);
    }

    [None<Destroy>]
    void Slide(Job j, ref IceRoadSlotEffect ice, in Buf<CollisionEvent> contacts, in LocalToWorld place)
    {
        bool isUnderHero = Vector2.Distance(HeroPos, place.Position) <= ice.Radius;
        if (ice.IsUnderHero &= isUnderHero)
            return;
        if (isUnderHero)
            CarryHero(j, ice.Dir, ice.Buff.IceRoadRepulseForce);
        foreach (ref readonly QuadrantData unit in Units.Near(place.Position, ice.Radius))
        {
            if (!j.Has<Enemy>(unit.Entity))
                continue;
            var slower = new FixValue(ice.Buff.DecelerateRatio, 0);
            j.Give(unit.Entity, new SpeedChange { FixValue = slower, Time = SlowTime, isNotInitParticleParam = true, FreezeJudge = true });
        }
        if ((ice.Timer += Dt) < ice.Buff.IceRoadDamageInterval)
            return;
        ice.Timer = 0;
        foreach (CollisionEvent contact in contacts.Span)
            j.Append(contact.Other, new DamageEvent { Attacker = ice.Weapon, AttackerBullet = ice.Carrier, Damage = ice.Buff.Damage });
    }

    /// <summary>Lets the hero slide along the road as long as he walks, and puts out the fire on him.</summary>
    void CarryHero(Job j, Vector2 road, float strength)
    {
        if (j.Has<OnFire>(Hero))
            j.Remove<OnFire>(Hero);
        Vector2 stick = Services.Control.JoyStickValue;
        if (Battle.HeroStands() || !j.TryGet(Hero, out SpeedData speed))
            return;
        Vector2 along = (road * Vector2.Dot(stick, road)).Direction();
        PushSteadily(j, Hero, speed.Value * strength, along == default ? stick : along);
    }

    [None<IceRoadRemoveTag, Destroy>]
    void BeginToMelt(Job j, in IceRoadSlotEffect ice)
    {
        if (IsOld(ice.Weapon, ice.Buff))
            j.Put(j.Self, new IceRoadRemoveTag(Melting));
    }

    [None<Destroy>]
    void Melt(Job j, ref IceRoadRemoveTag melting, ref SpriteColor color)
    {
        if ((melting.DelayTime -= Dt) <= 0)
            j.Add<Destroy>(j.Self);
        color.BasicColor.W = Math.Clamp(melting.DelayTime, 0, 1);
    }

    [All<Destroy>, SingleThread]
    void Forget(in IceRoadSlotEffect ice) => cells.Remove(ice.Cell);
}
