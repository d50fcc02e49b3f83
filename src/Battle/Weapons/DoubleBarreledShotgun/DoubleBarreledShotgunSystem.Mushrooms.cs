namespace Vornhald.Battle.Weapons;

/// <summary>A spot where a pellet of a purple shotgun has landed. Nothing grows before the last of the attack is down.</summary>
public struct DoubleBarreledShotgunShadowEvent
{
    public Entity Shadow;
    public bool IsLast;
}

/// <summary>The mushroom that will grow on such a spot. It hurts whoever it throws over, and then stands in the way.</summary>
public struct DoubleBarreledShotgunShadow
{
    public Entity Weapon;
    public float Damage;
    public float LeechLife;
    public float LifeTime;
    public float Timer;
    /// <summary>0 waits, 1 stands, 2 goes.</summary>
    public int Stage;
    public Entity Particle;
}

sealed partial class DoubleBarreledShotgunSystem
{
    const float MushroomWait = 1, MushroomEnd = 0.3f, ShadowSize = 1.2f;

    [All<DoubleBarreledShotgunEquipment, Purple>, None<Buf<DoubleBarreledShotgunShadowEvent>>]
    void Prepare(Job j) => j.Add<Buf<DoubleBarreledShotgunShadowEvent>>(j.Self);

    [All<Purple>]
    void DoubleBarreledShotgunPurpleLogicUpdate(
        Job j, in DoubleBarreledShotgunLogic pellet, in EquipmentData data, in EquipmentLogicData bullet, in Translation place)
    {
        if ((bullet.Timer + Dt) / data.BulletDuration.Value < pellet.FinalLifeCoefficient)
            return; // counted ahead, as its end comes with this tick
        j.Add<Destroy>(j.Self);
        (int x, int y) = Map.GetRealXY(place.XY); // it will close whole cells
        Entity shadow = Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.ShotgunSporeStormShadowAppear)
        {
            Position = new Vector3(Map.GetWorldPosition(x, y), 0),
            Scale = new Vector3(ShadowSize * data.BulletSize.Value),
            LifeTime = MathUtility.Infinity,
        });
        j.Append(bullet.EquipmentEntity, new DoubleBarreledShotgunShadowEvent { Shadow = shadow, IsLast = pellet.IsLastBullet });
    }

    void DoubleBarreledShotgunPurpleCheckLogic(Job j, ref Buf<DoubleBarreledShotgunShadowEvent> spores, in Purple purple, in EquipmentData weapon)
    {
        bool allDown = false;
        foreach (ref readonly DoubleBarreledShotgunShadowEvent spore in spores.Span)
            allDown |= spore.IsLast;
        if (!allDown)
            return;
        foreach (ref readonly DoubleBarreledShotgunShadowEvent spore in spores.Span)
        {
            j.Put(spore.Shadow, new DoubleBarreledShotgunShadow
            {
                Weapon = j.Self, Damage = weapon.Atk.Value * purple.B, LeechLife = weapon.LeechLife.Value, LifeTime = purple.C,
            });
        }
        spores.Clear();
    }

    void DoubleBarreledShotgunShadowLogic(Job j, ref DoubleBarreledShotgunShadow mushroom, in Translation place, in NonUniformScale scale)
    {
        mushroom.Timer += Dt;
        switch (mushroom.Stage)
        {
            case 0 when mushroom.Timer >= MushroomWait:
                mushroom.Particle = Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.ShotgunSporeStormMushroomAppear)
                {
                    Parent = j.Self, LifeTime = MathUtility.Infinity,
                });
                Hurt(j, mushroom, place.XY, scale.X);
                Block(j, isThere: true, place.XY, scale.X);
                break;
            case 1 when mushroom.Timer >= mushroom.LifeTime:
                j.Set(mushroom.Particle, Lasting(SpriteSheetParticleValue.ShotgunSporeStormMushroomDisappear));
                Block(j, isThere: false, place.XY, scale.X);
                break;
            case 2 when mushroom.Timer >= MushroomEnd:
                j.Add<Destroy>(j.Self);
                break;
            default:
                return;
        }
        mushroom.Stage++;
        mushroom.Timer = 0;
    }

    void Hurt(Job j, in DoubleBarreledShotgunShadow mushroom, Vector2 place, float reach)
    {
        foreach (ref readonly QuadrantData unit in Units.Near(place, reach))
        {
            if (j.Has<Enemy>(unit.Entity))
                j.Append(unit.Entity, new DamageEvent
                {
                    Attacker = mushroom.Weapon, AttackerBullet = j.Self, Damage = mushroom.Damage, LeechLife = mushroom.LeechLife,
                });
        }
    }

    void Block(Job j, bool isThere, Vector2 place, float size) => Events.Raise(j, new ChangeGrid(isThere, size / ShadowSize, place));
}
