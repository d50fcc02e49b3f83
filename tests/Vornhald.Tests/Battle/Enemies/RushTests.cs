using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle.Enemies;

/// <summary>Every creature of the game that shows in red where it will rush.</summary>
public sealed class RushTests : InWholeBattle
{
    const float Far = 10, Near = 3;

    [Fact]
    public void Whoever_rushes_touches_nobody_where_no_red_lies_and_leaves_time_to_walk_out_of_it()
    {
        battle.Steer = static _ => Vector2.Zero;
        battle.Enter(MapMode.Easy);
        battle.Play(10);
        battle.Director.CancellationTokenSource.Cancel();
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 1e4f);
        List<string> faults = [];
        int rushes = 0;
        foreach (EnemyConfig kind in Database.Get<EnemyDatabase>().Values)
        {
            foreach (EnemyDataConfig variant in kind.EnemyDataConfigs)
            {
                foreach (UnitLogicVariable<Dash> rush in variant.Behaviours.OfType<UnitLogicVariable<Dash>>()
                    .Where(static rush => rush.Value.WarningAreaRadius > 0))
                {
                    foreach (float distance in (float[])[Far, Near])
                    {
                        if (Watch(kind, variant, rush.Value, distance) is { } fault)
                            faults.Add($"{kind.Name.Key} {variant.Name} from {distance} m: {fault}");
                        rushes++;
                    }
                }
            }
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
        Assert.True(rushes > 30);
    }

    string? Watch(EnemyConfig kind, EnemyDataConfig variant, Dash rush, float distance)
    {
        World world = battle.World;
        foreach (Entity other in battle.Director.Night.Creatures.Fighting.ToList())
            world.Destroy(other);
        foreach (Entity red in world.Query<SpriteSheetParticleData>().ToList())
            world.Destroy(red);
        Vector2 hero = world.Get<Translation>(battle.Hero).XY, from = hero + new Vector2(0.6f, -0.8f) * distance;
        Entity boss = EnemyFactory.Build(battle.Battle, kind, variant);
        world.Get<Translation>(boss).XY = from;
        world.Get<LocalToWorld>(boss) = LocalToWorld.At(from, 1);
        if (variant.AIVariable is BossMindVariable<Leviathan> mind)
            world.Put(boss, mind.Value with { Timer = 99 });
        world.Put(boss, rush with { ColdDownTimer = 0, ColdDownRange = new(99) });
        float reach = MathF.Sqrt(1 + variant.AttackRange * variant.AttackRange), wayOut = 0, time = 0;
        bool hasRushed = false, isHit = false, wasBare = false;
        for (int ticks = 0; ticks < 600 && !(hasRushed && !world.Has<Dashing>(boss)); ticks++)
        {
            battle.Play(BattleClock.Tick);
            if (world.TryGet(boss, out SpriteColor color) && color.Shade > 0)
                return "one sees the red in the dark, and not who comes";
            List<RedGround> reds = RedGround.In(battle.World);
            if (!world.TryGet(boss, out Dashing dashing) || reds.Count == 0)
                continue;
            wayOut = Math.Max(wayOut, WayOut(hero, reds));
            Vector2 place = world.Get<Translation>(boss).XY, way = world.Get<DirectionData>(boss).Value;
            if (dashing.Stage != DashStage.WindUp && Vector2.Distance(place, hero) < reach)
                isHit = true;
            if (!isHit)
                time += BattleClock.Tick;
            if (dashing.Stage == DashStage.WindUp)
                continue;
            hasRushed = true;
            if (dashing.Stage == DashStage.Recover) // weapons may push him about then
                continue;
            if (dashing.Goal - place is var left && left.Length() > 1)
                way = left.Direction(); // somebody may have pushed him aside, and he goes on from there
            Vector2[] bare = [.. Enumerable.Range(-4, 9).Select(i => place + 0.95f * reach * way.Rotate(i * MathF.PI / 8)) // ahead and at its sides
                .Where(touched => !reds.Exists(red => red.Holds(touched)))];
            if (bare.Length > 0 && wasBare) // whoever bounces off something has his new red a tick later
            {
                return $"{dashing.Stage}, {dashing.Timer:0.00} s left, at {place - hero} on its way {way}: no red at {bare[0] - hero}; "
                    + $"{string.Join(", ", reds)}";
            }
            wasBare = bare.Length > 0;
        }
        float walk = world.Get<SpeedData>(battle.Hero).Value;
        return !hasRushed ? "it never rushes" : isHit && time < wayOut / walk ? $"{time:0.00} s to get out of it, and he needs {wayOut / walk:0.00}" : null;
    }

    static float WayOut(Vector2 from, List<RedGround> reds)
    {
        for (float way = 0; way < 40; way += 0.1f)
        {
            for (int i = 0; i < 32; i++)
            {
                if (!reds.Exists(red => red.Holds(from + way * Vector2.UnitX.Rotate(i * MathF.Tau / 32))))
                    return way;
            }
        }
        return float.PositiveInfinity;
    }
}
