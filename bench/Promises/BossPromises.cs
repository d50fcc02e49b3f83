using Engine;
using Tests.Accounts;
using Tests.Battle.Director;
using Tests.Battle.Enemies;
using Vornhald.PlayerData;

namespace Bench.Promises;

/// <summary>Red on the ground promises a blow, and bare ground that there is none.</summary>
static class BossPromises
{
    public static IEnumerable<Promise> Bosses() =>
        from map in Database.Get<MapDatabase>().Values
        where map is not ParkourMapConfig && !map.IsBeginnerMap
        from mode in (MapMode[])[MapMode.Easy, MapMode.Endless]
        where map.GetEnemyGroupConfigAsset(mode) != null
        from boss in map.GetEnemyGroupConfigAsset(mode)!.EnemyParams.Select(static param => param.GetEnemyDataConfig())
            .DistinctBy(static found => found.Item2)
        where boss is ({ }, { } variant) && variant.TemplateTags.Exists(static tag => tag.GetType().Name.Contains("Boss"))
        select new Promise($"{Path.GetFileNameWithoutExtension(Database.FileOf(boss.Item1!))}.{map.Scene}",
            "Nothing hurts whoever stands where no red lies.",
            new Duel(map, mode, boss.Item2!.Guid), new Duel(map, mode, Guid.Empty));
}

/// <summary>The hero stands still before a boss.</summary>
sealed record Duel(MapConfig Map, MapMode Mode, Guid Boss) : Trial
{
    const float Late = 0.1f, LeastSeconds = 75;
    static readonly Vector2 place = new(9, 4);

    public override Sight Play(float seconds)
    {
        using App app = Balance.NewApp();
        AccountAfter.New.Create(null);
        var sight = new Sight();
        var battle = new HeadlessBattle(app, Map, seed: 7) { GetsUp = static _ => true };
        battle.Enter(Mode);
        battle.Battle.Frame.SetGroup("SpriteSheetRenderSystemGroup", false);
        while (!battle.Director.Start)
            battle.Play(0.5f);
        World world = battle.World;
        world.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 5000);
        battle.Gains.WeaponDictionary.ForEach(weapon => world.Add<Disabled>(weapon.WeaponEntity));
        battle.Director.CancellationTokenSource.Cancel(); // nobody comes by himself
        battle.Play(0.1f);
        battle.Director.Night.Creatures.Fighting.ToList().ForEach(world.Destroy);
        if (battle.Director.Night.Creatures.Templates.TryGetValue(Boss, out var template))
        {
            Entity boss = world.Spawn(template.Value);
            world.Put(boss, new Translation(world.Get<Translation>(battle.Hero).XY + place));
            world.Add<UpdateDir>(boss);
        }
        float redUntil = 0;
        battle.Steer = battle =>
        {
            Vector2 hero = world.Get<Translation>(battle.Hero).XY;
            if (RedGround.In(world).Exists(red => red.Holds(hero)))
                redUntil = battle.Director.Time + Late;
            foreach (ref readonly DamageEvent hit in world.Get<Buf<DamageEvent>>(battle.Hero).Span)
            {
                if (!hit.IsEnemySkillDamage || hit.MulByDeltaTime || world.Has<AreaContinuousDamage>(hit.Attacker)) // what burns is seen
                    continue;
                sight["blows"]++;
                if (battle.Director.Time > redUntil)
                    sight.Oddities.Add("a blow on bare ground");
            }
            return Vector2.Zero;
        };
        battle.Play(Math.Max(seconds, LeastSeconds));
        sight["creatures at the end"] = battle.Director.EnemyCount;
        battle.Leave();
        return sight;
    }
}
