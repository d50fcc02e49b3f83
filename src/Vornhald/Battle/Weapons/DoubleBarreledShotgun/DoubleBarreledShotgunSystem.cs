namespace Vornhald.Battle.Weapons;

public struct DoubleBarreledShotgunEquipment : IEquipment;

/// <summary>A pellet.</summary>
public struct DoubleBarreledShotgunLogic : IEquipmentLogic
{
    /// <summary>0 leaves the barrel, 1 flies, 2 ends.</summary>
    public int CurrentEffectState;
}

public sealed class DoubleBarreledShotgunLogicVariable : WeaponLogicVariable<DoubleBarreledShotgunEquipment>;

/// <summary>Fires a fan of pellets.</summary>
sealed class DoubleBarreledShotgunSystem : WeaponSystem<DoubleBarreledShotgunEquipment, DoubleBarreledShotgunLogic>
{
    const float EndShare = 0.9f;

    [All<DoubleBarreledShotgunEquipment>]
    void Spawn(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            Entity pellet = SpawnBullet(j, weapon, shot, place.Position, new DoubleBarreledShotgunLogic());
            Launch(j, pellet, shot.CurrentAngle, weapon.BulletSpeed.Value);
        }
    }

    [All<BasicEquipment>]
    void Show(ref DoubleBarreledShotgunLogic pellet, ref SpriteSheetParticleData look, in EquipmentData data, in EquipmentLogicData bullet)
    {
        if (bullet.Timer > 0.1f && pellet.CurrentEffectState < 1)
            Next(ref pellet, ref look, SpriteSheetParticleValue.ShotgunBasicContinue);
        if (bullet.Timer / data.BulletDuration.Value >= EndShare && pellet.CurrentEffectState == 1)
            Next(ref pellet, ref look, SpriteSheetParticleValue.ShotgunBasicEnd);
    }

    void Next(ref DoubleBarreledShotgunLogic pellet, ref SpriteSheetParticleData look, SpriteSheetParticleValue particle)
    {
        look = Particles[(int)particle] with { LifeTime = MathUtility.Infinity };
        pellet.CurrentEffectState++;
    }
}
