using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

// Red lights hurt at once. Green ones break loose and wander, and thunder follows them.
sealed partial class HolyLightSystem
{
    const float RedSteady = 0.35f, RingSteady = 0.15f, RingEnds = 0.9f, RingSize = 1.6f, Ending = 0.1f;
    const float BreaksLoose = 0.4f, Wanders = 0.6f, ThunderReach = 17.5f, ThunderDamage = 2, ThunderSize = 2;
    const int MostThunder = 10;
    static readonly ColliderShape2D thunderShape = ColliderShape2D.Circle(0.5f, new Vector2(0.04f, 0.125f));

    void SpawnRed(Job j, in HolyLightEquipment equipment, in Red _, in EquipmentData weapon, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            if (shot.CurrentCount == 0)
            {
                Entity ring = Particles.Create(j, new CreateParticleEvent(HolyLightKillerRingStart)
                {
                    Position = new Vector3(shot.CurrentPos, 0.2f), Scale = new Vector3(RingSize * weapon.BulletSize.Value), Parent = j.Self,
                    IgnoreZ = true, LifeTime = weapon.GenerateInterval.Value * (shot.MaxCount - 1) + weapon.BulletDuration.Value,
                });
                j.Add<HolyLightEffect>(ring);
            }
            Entity light = Launch(j, weapon, shot, place.Position, new HolyLightLogic { ChargeTime = equipment.ChargeTime });
            j.Set(light, new SpeedData());
            Announce(j, light, shot);
        }
    }

    [All<Red>, None<DisableLogic>]
    void ShineRed(ref HolyLightLogic light, ref SpriteSheetParticleData look, in EquipmentLogicData bullet, in EquipmentData data)
    {
        if (light.Stage == LightStage.Charging && bullet.Timer >= RedSteady)
            (light.Stage, look) = (LightStage.Steady, Lasting(HolyLightKillerContinued));
        if (light.Stage != LightStage.Ending && EndsWithin(Ending, data, bullet))
            (light.Stage, look) = (LightStage.Ending, Lasting(HolyLightKillerEnd));
    }

    void ShineRing(ref HolyLightEffect ring, ref SpriteSheetParticleData look)
    {
        (float age, float life) = (look.CurrentTime, look.LifeTime);
        if (ring.Stage == LightStage.Charging && age >= RingSteady)
            (ring.Stage, look) = (LightStage.Steady, Particles[(int)HolyLightKillerRingContinued] with { CurrentTime = age, LifeTime = life });
        if (ring.Stage != LightStage.Ending && age >= life * RingEnds)
            (ring.Stage, look) = (LightStage.Ending, Particles[(int)HolyLightKillerRingEnd] with { CurrentTime = age, LifeTime = life });
    }

    [All<Green>, None<HolyThunderTag, DisableLogic>]
    void Wander(Job j, ref HolyLightLogic light, ref SpriteSheetParticleData look, ref Translation position, ref SpeedData speed,
        ref ColliderShape2D shape, in EquipmentLogicData bullet, in EquipmentData data, in LocalToWorld place)
    {
        if (light.Stage == LightStage.Charging && bullet.Timer >= BreaksLoose)
        {
            (light.Stage, look) = (LightStage.Lit, Lasting(HolyLightPunishmentStart));
            Particles.Create(j, new CreateParticleEvent(HolyLightPunishmentRingEnd)
            {
                Position = new Vector3(place.Position - HeroPlace, 0.2f), Scale = new Vector3(data.BulletSize.Value), Parent = Hero, IgnoreZ = true,
            });
            position.XY = place.Position;
            j.Remove<Parent>(j.Self);
        }
        if (light.Stage == LightStage.Lit && bullet.Timer >= Wanders)
        {
            (light.Stage, look) = (LightStage.Steady, Lasting(HolyLightPunishmentContinued));
            speed.BasicValue = data.BulletSpeed.Value;
            shape = data.ColliderShape2D;
        }
        if (light.Stage == LightStage.Steady && EndsWithin(Ending, data, bullet))
            (light.Stage, look) = (LightStage.Ending, Lasting(HolyLightPunishmentEnd));
    }

    /// <summary>Strikes whoever is near the hero when the light ends by itself.</summary>
    [All<HolyLightLogic, Green>, None<HolyThunderTag, DisableLogic>]
    void Thunder(Job j, in EquipmentData data, in EquipmentLogicData bullet)
    {
        if (!EndsWithin(Dt, data, bullet))
            return;
        EquipmentData thunder = data with { ParticleParam = new ParticleParam((int)HolyLightPunishmentHit), ColliderShape2D = thunderShape };
        thunder.Atk.BasicValue *= ThunderDamage;
        thunder.BulletSize.BasicValue *= ThunderSize;
        thunder.BulletDuration = new FloatNumeric(Particles[thunder.ParticleParam.Id].LifeTime);
        int left = MostThunder;
        foreach (ref readonly QuadrantData unit in Units.Around(HeroPlace, ThunderReach))
        {
            if (unit.Entity == Hero)
                continue;
            Entity strike = SpawnBullet(j, thunder, default, unit.Pos, new HolyLightLogic());
            j.Add<HolyThunderTag>(strike);
            j.Put(strike, new Penetrate { Count = -1, Time = MathUtility.Infinity });
            j.Append(bullet.EquipmentEntity, new NewGenerateEquipmentLogicData { Value = strike });
            if (--left == 0)
                return;
        }
    }
}
