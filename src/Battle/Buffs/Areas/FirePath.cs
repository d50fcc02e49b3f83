namespace Vornhald.Battle.Buffs;

/// <summary>The ground burns where it passes.</summary>
[Replace]
public struct FirePath : IBuffData
{
    [Sum] public float Damage;
    /// <summary>Seconds from one damage to the next.</summary>
    public float Interval;
    /// <summary>Seconds for which the ground burns.</summary>
    public float Duration;
    /// <summary>Times the weapon's attack.</summary>
    public bool IsUseWeaponAtk;
    /// <summary>The chance for each cell of the ground.</summary>
    public float Probability;
    /// <summary>The area turns with its picture.</summary>
    public bool ColliderSyncRotation;

    public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

/// <summary>A cell of the ground that burns, or has been spared for as long.</summary>
public struct FirePathTag
{
    public (int X, int Y) PosIndex;
    public Vector2 Place;
    public FirePath FirePath;
    public Entity Attacker;
    public Entity BulletAttacker;
    public bool IsCreate;
    public float DamageTimer;
}

sealed class FirePathBuffSystem : BuffSystem<FirePath>
{
    const float Reach = 0.5f, OnGround = 0.2f;
    /// <summary>How far a flame strays, in cells: they don't stand in ranks.</summary>
    const float Strays = 0.4f;

    readonly HashSet<(int X, int Y)> cells = [];

    [All<Destroy>, SingleThread]
    void Forget(in FirePathTag cell) => cells.Remove(cell.PosIndex);

    [None<Destroy>, SingleThread]
    void Light(Job j, in FirePath path, in EquipmentData data, in EquipmentLogicData bullet, in ColliderShape2D shape,
        in NonUniformScale scale, in Rotation rotation, in LocalToWorld place)
    {
        float angle = path.ColliderSyncRotation ? rotation.Angle : 0;
        Vector2 center = place.Position + (shape.Center * scale.XY).Rotate(angle);
        bool isCircle = shape.ShapeType == ShapeType.Circle;
        Vector2 size = isCircle ? new Vector2(2 * Math.Abs(shape.Radius * scale.X)) : Vector2.Abs(shape.Size * scale.XY);
        (int x, int y) = Map.GetRealXY(center);
        int reach = (int)MathF.Ceiling(size.Length() / 2 / Map.CellSize);
        Rng random = j.Rng();
        for (int i = x - reach; i <= x + reach; i++)
        {
            for (int k = y - reach; k <= y + reach; k++)
            {
                Vector2 cell = Map.GetWorldPosition(i, k) + new Vector2(Map.CellSize / 2);
                bool isCovered = (i, k) == (x, y)
                    || (isCircle ? Vector2.Distance(cell, center) <= size.X / 2 : EcsMath.IsInRect(cell, center, size, angle));
                if (isCovered && Map.EnemyMayStand(cell) && cells.Add((i, k)))
                {
                    float damage = path.Damage * (path.IsUseWeaponAtk ? data.Atk.Value : 1);
                    Create(j, ref random, (i, k), cell, path with { Damage = damage }, bullet);
                }
            }
        }
    }

    void Create(Job j, ref Rng random, (int, int) index, Vector2 place, FirePath path, EquipmentLogicData bullet)
    {
        bool burns = random.Chance(path.Probability);
        Vector2 aside = new Vector2(random.NextFloat(-Strays, Strays), random.NextFloat(-Strays, Strays)) * Map.CellSize;
        Entity cell = burns
            ? Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.FirePath)
            {
                Position = new Vector3(place + aside, OnGround), IgnoreZ = true, LifeTime = path.Duration,
            })
            : j.Spawn();
        if (!burns)
            j.Put(cell, new SelfDestroy(path.Duration));
        j.Put(cell, new FirePathTag
        {
            PosIndex = index, Place = place, FirePath = path, Attacker = bullet.EquipmentEntity, BulletAttacker = j.Self, IsCreate = burns,
        });
    }

    [None<Destroy>]
    void Burn(Job j, ref FirePathTag cell)
    {
        if (!cell.IsCreate || !IsDue(ref cell.DamageTimer, cell.FirePath.Interval))
            return;
        foreach (ref readonly QuadrantData unit in Units.Near(cell.Place, Reach))
        {
            if (j.Has<Enemy>(unit.Entity))
            {
                j.Append(unit.Entity, new DamageEvent
                {
                    Attacker = cell.Attacker, AttackerBullet = cell.BulletAttacker, Damage = cell.FirePath.Damage,
                });
            }
        }
    }
}
