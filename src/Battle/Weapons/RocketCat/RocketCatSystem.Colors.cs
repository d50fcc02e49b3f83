using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

// This part is for cats and rockets of some colours.
sealed partial class RocketCatSystem
{
    const float Arrival = 0.5f, RestShake = 2.5f;
    const float RedStart = 0.3f, RedGain = 0.7f, RedClimb = 1, RedReturn = 3, BlastTime = 0.1f, CraterFade = 5;

    /// <summary>A coin for each rocket, or none flies.</summary>
    bool Pay(Job j, ref EquipmentData weapon, int count, Vector2 place)
    {
        if (Services.CenterControlComponent.Coin >= count)
        {
            Events.Raise(j, new OnModifyCoinEvent(-count));
            return true;
        }
        weapon.Shooting = false;
        Particles.Create(j, RocketCatGoldNoCoin, place + weapon.EmissionPosOffset);
        Particles.Create(j, RocketCatTipsAppear, new Vector2(1.3f, 1.5f), j.Self);
        return false;
    }

    /// <summary>Lures whoever stands in the golden light when it fires: he comes after it, paid or not.</summary>
    void Lure(Job j, in Gold gold, in RocketCatBehavior cat, in RocketCatEquipment equipment, in EquipmentData weapon, in Buf<GenerateJob> shots,
        in DirectionData direction, in LocalToWorld place)
    {
        if (!cat.Attacks || shots.Count == 0)
            return;
        (Vector2 center, Vector2 extent) = Lit(equipment, weapon, place.Position, direction.Value);
        foreach (ref readonly QuadrantData unit in Units.Near(center, extent.X))
        {
            if (j.Has<Enemy>(unit.Entity) && !j.Has<Boss>(unit.Entity))
                j.Put(unit.Entity, new FollowTarget { Target = cat.LightTarget, Creator = j.Self, Time = gold.B * weapon.Pause });
        }
    }

    /// <summary>Lies there, still dangerous, until it has cooled down.</summary>
    static void Rest(Job j, float seconds)
    {
        j.Put(j.Self, new Shake(seconds, RestShake));
        j.Put(j.Self, new SelfDestroy(seconds));
        j.Remove<SpeedData>(j.Self);
    }

    /// <summary>Spins round once while it empties its launcher.</summary>
    [All<Green>]
    void Spin(ref RocketCatBehavior cat, in DirectionData direction, in Buf<GenerateJob> shots, in EquipmentData weapon)
    {
        if (cat.Attacks && shots.Count > 0)
            cat.TargetDir = direction.Value.Rotate(-MathF.Tau * weapon.PerMaxSpawnBulletCount.Value / weapon.BulletCount.Value);
    }

    [All<Red>]
    void LookUp(ref RocketCatBehavior cat)
    {
        if (cat.Attacks)
            cat.TargetDir = Vector2.UnitY;
    }

    /// <summary>Lets a rocket fly up and out of sight, and down again on whoever is near the place that it came from.</summary>
    [None<DisableLogic>]
    void RiseAndFall(Job j, ref RocketCatLogic rocket, ref SpeedData speed, ref DirectionData direction, ref NonUniformScale scale,
        in Red red, in EquipmentData data, in EquipmentLogicData bullet, in LocalToWorld place)
    {
        if (bullet.Timer < RedClimb)
            speed.BasicValue += data.BulletSpeed.Value * RedGain * Dt;
        if (rocket.Stage == 0 && bullet.Timer >= red.A)
        {
            rocket.Stage = 1;
            speed.BasicValue = 0;
            scale = default;
        }
        if (rocket.Stage <= 1 && bullet.Timer >= RedReturn)
        {
            rocket.Stage = 2;
            speed.BasicValue = data.BulletSpeed.Value;
            scale = new NonUniformScale(data.BulletSize.Value);
            rocket.TargetPos = WeaponSystemUtility.FindNearestEnemy(Units, rocket.TargetPos, Hero) ?? rocket.TargetPos;
            direction.Value = (rocket.TargetPos - place.Position).Direction();
        }
        if (rocket.Stage != 2 || place.Position.Y >= rocket.TargetPos.Y)
            return;
        rocket.Stage = 3;
        speed.BasicValue = 0;
        j.Set(j.Self, data.ColliderShape2D); // now it can hit
        j.Put(j.Self, new SelfDestroy(BlastTime));
        Entity crater = Particles.Create(j, new CreateParticleEvent(RocketCatLittleCatNuclearCrater)
        {
            Position = new Vector3(place.Position, Constant.WeaponBackLayer), Scale = new Vector3(data.BulletSize.Value), IgnoreZ = true, LifeTime = red.B,
        });
        j.Add<RedRocketCatNuclearCrater>(crater);
    }

    [All<RedRocketCatNuclearCrater>]
    void Fade(ref SpriteColor color, in SpriteSheetParticleData crater) =>
        color.BasicColor.W = Math.Clamp((crater.LifeTime - crater.CurrentTime) / CraterFade, 0, 1);
}

public struct RedRocketCatNuclearCrater;
