namespace Vornhald.Battle.PetsProps;

/// <summary>A circle that creatures can't enter until they have worn it down.</summary>
public struct MagicBarrier
{
    public float Hp;
    public float Radius;
}

public sealed class MagicBarrierPropConfig : PropBaseConfig
{
    const float PushesFor = 0.5f;

    public float BarrierRadius;
    public float BarrierHp;

    public override void Invoke(BattleContext battle, Vector2 place) => Close(battle, place, BarrierHp);

    /// <summary>Pushes everybody out, and then closes until it is worn down, however long that takes.</summary>
    public void Close(BattleContext battle, Vector2 place, float hp) => battle.Start(async left =>
    {
        battle.World.Create(new Translation(place), new LocalToWorld(), new SelfDestroy(1), new ShockWave
        {
            Count = new(1), Interval = 999, Radius = BarrierRadius + 1, Distance = 2 * BarrierRadius, Time = 2,
        });
        await CustomTask.Delay(TimeSpan.FromSeconds(PushesFor), left);
        var barrier = battle.Particles.Create(new(SpriteSheetParticleValue.MagicBarrier)
        {
            Position = new(place, 0), Scale = new(2 * BarrierRadius), LifeTime = MathUtility.Infinity,
        });
        battle.World.Put(barrier, new MagicBarrier { Hp = hp, Radius = BarrierRadius });
        battle.World.Add<MapItem>(barrier); // its cells are closed in every copy of the map
        var map = battle.Get<PathFindingGrid>();
        var cells = CellsBelow(map, place, BarrierRadius);
        foreach (var (x, y) in cells)
            map.LockGrid(x, y, Walkable.Enemy);
        await Wait.Until(() => !battle.World.Exists(barrier), left);
        foreach (var (x, y) in cells)
            map.UnlockGrid(x, y, Walkable.Enemy);
    });

    static HashSet<(int X, int Y)> CellsBelow(PathFindingGrid map, Vector2 place, float radius)
    {
        var cells = new HashSet<(int X, int Y)>();
        for (float x = -radius; x <= radius; x += map.CellSize / 2)
        {
            for (float y = -radius; y <= radius; y += map.CellSize / 2)
            {
                if (x * x + y * y <= radius * radius)
                    cells.Add(map.GetXY(place + new Vector2(x, y)));
            }
        }
        return cells;
    }
}

sealed class MagicBarrierSystem : CombatSystem
{
    const float Rim = 1;

    [None<Destroy>]
    void Stand(Job j, ref MagicBarrier barrier, in LocalToWorld place)
    {
        foreach (ref readonly var unit in Units.Near(place.Position, barrier.Radius + Rim))
        {
            if (unit.Entity == Hero)
                continue;
            if (j.Has<IgnoreObstacles>(unit.Entity) || j.Has<Dashing>(unit.Entity)) // closed ground doesn't stop them
                KeepOut(j, unit.Entity, place.Position, barrier.Radius);
            if (Vector2.Distance(unit.Pos, place.Position) > barrier.Radius - Rim && j.TryGet(unit.Entity, out AttackData attack))
                barrier.Hp -= attack.Touch * Dt;
        }
        if (barrier.Hp < 0)
            j.Add<Destroy>(j.Self);
    }

    /// <summary>Puts whoever has just come over the edge back onto it. Whoever was inside before goes on.</summary>
    static void KeepOut(Job j, Entity unit, Vector2 middle, float radius)
    {
        if (!j.TryGet(unit, out Translation place) || Vector2.Distance(place.XY, middle) is var distance && (distance >= radius || distance < radius - Rim))
            return;
        place.XY = middle + (place.XY - middle).Direction() * radius;
        j.Set(unit, place);
    }
}
