namespace Vornhald.Battle.Weapons;

public struct DoubleBarreledShotgunEquipment : IEquipment;

/// <summary>A pellet.</summary>
public struct DoubleBarreledShotgunLogic : IEquipmentLogic
{
    /// <summary>0 leaves the barrel, 1 flies, 2 ends.</summary>
    public int CurrentEffectState;
    public WeaponEvoType Color;
    /// <summary>Purple pellets land after this share of their life.</summary>
    public float FinalLifeCoefficient;
    /// <summary>The last of its attack.</summary>
    public bool IsLastBullet;
}

/// <summary>The glow in the barrels of a red shotgun.</summary>
public struct DoubleBarreledShotgunInitState
{
    public Entity Particle;
    public bool IsShown;
}

/// <summary>The shotgun. In purple, B is the damage of a mushroom for each of the weapon's, and C how many seconds it stands.</summary>
public sealed class DoubleBarreledShotgunLogicVariable : WeaponLogicVariable<DoubleBarreledShotgunEquipment>;

/// <summary>Fires a fan of pellets. Red glows before each attack; purple plants mushrooms.</summary>
sealed partial class DoubleBarreledShotgunSystem : WeaponSystem<DoubleBarreledShotgunEquipment, DoubleBarreledShotgunLogic>
{
    protected override string[] PassOrder =>
    [
        nameof(DoubleBarreledShotgunSpawnLogic), nameof(Show), nameof(DoubleBarreledShotgunInitLogic),
        nameof(DoubleBarreledShotgunRedChargeUpdateLogic), nameof(Prepare), nameof(DoubleBarreledShotgunPurpleLogicUpdate),
        nameof(DoubleBarreledShotgunPurpleCheckLogic), nameof(DoubleBarreledShotgunShadowLogic),
    ];

    const float EndShare = 0.9f, GlowTime = 0.75f, Behind = 1.5f;

    readonly record struct Look(float FlyAfter, SpriteSheetParticleValue Fly, SpriteSheetParticleValue End);

    static Look LookOf(WeaponEvoType color) => color switch
    {
        WeaponEvoType.Mixed => new(0.1f, SpriteSheetParticleValue.ShotgunBulldozerContinue, SpriteSheetParticleValue.ShotgunBulldozerEnd),
        WeaponEvoType.Gold => new(0.1f, SpriteSheetParticleValue.ShotgunPrinterContinue, SpriteSheetParticleValue.ShotgunPrinterEnd),
        WeaponEvoType.Red => new(0.2f, SpriteSheetParticleValue.ShotgunChargeOverloadContinue, SpriteSheetParticleValue.ShotgunChargeOverloadEnd),
        WeaponEvoType.Blue => new(0.1f, SpriteSheetParticleValue.ShotgunIcebreakerContinue, SpriteSheetParticleValue.ShotgunIcebreakerEnd),
        WeaponEvoType.Green => new(0.1f, SpriteSheetParticleValue.ShotgunFireworksContinue, SpriteSheetParticleValue.ShotgunFireworksEnd),
        WeaponEvoType.Purple => new(0.35f, SpriteSheetParticleValue.ShotgunSporeStormContinue, SpriteSheetParticleValue.ShotgunSporeStormEnd),
        _ => new(0.1f, SpriteSheetParticleValue.ShotgunBasicContinue, SpriteSheetParticleValue.ShotgunBasicEnd),
    };

    [All<DoubleBarreledShotgunEquipment>]
    void DoubleBarreledShotgunSpawnLogic(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        if (shots.Count == 0)
            return;
        WeaponEvoType color = ColorOf(j);
        Rng rng = j.Rng();
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            bool isLast = shot.CurrentCount + 1 >= shot.MaxCount && !weapon.Shooting;
            Entity pellet = Launch(j, weapon, shot, place.Position, new DoubleBarreledShotgunLogic
            {
                Color = color, IsLastBullet = isLast, FinalLifeCoefficient = LandsAt(weapon) * (isLast ? 0.9999f : rng.NextFloat(0.5f, 0.98f)),
            });
            j.Set(pellet, new Rotation(shot.CurrentAngle));
            Announce(j, pellet, shot);
        }
    }

    /// <summary>
    /// The share of its life after which the last pellet lands: somewhat behind whoever is aimed at, and the others before it. A mushroom
    /// takes a second to grow, and they come closer meanwhile.
    /// </summary>
    static float LandsAt(in EquipmentData weapon)
    {
        float range = weapon.BulletSpeed.Value * weapon.BulletDuration.Value;
        return weapon.TargetDistance > 0 && range > 0 ? Math.Min(1, Behind * weapon.TargetDistance / range) : 1;
    }

    [None<DisableLogic>]
    void Show(ref DoubleBarreledShotgunLogic pellet, ref SpriteSheetParticleData look, in EquipmentData data, in EquipmentLogicData bullet)
    {
        if (pellet.CurrentEffectState == 2)
            return;
        Look looks = LookOf(pellet.Color);
        if (bullet.AutoDestroy && bullet.Timer / data.BulletDuration.Value >= EndShare) // who comes back has no end yet
            (pellet.CurrentEffectState, look) = (2, Lasting(looks.End));
        else if (pellet.CurrentEffectState == 0 && bullet.Timer > looks.FlyAfter)
            (pellet.CurrentEffectState, look) = (1, Lasting(looks.Fly));
    }

    [All<DoubleBarreledShotgunEquipment, Red>, None<DoubleBarreledShotgunInitState>]
    void DoubleBarreledShotgunInitLogic(Job j, in EquipmentData weapon) => j.Put(j.Self, new DoubleBarreledShotgunInitState
    {
        Particle = Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.ShotgunChargeOverloadFire)
        {
            Position = new Vector3(weapon.EmissionPosOffset, -0.1f), Scale = default, Parent = j.Self, IgnoreZ = true, LifeTime = MathUtility.Infinity,
        }),
    });

    void DoubleBarreledShotgunRedChargeUpdateLogic(Job j, ref DoubleBarreledShotgunInitState glow, in EquipmentData weapon)
    {
        bool isShown = weapon.Timer <= GlowTime;
        if (isShown == glow.IsShown)
            return;
        glow.IsShown = isShown;
        j.Set(glow.Particle, new NonUniformScale(isShown ? weapon.BulletSize.Value : 0));
        j.Set(glow.Particle, Lasting(SpriteSheetParticleValue.ShotgunChargeOverloadFire));
    }
}
