using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

/// <summary>Draws rings on the ground, and after a while light comes down on them.</summary>
sealed partial class HolyLightSystem : WeaponSystem<HolyLightEquipment, HolyLightLogic>
{
    protected override string[] PassOrder =>
    [
        nameof(SpawnRed), nameof(ShineRed), nameof(ShineRing), nameof(Wander), nameof(Thunder), nameof(Spawn), nameof(Shine),
    ];

    const float PurpleCharge = 0.3f;

    /// <summary>How a light goes on. Times are seconds of its age, and the last those before its end.</summary>
    readonly record struct Show(SpriteSheetParticleValue Ring, SpriteSheetParticleValue RingEnd, SpriteSheetParticleValue Start,
        SpriteSheetParticleValue Steady, SpriteSheetParticleValue End, float SteadyAt, float EndsFor = 0.1f);

    static Show ShowOf(WeaponEvoType color) => color switch
    {
        WeaponEvoType.Mixed => new(HolyLightCannonRingContinued, HolyLightCannonRingEnd,
            HolyLightCannonStart, HolyLightCannonContinued, HolyLightCannonEnd, 0.7f),
        WeaponEvoType.Gold => new(HolyLightAtonementVoucherRingContinued, HolyLightAtonementVoucherRingEnd,
            HolyLightAtonementVoucherStart, HolyLightAtonementVoucherContinued, HolyLightAtonementVoucherEnd, 0.8f),
        WeaponEvoType.Blue => new(HolyLightExorcismRingContinued, HolyLightExorcismRingEnd,
            HolyLightExorcismStart, HolyLightExorcismContinued, HolyLightExorcismEnd, 0.55f),
        WeaponEvoType.Purple => new(HolyLightAbstruseRingContinued, HolyLightAbstruseRingEnd,
            HolyLightAbstruseStart, HolyLightAbstruseContinued, HolyLightAbstruseEnd, 0.54f),
        _ => new(HolyLightBasicRingContinued, HolyLightBasicRingEnd,
            HolyLightBasicStart, HolyLightBasicContinued, HolyLightBasicEnd, 0.36f, 0.2f),
    };

    [None<Red>]
    void Spawn(Job j, in HolyLightEquipment equipment, in EquipmentData weapon, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            Entity light = Launch(j, weapon, shot, place.Position, new HolyLightLogic { ChargeTime = equipment.ChargeTime });
            j.Set(light, new SpeedData());
            j.Set(light, new ColliderShape2D());
            Announce(j, light, shot);
        }
    }

    [None<Red, Green, DisableLogic>]
    void Shine(Job j, ref HolyLightLogic light, ref SpriteSheetParticleData ring, ref ColliderShape2D shape, in EquipmentLogicData bullet,
        in EquipmentData data)
    {
        bool isPurple = j.Has<Purple>(j.Self);
        Show show = ShowOf(ColorOf(j));
        if (light.Stage == LightStage.Charging && bullet.Timer >= (isPurple ? PurpleCharge : light.ChargeTime))
        {
            light.Stage = LightStage.Lit;
            ring = Lasting(show.Ring);
            light.Beam = Particles.Create(j, new CreateParticleEvent(show.Start)
            {
                Position = new Vector3(0, 0, -0.001f), Scale = Vector3.One, Parent = j.Self, IgnoreZ = true, LifeTime = MathUtility.Infinity,
            });
            if (!isPurple)
                shape = data.ColliderShape2D;
        }
        if (light.Stage == LightStage.Lit && bullet.Timer >= show.SteadyAt)
        {
            light.Stage = LightStage.Steady;
            j.Set(light.Beam, Lasting(show.Steady));
            shape = data.ColliderShape2D;
        }
        if (light.Stage is LightStage.Lit or LightStage.Steady && EndsWithin(show.EndsFor, data, bullet))
        {
            light.Stage = LightStage.Ending;
            ring = Lasting(show.RingEnd);
            j.Set(light.Beam, Lasting(show.End));
        }
    }

    static bool EndsWithin(float seconds, in EquipmentData data, in EquipmentLogicData bullet) =>
        !MathUtility.IsInfinity(data.BulletDuration.Value) && data.BulletDuration.Value - bullet.Timer < seconds;
}
