using System.Text.Json.Serialization;
using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

public struct HeartlessBowEquipment : IEquipment
{
    /// <summary>The glow of a bow that gathers its strength.</summary>
    public ParticleParam ChargeParticleParam;

    [JsonIgnore] public Entity ChargeEntity;
    [JsonIgnore] public bool IsCharging;
    /// <summary>The next arrow is a special one.</summary>
    [JsonIgnore] public bool ChargeComplete;
    [JsonIgnore] public float ChargeTimer;
    /// <summary>Seconds that were left until the next attack when the charge began.</summary>
    [JsonIgnore] public float NormalColdTimeBackUp;
}

/// <summary>An arrow.</summary>
public struct HeartlessBowLogic : IEquipmentLogic
{
    public ArrowStage Stage;
}

public enum ArrowStage
{
    Plain,
    /// <summary>Shot by a charged bow. Red ones climb out of sight.</summary>
    Charged,
    /// <summary>What else the arrow carries has begun to work.</summary>
    Released,
}

/// <summary>
/// Blue: A is what a charged arrow gains in attack, B in size. Red: A is how many seconds a charged arrow climbs, B how
/// fast it comes back and C how much longer it lives then.
/// </summary>
public sealed class HeartLessBowVariable : WeaponLogicVariable<HeartlessBowEquipment>;

/// <summary>Shoots arrows. Red and blue bows gather strength while the hero stands still.</summary>
sealed class HeartlessBowSystem : WeaponSystem<HeartlessBowEquipment, HeartlessBowLogic>
{
    const float ClimbSpeed = 40, GlowSize = 2, BeyondView = 10;
    static readonly ColliderShape2D chargedShape = ColliderShape2D.Box(new Vector2(0.5f, 1.5f), new Vector2(0, 0.75f));

    bool stands;

    protected override bool Begin()
    {
        stands = Battle.HeroStands();
        return base.Begin();
    }

    [Any<Red, Blue>]
    void Charge(Job j, ref HeartlessBowEquipment bow, ref EquipmentData weapon)
    {
        if (!stands)
        {
            if (bow.IsCharging)
            {
                weapon.Timer = bow.NormalColdTimeBackUp;
                j.Add<Destroy>(bow.ChargeEntity);
            }
            (bow.IsCharging, bow.ChargeComplete, bow.ChargeTimer) = (false, false, 0);
            return;
        }
        if (bow.ChargeComplete) // until it is shot
            return;
        if (!bow.IsCharging)
        {
            // The charge begins with this tick: it must be complete before the shot that is due at the same time.
            (bow.IsCharging, bow.ChargeTimer, bow.NormalColdTimeBackUp) = (true, Dt, weapon.Timer);
            weapon.Timer = Math.Max(weapon.Pause, weapon.ColdDown.BasicValue);
            bow.ChargeEntity = Particles.Create(j, new CreateParticleEvent(bow.ChargeParticleParam)
            {
                Position = new Vector3(weapon.EmissionPosOffset, -0.1f), Scale = default, Parent = j.Self, IgnoreZ = true, LifeTime = weapon.Timer,
            });
            return;
        }
        bow.ChargeTimer += Dt;
        j.Set(bow.ChargeEntity, new NonUniformScale(GlowSize * (1 - MathF.Exp(-bow.ChargeTimer))));
        if (bow.ChargeTimer > weapon.ColdDown.BasicValue)
            (bow.IsCharging, bow.ChargeComplete) = (false, true);
    }

    void Spawn(Job j, ref HeartlessBowEquipment bow, in EquipmentData weapon, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            bool isCharged = bow.ChargeComplete && shot.CurrentCount == 0;
            Entity arrow = isCharged ? ShootCharged(j, weapon, shot, place.Position)
                : Launch(j, weapon, shot, place.Position, new HeartlessBowLogic());
            if (isCharged)
                bow.ChargeComplete = false;
            j.Add<SyncRotation>(arrow);
            Announce(j, arrow, shot);
        }
    }

    Entity ShootCharged(Job j, in EquipmentData weapon, in GenerateJob shot, Vector2 place)
    {
        EquipmentData data = weapon;
        data.ParticleParam = weapon.SubstituteParticleParam;
        var logic = new HeartlessBowLogic { Stage = ArrowStage.Charged };
        if (j.TryGet(j.Self, out Blue blue))
        {
            data.Atk.More(blue.A);
            data.BulletSize.More(blue.B);
            data.ColliderShape2D = chargedShape;
            Entity piercing = Launch(j, data, shot, place, logic);
            j.Put(piercing, new Penetrate { Count = -1, Creator = j.Self, Time = MathUtility.Infinity });
            return piercing;
        }
        j.TryGet(j.Self, out Red red);
        data.BulletDuration = red.A + 1; // it must outlive its climb
        Entity climbing = Launch(j, data, shot with { CurrentAngle = 0 }, place, logic);
        j.Set(climbing, new SpeedData { BasicValue = ClimbSpeed });
        j.Set(climbing, new ColliderShape2D());
        return climbing;
    }

    /// <summary>Lets an arrow come back from the sky, from the hero to where he aims. Only what it leaves behind is seen.</summary>
    void Return(Job j, ref HeartlessBowLogic arrow, ref EquipmentData data, ref Translation place, ref DirectionData direction,
        ref SpeedData speed, ref NonUniformScale scale, in EquipmentLogicData bullet)
    {
        if (arrow.Stage != ArrowStage.Charged || !j.TryGet(j.Self, out Red red) || bullet.Timer < red.A)
            return;
        arrow.Stage = ArrowStage.Released;
        Vector2 away = Vector2.Abs(place.XY - HeroPlace) - View / 2;
        if (away.X < BeyondView && away.Y < BeyondView)
            j.Set(j.Self, data.ColliderShape2D);
        place.XY = HeroPlace;
        speed.BasicValue = red.B * data.BulletSpeed.Value;
        direction.Value = EcsMath.ToVector(data.StandardAngle);
        data.BulletDuration.BasicValue *= red.C;
        scale = default;
        j.Remove<Buffs.Track>(j.Self);
        j.Remove<Rebound>(j.Self);
    }

    [All<Red>]
    void LeaveTrail(ref PathGeneratingParticle trail, in HeartlessBowLogic arrow)
    {
        if (arrow.Stage == ArrowStage.Released)
            trail.CustomControlInvoke = false;
    }

    [All<Blue>]
    void LeaveIce(ref IceRoad ice, in HeartlessBowLogic arrow)
    {
        if (arrow.Stage == ArrowStage.Charged)
            ice.CustomControlInvoke = false;
    }

    /// <summary>Sticks where it hit, and is about to go off.</summary>
    [All<Purple, HeartlessBowLogic>]
    void Settle(Job j, ref StickyBomb bomb, ref SpriteSheetParticleData look)
    {
        if (bomb.DelayState != 1)
            return;
        bomb.DelayState = 2;
        look = Lasting(HeartLessBowFallingStarSingleArrow);
        j.Remove<Buf<CollisionEvent>>(j.Self);
    }
}
