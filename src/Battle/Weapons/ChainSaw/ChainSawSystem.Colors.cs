using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

// Red saws wear out and blow up, blue ones are thrown when the hero turns round, green ones swing on an arm.
sealed partial class ChainSawSystem
{
    const float BlowsUpAt = 0.9f, BlastRadius = 2.5f;
    const float Caught = 1.5f; // squared distance
    const float ShortArm = 2.6f, FastEnough = 60, ArmGrowth = 0.2f, Grip = 0.4f;
    static readonly (float Share, SpriteSheetParticleValue Look)[] wear =
        [(0.25f, ChainSawDangerMinorDamage), (0.45f, ChainSawDangerModerateDamage), (0.7f, ChainSawDangerSeverelyDamage)];

    /// <summary>Lets the saw get older, but only while it cuts.</summary>
    [None<DisableLogic>]
    void Wear(Job j, ref ChainSawLogic saw, ref EquipmentLogicData bullet, ref SpriteSheetParticleData look, in Red red, in EquipmentData data,
        in Buf<CollisionEvent> contacts, in LocalToWorld place)
    {
        if (saw.State == SawStage.Opening)
            return;
        bullet.CustomTimerEnable = contacts.Count == 0;
        float age = bullet.Timer / data.BulletDuration.Value;
        for (; saw.Wear < wear.Length && age >= wear[saw.Wear].Share; saw.Wear++)
            look = Lasting(wear[saw.Wear].Look);
        if (age < BlowsUpAt)
            return;
        j.Add<Destroy>(j.Self);
        ExplodeLogic.Create(j, new Explode
        {
            ParticleParam = new ParticleParam((int)ChainSawDangerExplode), ColliderShape2D = ColliderShape2D.Circle(BlastRadius), Scale = red.B,
            ExplodeCount = 1, Damage = red.A, IsUseBulletDamage = true, IsUseBulletSize = true, RepulseForce = red.C, isUseRepulse = true,
            RepulseType = RepulseType.PlayerPos,
        }, data, bullet.EquipmentEntity, place.Position);
    }

    [None<DisableLogic>]
    void Throw(Job j, ref ChainSawLogic saw, ref EquipmentData data, ref EquipmentLogicData bullet, ref SpriteSheetParticleData look,
        ref Translation position, ref SpeedData speed, ref DirectionData direction, in Blue blue, in LocalToWorld place)
    {
        if (saw.State > SawStage.Open || saw.LastFlipX == looksLeft)
            return;
        Start(ref saw, ref data);
        data.Atk.BasicValue += blue.B;
        (saw.State, saw.ThrowDir, saw.ThrowInitPos, saw.ThrowStopTimer) = (SawStage.Flying, Ahead(0), place.Position, 0);
        look = Lasting(ChainSawRotaryHandHighSpeed);
        position.XY = place.Position;
        j.Remove<Parent>(j.Self);
        (direction.Value, speed.BasicValue, bullet.AutoDestroy) = (saw.ThrowDir, data.BulletSpeed.Value, false);
    }

    /// <summary>Flies out, stays there for a while, and comes back into the hero's hand.</summary>
    [None<DisableLogic>]
    void Fly(Job j, ref ChainSawLogic saw, ref EquipmentData data, ref EquipmentLogicData bullet, ref SpriteSheetParticleData look,
        ref Translation position, ref SpeedData speed, ref DirectionData direction, ref Rotation rotation, in Blue blue)
    {
        if (saw.State is not (SawStage.Flying or SawStage.Hovering or SawStage.Returning))
            return;
        rotation.Angle -= saw.ThrowDir.X * blue.C * Constant.Degree * Dt;
        float pace = data.BulletSpeed.Value;
        if (saw.State == SawStage.Flying && Vector2.Distance(saw.ThrowInitPos, position.XY) >= pace)
            (saw.State, speed.BasicValue) = (SawStage.Hovering, 0);
        if (saw.State == SawStage.Hovering && (saw.ThrowStopTimer += Dt) >= blue.A)
            saw.State = SawStage.Returning;
        if (saw.State != SawStage.Returning)
            return;
        Vector2 way = HeroPlace + data.EmissionPosOffset - position.XY;
        direction.Value = way.Direction();
        speed.BasicValue = pace + (j.TryGet(Hero, out SpeedData hero) ? hero.Value : 0);
        if (way.LengthSquared() > Caught)
            return;
        data.Atk.BasicValue -= blue.B;
        (saw.State, saw.LastFlipX, speed.BasicValue, bullet.AutoDestroy) = (SawStage.Open, looksLeft, 0, true);
        look = Lasting(LookOf(WeaponEvoType.Blue).On);
        position.XY = data.EmissionPosOffset;
        j.Put(j.Self, new Parent(bullet.EquipmentEntity));
    }

    /// <summary>Swings the saw, which hangs away from where the player steers. Who swings it over the top never has to steer it again.</summary>
    [None<DisableLogic>]
    void Swing(ref ChainSawLogic saw, ref EquipmentData data, ref SpriteSheetParticleData look, ref Translation position, ref Rotation rotation,
        ref DirectionData direction, in Green green)
    {
        Vector2 arm = direction.Value.Direction();
        if (saw.State != SawStage.Spinning)
        {
            float cross = arm.X * Stick.Y - arm.Y * Stick.X;
            saw.Force -= green.A * cross * Dt;
            bool isOver = Math.Abs(saw.Force) > FastEnough && cross * saw.LastCrossValue < 0 && Vector2.Dot(arm, Stick) > 0;
            saw.LastCrossValue = cross;
            if (isOver && saw.State == SawStage.Open)
            {
                (saw.State, look) = (SawStage.Spinning, Lasting(ChainSawRotaryWheelHandHighSpeedOnHead));
                data.Atk.BasicValue += green.B;
            }
        }
        else if (saw.Reach < ShortArm + green.C)
        {
            saw.Reach = Math.Min(ShortArm + green.C, saw.Reach + green.C / ArmGrowth * Dt);
        }
        direction.Value = arm.Rotate(saw.Force * Constant.Degree * Dt);
        rotation = new Rotation(direction.Value.Angle());
        position.XY = data.EmissionPosOffset + direction.Value * saw.Reach;
    }

    [All<ChainSawLogic>, None<DisableLogic>]
    void ShowArm(Job j, ref Buf<ChainLink> links, in EquipmentData data, in DirectionData direction, in LocalToWorld place)
    {
        Vector2 hand = HeroPlace + data.EmissionPosOffset;
        Chain(j, ref links, new ParticleParam((int)ChainSawRotaryWheelHandLowSpeedBar), hand,
            place.Position - hand + direction.Value * (data.BulletSize.Value * Grip));
    }
}
