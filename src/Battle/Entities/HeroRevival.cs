namespace Vornhald.Battle.Entities;

/// <summary>Gets the fallen hero up again: whole, out of reach for a moment, and free of what held him.</summary>
public static class HeroRevival
{
    const float ImmuneSeconds = 3;

    public static void GetUp(BattleContext battle, Entity hero, HeroConfig config)
    {
        World world = battle.World;
        world.Get<MechanicsData>(hero).ReduceReviveCount();
        if (world.Has<Dead>(hero)) // after a new start he stands already
        {
            Stand(world, hero);
            HeroFactory.ShowHpBar(battle, hero, config);
        }
        world.Put(hero, new LockHp { Time = ImmuneSeconds * (1 + world.Get<MechanicsData>(hero).LockHpRatio) });
        world.Get<HPData>(hero).Hp.Reset();
        world.Get<Buf<DamageEvent>>(hero).Clear(); // of those who went on striking him
        world.Get<Buf<ForceEvent>>(hero).Clear();
        EndlessFate.OnRevival(battle, hero);
        if (world.Has<SpriteColor>(hero) && !world.Has<HidingState>(hero))
            world.Get<SpriteColor>(hero) = SpriteColor.White;
        world.Remove<Imprison>(hero);
        LeaveSwamp(world, hero);
        Assemble(world, hero);
        EndClimb(world, hero);
        if (world.Has<LimitData>(hero))
            world.Put(hero, new LimitData { Value = battle.Services.Resources.LimitMaxValue });
        Escape(battle, hero);
        MakeRoom(battle, hero);
        battle.Get<WeaponControl>().EnableGenerateJob = true;
    }

    /// <summary>Leaves a last hit point to whoever has fallen in the moment of his victory.</summary>
    public static void KeepUp(World world, Entity hero)
    {
        if (!world.Has<Dead>(hero))
            return;
        Stand(world, hero);
        world.Get<HPData>(hero).Hp.CurrentValue = 1;
    }

    static void Stand(World world, Entity hero)
    {
        world.Remove<Disabled>(hero);
        world.Remove<Dead>(hero);
        world.Remove<LinkHpBar>(hero);
        world.Remove<LinkTempHpBar>(hero); // it went with the bar
    }

    /// <summary>Ends his sinking, which would go on from where he fell.</summary>
    static void LeaveSwamp(World world, Entity hero)
    {
        if (!world.TryGet(hero, out DeepIntoSwamp sinking))
            return;
        if (world.Exists(sinking.Particle))
            world.Add<Destroy>(sinking.Particle);
        world.Remove<DeepIntoSwamp>(hero);
    }

    /// <summary>Ends his climb, which would go on from where he fell.</summary>
    static void EndClimb(World world, Entity hero)
    {
        if (!world.TryGet(hero, out Climb climb) || !climb.InClimb)
            return;
        world.Put(hero, climb with { InClimb = false, ClimbTimer = 0 });
        world.Remove<IgnoreZ>(hero);
    }

    /// <summary>Makes a hero whole who fell while he lay about in parts. He may fall apart once more.</summary>
    static void Assemble(World world, Entity hero)
    {
        if (!world.TryGet(hero, out SelfAssemblyState state))
            return;
        world.Put(hero, state.Again);
        world.Get<SpeedData>(hero).FixValue.Ratio -= state.AddSpeedRatio;
        world.Remove<SelfAssemblyState>(hero);
        foreach (Entity part in world.Query<AssemblyPart>().ToList())
            world.Destroy(part);
    }

    /// <summary>A shadow that climbs after the hero would have him again at once, so he gets up well above it.</summary>
    static void Escape(BattleContext battle, Entity hero)
    {
        const float Ahead = 10;
        Entity shadow = battle.World.Query<DespairShadow, LocalToWorld>().First();
        if (shadow.IsNull || battle.World.Get<Translation>(hero).Y >= battle.World.Get<LocalToWorld>(shadow).Position.Y)
            return;
        Vector2 goal = battle.World.Get<LocalToWorld>(shadow).Position + new Vector2(0, Ahead);
        battle.World.Put(hero, TransportTag.After(battle.World.Get<SpeedData>(hero)));
        HeroFactory.PutAt(battle, hero, NearestFree(battle.Get<PathFindingGrid>(), goal)); // at once, or a hand that drags him would have him back
    }

    /// <summary>Throws back those who felled him, or he would get up unseen among them, and his boss would be upon him at once.</summary>
    static void MakeRoom(BattleContext battle, Entity hero)
    {
        const float Room = 10;
        World world = battle.World;
        Vector2 place = world.Get<Translation>(hero).XY;
        foreach (ref readonly QuadrantData unit in battle.Get<Quadrants>().Units.Near(place, Room))
        {
            Vector2 away = unit.Pos - place;
            if (unit.Entity != hero && world.Exists(unit.Entity) && world.Has<Buf<ForceEvent>>(unit.Entity))
                world.Get<Buf<ForceEvent>>(unit.Entity).Add(ForceEvent.Over(Room - away.Length(), away == default ? Vector2.UnitY : away.Direction()));
        }
    }

    internal static Vector2 NearestFree(PathFindingGrid map, Vector2 goal)
    {
        const int Farthest = 98;
        if (!map.Valid || map.IsWalkable(goal))
            return goal;
        for (int i = 1; i <= Farthest; i++)
        {
            foreach (Vector2 side in (ReadOnlySpan<Vector2>)[Vector2.UnitY, Vector2.UnitX, -Vector2.UnitX])
            {
                if (map.IsWalkable(goal + side * i * map.CellSize))
                    return goal + side * i * map.CellSize;
            }
        }
        return goal;
    }
}
