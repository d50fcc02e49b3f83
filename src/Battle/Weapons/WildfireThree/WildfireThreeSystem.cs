using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

public struct WildfireThreeEquipment : IEquipment;

/// <summary>A bolt of fire.</summary>
public struct WildfireThreeLogic : IEquipmentLogic
{
    public FireStage Stage;
    /// <summary>How old it was when it stopped, or caught fire.</summary>
    public float StageAge;
    /// <summary>How much larger it flies than it burns.</summary>
    public float CreateSize;
}

public enum FireStage
{
    Thrown,
    Flying,
    Stopped,
    Lit,
    Burning,
    BurntOut,
}

/// <summary>The flame that shows when the next bolts of a red weapon are near.</summary>
public struct WildfireThreeInitState
{
    public Entity ChargeEntity;
    public bool IsHidden;
}

/// <summary>Mixed, gold and green: A is how much larger bolts fly than they burn. Red: A is how much they swell as they fade.</summary>
public sealed class WildfireThreeLogicVariable : WeaponLogicVariable<WildfireThreeEquipment>;

/// <summary>Throws bolts of fire. Those of some colours burn on where they come to rest.</summary>
sealed class WildfireThreeSystem : WeaponSystem<WildfireThreeEquipment, WildfireThreeLogic>
{
    const float ShownFor = 3, BurntOutAt = 0.9f;

    /// <summary>How a bolt burns. Times are seconds: of its age, since it stopped, and since it was lit.</summary>
    readonly record struct Fire(float FliesAt, float LitAfter, float BurnsAfter, ColliderShape2D Shape, SpriteSheetParticleValue Fly,
        SpriteSheetParticleValue Stop, SpriteSheetParticleValue Light, SpriteSheetParticleValue Burn, SpriteSheetParticleValue End);

    static readonly ColliderShape2D blaze = ColliderShape2D.Box(new(2), new(0, 1));
    static readonly Fire mixed = new(0.15f, 0.1f, 0.1f, blaze, WildfireThreeBurstContinue, WildfireThreeBurstEnd,
        WildfireThreeBurstFireStart, WildfireThreeBurstFireContinue, WildfireThreeBurstFireEnd);
    static readonly Fire gold = new(0.1f, 0.1f, 0.1f, blaze, WildfireThreeBonfireContinue, WildfireThreeBonfireEnd,
        WildfireThreeBonfireFireStart, WildfireThreeBonfireFireContinue, WildfireThreeBonfireFireEnd);
    static readonly Fire green = new(0.1f, 0.15f, 0.35f, ColliderShape2D.Box(new(1.2f, 1), new(0, 0.5f)), WildfireThreeSwampContinue,
        WildfireThreeSwampEnd, WildfireThreeSwampFireStart, WildfireThreeSwampFireContinue, WildfireThreeSwampFireEnd);

    [All<WildfireThreeEquipment, Red>, None<WildfireThreeInitState>]
    void Prepare(Job j, in EquipmentData weapon) => j.Put(j.Self, new WildfireThreeInitState
    {
        ChargeEntity = Particles.Create(j, new CreateParticleEvent(wildfireThreeDeflagrationFire)
        {
            Position = new Vector3(weapon.EmissionPosOffset, -0.1f), Scale = new Vector3(weapon.BulletSize.Value), Parent = j.Self,
            IgnoreZ = true, LifeTime = MathUtility.Infinity,
        }),
    });

    void Warn(Job j, ref WildfireThreeInitState flame, in EquipmentData weapon)
    {
        bool isHidden = weapon.Timer > ShownFor;
        if (isHidden == flame.IsHidden)
            return;
        flame.IsHidden = isHidden;
        j.Set(flame.ChargeEntity, new NonUniformScale(isHidden ? 0 : weapon.BulletSize.Value));
    }

    [All<WildfireThreeEquipment>]
    void Spawn(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        float size = j.TryGet(j.Self, out Green g) ? g.A : j.TryGet(j.Self, out Gold o) ? o.A : j.TryGet(j.Self, out Mixed m) ? m.A : 1;
        bool isRed = j.Has<Red>(j.Self), turns = !isRed && !j.Has<BasicEquipment>(j.Self) && !j.Has<Purple>(j.Self);
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            Entity bolt = Launch(j, weapon, shot, place.Position, new WildfireThreeLogic { CreateSize = size });
            j.Set(bolt, new NonUniformScale(size * weapon.BulletSize.Value));
            if (turns)
                j.Set(bolt, new Rotation(shot.CurrentAngle));
            if (isRed)
                j.Set(bolt, weapon.ColliderShape2D with { Radius = 0 });
            Announce(j, bolt, shot);
        }
    }

    [Any<Mixed, Gold, Green>, None<DisableLogic>]
    void Burn(Job j, ref WildfireThreeLogic bolt, ref SpriteSheetParticleData look, ref ColliderShape2D shape, ref NonUniformScale scale,
        ref Rotation rotation, in SpeedData speed, in EquipmentLogicData bullet, in EquipmentData data)
    {
        Fire fire = j.Has<Green>(j.Self) ? green : j.Has<Gold>(j.Self) ? gold : mixed;
        float age = bullet.Timer;
        if (bolt.Stage == FireStage.Thrown && age >= fire.FliesAt)
            (bolt.Stage, look) = (FireStage.Flying, Lasting(fire.Fly));
        if (bolt.Stage <= FireStage.Flying && speed.Value <= 0)
            (bolt.Stage, bolt.StageAge, look) = (FireStage.Stopped, age, Lasting(fire.Stop));
        if (bolt.Stage == FireStage.Stopped && age - bolt.StageAge >= fire.LitAfter)
        {
            (bolt.Stage, bolt.StageAge, look) = (FireStage.Lit, bolt.StageAge + fire.LitAfter, Lasting(fire.Light));
            (shape, rotation) = (fire.Shape, default);
            scale = new NonUniformScale(scale.X / bolt.CreateSize, scale.Y / bolt.CreateSize);
        }
        if (bolt.Stage == FireStage.Lit && age - bolt.StageAge >= fire.BurnsAfter)
            (bolt.Stage, look) = (FireStage.Burning, Lasting(fire.Burn));
        if (bolt.Stage is FireStage.Lit or FireStage.Burning && age > data.BulletDuration.Value * BurntOutAt)
            (bolt.Stage, look, shape) = (FireStage.BurntOut, Lasting(fire.End), default);
    }

    /// <summary>Wider and wider, until they fade: then they only swell.</summary>
    [None<DisableLogic>]
    void Spread(ref WildfireThreeLogic bolt, ref ColliderShape2D shape, ref NonUniformScale scale, in Red red, in EquipmentLogicData bullet,
        in EquipmentData data)
    {
        float active = data.BulletDuration.Value - data.FadeOutTime;
        if (active <= 0)
            return;
        if (bullet.Timer <= active)
        {
            shape.Radius += data.ColliderShape2D.Radius / active * Dt;
            return;
        }
        (bolt.Stage, shape) = (FireStage.BurntOut, default);
        if (data.FadeOutTime > 0)
        {
            float growth = data.BulletSize.Value * red.A / data.FadeOutTime * Dt;
            scale = new NonUniformScale(scale.X + growth, scale.Y + growth);
        }
    }
}
