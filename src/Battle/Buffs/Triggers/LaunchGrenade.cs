namespace Vornhald.Battle.Buffs;

/// <summary>The weapon throws grenades from time to time.</summary>
[Keep]
public struct LaunchGrenade : IBuffData
{
    /// <summary>Grenades at a time.</summary>
    [Sum] public int Value;
    public ColliderShape2D ColliderShape2D;
    /// <summary>The damage to whoever it rolls over. What its end does is up to <see cref="Explode"/>.</summary>
    public float Damage;
    public float DamageColdDown;
    /// <summary>Seconds at least from one throw to the next, which comes with a volley.</summary>
    public float Interval;
    /// <summary>How fast they roll on the ground.</summary>
    public float Radian;
    public float SpeedValue;
    [Needed] public Parabola Parabola;
    public Explode Explode;

    // These change while it lasts.
    [Reset] public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>How a grenade rolls.</summary>
public struct LaunchGrenadeLogic
{
    public LaunchGrenade Buff;
    public Entity Equipment;
    /// <summary>Which way it rolls.</summary>
    public float ClockWise;
    public float AngleOffset;
    public float Age;
}

sealed class LaunchGrenadeBuffSystem : BuffSystem<LaunchGrenade>
{
    const float Between = MathF.PI / 6, Size = 1.5f, LongestLife = 5;
    const int Bounces = 4;

    void Launch(Job j, ref LaunchGrenade buff, in Buf<GenerateJob> shots, in EquipmentData weapon, in LocalToWorld place)
    {
        if ((buff.Timer += Dt) <= buff.Interval || shots.Count == 0)
            return;
        buff.Timer = 0;
        int count = buff.Value + (j.TryGet(j.Self, out ContinuousFiring more) ? more.ExtraCount : 0);
        float clockWise = EcsMath.ToVector(shots[0].CurrentAngle).X < 0 ? 1 : -1;
        for (int i = 0; i < count; i++)
            Throw(j, buff, weapon, place.Position, (i - (count - 1) / 2f) * Between, clockWise);
    }

    void Throw(Job j, LaunchGrenade buff, in EquipmentData weapon, Vector2 place, float aside, float clockWise)
    {
        Vector2 from = place + weapon.EmissionPosOffset;
        Entity grenade = Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.Grenade)
        {
            Position = new Vector3(from, 0), Scale = new Vector3(Size), LifeTime = MathUtility.Infinity,
        });
        j.Set(grenade, new Rotation(weapon.StandardAngle));
        j.Put(grenade, new DirectionData { Value = EcsMath.ToVector(weapon.StandardAngle + aside) });
        j.Put(grenade, new SpeedData { BasicValue = buff.SpeedValue });
        j.Put(grenade, buff.Parabola with { Time = MathUtility.Infinity });
        j.Put(grenade, new LaunchGrenadeLogic { Buff = buff, Equipment = j.Self, ClockWise = clockWise });
        TriggerBody.Arm(j, grenade, buff.ColliderShape2D, from, Size);
    }

    /// <summary>Rolls on. It hurts whom it hits in its first arc, and bursts at the first touch after that, or at the end of its way.</summary>
    [None<Destroy>]
    void Roll(Job j, ref LaunchGrenadeLogic grenade, ref Rotation rotation, in Buf<CollisionEvent> contacts, in LocalToWorld place)
    {
        int bounces = j.TryGet(j.Self, out Parabola arc) ? arc.GroundCountTimer : Bounces;
        if ((grenade.Age += Dt) >= LongestLife || bounces >= Bounces || bounces > 0 && contacts.Count > 0)
        {
            ExplodeLogic.Create(j, grenade.Buff.Explode, default, grenade.Equipment, place.Position);
            j.Add<Destroy>(j.Self);
            return;
        }
        foreach (CollisionEvent contact in contacts.Span)
        {
            j.Append(contact.Other, new DamageEvent
            {
                Attacker = grenade.Equipment, AttackerBullet = j.Self, Damage = grenade.Buff.Damage,
                DamageColdDown = grenade.Buff.DamageColdDown,
            });
        }
        if (bounces == 0 || Dt == 0) // it gathers its spin tick by tick
            return;
        grenade.AngleOffset += arc.VetricalSpeed * grenade.Buff.Radian * bounces * grenade.ClockWise;
        rotation.Angle += grenade.AngleOffset * Dt;
    }
}
