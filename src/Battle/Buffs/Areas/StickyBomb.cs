namespace Vornhald.Battle.Buffs;

/// <summary>The shot sticks to an enemy, explodes, and pulls others in.</summary>
public struct StickyBomb : IBuffData
{
    [Sum] public Explode Explode;
    /// <summary>Seconds for which it sticks.</summary>
    [Keep] public float DelayExplodeTime;
    public ParticleParam DelayParticleParam;
    /// <summary>Whether it takes a part of the enemy's full hit points besides, up to the limit.</summary>
    [Keep] public bool PercentageDamage;
    public float Percent;
    public float DamageLimit;
    [Sum] public DragEnemy DragEnemy;
    public ParticleParam DragEnemyParticleParam;
    public float DragEnemyRadius;
    public float DragLifeTime;

    // These change while it lasts.
    public float Timer;
    public float SpeedBackup;
    [Keep] public int Stage;
    public int DelayState;
    public Entity TargetEntity;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class StickyBombBuffSystem : BuffSystem<StickyBomb>
{
    const float Near = 1, AfterExplosion = 0.2f;
    /// <summary>The pull comes when the picture of the explosion is nearly over.</summary>
    const float PullAt = 0.8f;
    const int Flies = 1, Sticks = 2, Exploded = 3, Pulled = 4;

    [None<Destroy, Rebound, Parent>]
    void Stick(Job j, ref StickyBomb bomb, ref SpeedData speed, ref EquipmentData data, ref EquipmentLogicData bullet,
        in LocalToWorld place, in NonUniformScale scale)
    {
        if (bomb.Stage > Flies)
            return;
        Entity target = j.Has<Penetrate>(j.Self) ? default : EnemyAt(j, place.Position);
        if (target.IsNull && Map.EnemyMayStand(place.Position))
            return;
        (bomb.Stage, bomb.TargetEntity, bomb.SpeedBackup, speed.BasicValue) = (Sticks, target, speed.Value, 0);
        bomb.DelayState = Math.Max(bomb.DelayState, 1);
        data.BulletDuration = bomb.DelayExplodeTime + Math.Max(AfterExplosion, PictureOf(bomb));
        bullet.Timer = 0;
        Particles.Create(j, new CreateParticleEvent(bomb.DelayParticleParam)
        {
            Scale = new Vector3(1 / scale.X), Parent = j.Self, IgnoreZ = true, LifeTime = bomb.DelayExplodeTime,
        });
    }

    Entity EnemyAt(Job j, Vector2 place)
    {
        foreach (ref readonly QuadrantData unit in Units.Near(place, Near))
        {
            if (j.Has<Enemy>(unit.Entity))
                return unit.Entity;
        }
        return default;
    }

    [None<Destroy>]
    void Tick(Job j, ref StickyBomb bomb, ref Translation place, in EquipmentData data, in EquipmentLogicData bullet)
    {
        if (bomb.Stage == Exploded && (bomb.Timer += Dt) >= bomb.DelayExplodeTime + PullAt * PictureOf(bomb))
        {
            bomb.Stage = Pulled;
            Pull(j, bomb, place.XY, data.BulletSize.Value);
        }
        if (bomb.Stage != Sticks)
            return;
        if (j.TryGet(bomb.TargetEntity, out LocalToWorld target))
            place.XY = target.Position;
        if ((bomb.Timer += Dt) < bomb.DelayExplodeTime)
            return;
        bomb.Stage = Exploded;
        if (j.TryGet(bomb.TargetEntity, out HPData unit))
        {
            float damage = data.Atk.Value;
            if (bomb.PercentageDamage)
                damage = Math.Min(damage + bomb.Percent * unit.Hp.MaxValue.Value, bomb.DamageLimit);
            j.Append(bomb.TargetEntity, new DamageEvent { Attacker = bullet.EquipmentEntity, AttackerBullet = j.Self, Damage = damage });
        }
        ExplodeLogic.Create(j, bomb.Explode, data, bullet.EquipmentEntity, place.XY);
    }

    float PictureOf(in StickyBomb bomb) => Particles[bomb.Explode.ParticleParam.Id].LifeTime;

    /// <summary>Draws whoever is near to where it was, as long as the whirl lasts.</summary>
    void Pull(Job j, StickyBomb bomb, Vector2 place, float size)
    {
        if (bomb.DragEnemyRadius <= 0)
            return;
        Entity whirl = Particles.Create(j, new CreateParticleEvent(bomb.DragEnemyParticleParam)
        {
            Position = new Vector3(place, 0), LifeTime = bomb.DragLifeTime,
        });
        float strength = bomb.DragEnemy.IsMulBulletSpeed ? size : 1;
        DragEnemy drag = bomb.DragEnemy with
        {
            DragRatio = bomb.DragEnemy.DragRatio * strength,
            AttractRatio = bomb.DragEnemy.AttractRatio * strength,
            SpeedBackUp = bomb.SpeedBackup,
            PosBackUp = new Vector3(place, 0),
            Creator = whirl,
        };
        foreach (ref readonly QuadrantData unit in Units.Near(place, bomb.DragEnemyRadius))
        {
            if (j.Has<Enemy>(unit.Entity))
                j.Give(unit.Entity, drag);
        }
    }
}
