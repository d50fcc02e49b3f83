using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

public struct ChampagneEquipment : IEquipment;

/// <summary>A bottle.</summary>
public struct ChampagneLogic : IEquipmentLogic
{
    public WeaponEvoType Color;
    public bool IsOpen;
}

/// <summary>The line that shows where the next bottles of the weapon will go. The weapon's own direction is always that of the line.</summary>
public struct ChampagneWaveLaunchLine
{
    public Entity Line;
    public LineStage Stage;
}

public enum LineStage
{
    Hidden,
    /// <summary>Turns with the target.</summary>
    Shown,
    /// <summary>Fizzes: it is about to go off.</summary>
    Released,
}

public sealed class ChampagneLogicVariable : WeaponLogicVariable<ChampagneEquipment>;

/// <summary>Throws bottles, and points out before where.</summary>
sealed class ChampagneSystem : WeaponSystem<ChampagneEquipment, ChampagneLogic>
{
    const float LineSize = 2, ReleaseTime = 1.05f, LockTime = 0.11f, Standstill = 1000, OpenTime = 0.1f;

    static (SpriteSheetParticleValue Launch, SpriteSheetParticleValue Fly) LookOf(WeaponEvoType color) => color switch
    {
        WeaponEvoType.Mixed => (ChampagneSummerLaunch, ChampagneSummerContinue),
        WeaponEvoType.Gold => (ChampagneCarnivalLaunch, ChampagneCarnivalContinue),
        WeaponEvoType.Red => (ChampagneMurderLaunch, ChampagneMurderContinue),
        WeaponEvoType.Blue => (ChampagneWavesLaunch, ChampagneWavesContinue),
        WeaponEvoType.Green => (None, ChampagneHappyContinue),
        WeaponEvoType.Purple => (None, ChampagneIntoxicatedContinue),
        _ => (ChampagneBasicLaunch, ChampagneBasicContinue),
    };

    [All<ChampagneEquipment>, None<ChampagneWaveLaunchLine>]
    void Prepare(Job j, in EquipmentData weapon)
    {
        Entity line = Particles.Create(j, new CreateParticleEvent(weapon.SubstituteParticleParam)
        {
            Position = new Vector3(weapon.EmissionPosOffset, 0.1f), Scale = default, Parent = j.Self, IgnoreZ = true, LifeTime = MathUtility.Infinity,
        });
        j.Put(j.Self, new ChampagneWaveLaunchLine { Line = line });
        j.Put(j.Self, new DirectionData { Value = Vector2.UnitY });
    }

    [All<ChampagneEquipment, ChampagneWaveLaunchLine>]
    void Spawn(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        if (shots.Count == 0)
            return;
        WeaponEvoType color = ColorOf(j);
        SpriteSheetParticleValue flash = LookOf(color).Launch;
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            if (shot.CurrentCount == 0 && flash != None)
            {
                Entity launch = Particles.Create(j, new CreateParticleEvent(flash)
                {
                    Position = new Vector3(place.Position + shot.CurrentPos, 0), Scale = new Vector3(weapon.BulletSize.Value),
                });
                j.Set(launch, new Rotation(shot.CurrentAngle));
            }
            Entity bottle = Launch(j, weapon, shot, place.Position, new ChampagneLogic { Color = color });
            j.Set(bottle, new Rotation(shot.CurrentAngle));
            Announce(j, bottle, shot);
        }
    }

    [None<DisableLogic>]
    void Open(ref ChampagneLogic bottle, ref SpriteSheetParticleData look, in EquipmentLogicData bullet)
    {
        if (bottle.IsOpen || bullet.Timer < OpenTime)
            return;
        bottle.IsOpen = true;
        look = Lasting(LookOf(bottle.Color).Fly);
    }

    void Point(Job j, ref ChampagneWaveLaunchLine line, ref DirectionData direction, in EquipmentData weapon, in LocalToWorld place)
    {
        float lead = 1 + 2 * Math.Min((weapon.Pause - 1) / 3, 1);
        LineStage stage = weapon.Timer > lead ? LineStage.Hidden : weapon.Timer > ReleaseTime ? LineStage.Shown : LineStage.Released;
        if (stage != line.Stage)
        {
            line.Stage = stage;
            SpriteSheetParticleData look = Particles[weapon.SubstituteParticleParam.Id] with { LifeTime = MathUtility.Infinity };
            if (stage == LineStage.Shown)
                look.Interval = Standstill;
            j.Set(line.Line, look);
            j.Set(line.Line, new NonUniformScale(stage == LineStage.Hidden ? 0 : LineSize));
        }
        if (stage == LineStage.Hidden || weapon.Timer <= LockTime)
            return;
        direction.Value = weapon.DirType == DirType.NearestEnemy
            ? (WeaponSystemUtility.FindNearestEnemy(Units, place.Position, Hero) - place.Position)?.Direction() ?? Stick : Stick;
        j.Set(line.Line, new Rotation(direction.Value.Angle()));
    }
}
