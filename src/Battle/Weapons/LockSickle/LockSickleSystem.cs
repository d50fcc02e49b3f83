using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

public struct LockSickleEquipment : IEquipment;

public struct LockSickleLogic : IEquipmentLogic
{
    public SickleStage Stage;
    /// <summary>Degrees a second.</summary>
    public float Spin;
    /// <summary>Seconds since it began to spin faster.</summary>
    public float SpinTime;
    public Entity Wind;
}

public enum SickleStage
{
    Flying,
    Braking,
    SpinningUp,
    /// <summary>The sickle has become a wind.</summary>
    Wind,
}

/// <summary>The sickles. In purple, A is how much faster one spins each second, and B how fast its wind turns, both in degrees.</summary>
public sealed class LockSickleLogicVariable : WeaponLogicVariable<LockSickleEquipment>;

/// <summary>Throws sickles on a chain that stop at the end of their way and spin until they are a wind.</summary>
sealed class LockSickleSystem : WeaponSystem<LockSickleEquipment, LockSickleLogic>
{
    const float Change = 0.5f, Spin = 900, FasterSpin = 3600, LooseAfter = 0.2f;
    /// <summary>So long it flies before its age counts.</summary>
    const int LaunchTicks = 2;

    static (SpriteSheetParticleValue Sickle, SpriteSheetParticleValue Wind, float Size) WindOf(WeaponEvoType color) => color switch
    {
        WeaponEvoType.Mixed => (LockSickleScavengerSickleWind, LockSickleScavengerEffect, 1.9f),
        WeaponEvoType.Gold => (LockSickleVortexSickleWind, LockSickleVortexEffect, 1.1f),
        WeaponEvoType.Red => (LockSickleDeathRoundSickleWind, LockSickleDeathRoundEffect, 1.2f),
        WeaponEvoType.Green => (LockSickleUniformMotionSickleWind, LockSickleUniformMotionEffect, 1.3f),
        WeaponEvoType.Blue => (LockSickleIceSickleWind, LockSickleIceEffect, 1.37f),
        WeaponEvoType.Purple => (None, LockSicklePhantomSickleWind, 1.37f),
        _ => (LockSickleBasicSickleWind, LockSickleBasicEffect, 1.37f),
    };

    [All<LockSickleEquipment>]
    void Spawn(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            Entity sickle = Launch(j, weapon, shot, place.Position, new LockSickleLogic { Spin = j.Has<Purple>(j.Self) ? 0 : Spin });
            j.Set(sickle, new Rotation(shot.CurrentAngle));
            j.Add<Buf<ChainLink>>(sickle);
            Announce(j, sickle, shot);
        }
    }

    /// <summary>Comes to rest where its range ends.</summary>
    [None<Purple, DisableLogic>]
    void Brake(ref LockSickleLogic sickle, ref SpeedData speed, in EquipmentLogicData bullet, in EquipmentData data)
    {
        float fullSpeed = data.BulletSpeed.Value;
        float late = LaunchTicks * (Dt - Clock.FrameDelta); // in quick time these ticks would take it farther
        if (sickle.Stage == SickleStage.Flying && !(bullet.Timer < data.BulletRange.Value / fullSpeed - Change / 2 - late))
            sickle.Stage = SickleStage.Braking;
        if (sickle.Stage != SickleStage.Braking)
            return;
        speed.BasicValue -= fullSpeed / Change * Dt;
        if (speed.Value <= 0)
            (speed.BasicValue, sickle.Stage) = (0, SickleStage.SpinningUp);
    }

    [None<Purple, DisableLogic>]
    void Whirl(Job j, ref LockSickleLogic sickle, ref SpriteSheetParticleData look, ref Rotation rotation, in EquipmentLogicData bullet)
    {
        if (sickle.Stage == SickleStage.SpinningUp && SpinsUp(ref sickle, FasterSpin))
        {
            sickle.Stage = SickleStage.Wind;
            look = Lasting(WindOf(ColorOf(j)).Sickle);
            sickle.Wind = Blow(j);
        }
        if (j.Has<Blue>(j.Self) ? bullet.Timer >= LooseAfter : sickle.Stage > SickleStage.Flying)
            rotation.Angle += sickle.Spin * Constant.Degree * Dt;
    }

    /// <summary>Lets a purple sickle spin on: it never stops, and its wind turns by itself.</summary>
    [None<DisableLogic>]
    void WhirlOn(Job j, ref LockSickleLogic sickle, ref Rotation rotation, in Purple purple, in EquipmentLogicData bullet)
    {
        if (bullet.Timer < LooseAfter)
            return;
        rotation.Angle += sickle.Spin * Constant.Degree * Dt;
        if (sickle.Stage == SickleStage.Wind)
        {
            if (j.TryGet(sickle.Wind, out Rotation wind))
                j.Set(sickle.Wind, new Rotation(wind.Angle + purple.B * Constant.Degree * Dt));
        }
        else if (SpinsUp(ref sickle, purple.A))
        {
            (sickle.Stage, sickle.Wind) = (SickleStage.Wind, Blow(j));
        }
    }

    bool SpinsUp(ref LockSickleLogic sickle, float faster)
    {
        sickle.Spin += faster * Dt;
        return (sickle.SpinTime += Dt) > Change;
    }

    Entity Blow(Job j)
    {
        if (j.Has<DropPickup>(j.Self))
            j.Own<DropPickup>().Enable = true;
        (_, SpriteSheetParticleValue wind, float size) = WindOf(ColorOf(j));
        return Particles.Create(j, new CreateParticleEvent(wind)
        {
            Position = new Vector3(0, 0, 0.1f), Scale = new Vector3(size), Parent = j.Self, IgnoreZ = true, LifeTime = MathUtility.Infinity,
        });
    }

    [All<LockSickleLogic>, None<DisableLogic>]
    void Pull(Job j, ref Buf<ChainLink> links, in EquipmentData data, in LocalToWorld place)
    {
        Vector2 hand = HeroPlace + data.EmissionPosOffset;
        Chain(j, ref links, data.SubstituteParticleParam, hand, place.Position - hand);
    }
}
