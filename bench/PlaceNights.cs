using Engine;
using Tests.Accounts;
using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>
/// Every place at every tide, for one hero after the other, who can't fall: does the night end, could he always walk, and was
/// there somebody whom he couldn't hurt or who never came to him?
/// </summary>
static class PlaceNights
{
    const float Longest = 1080, Reach = 6, LongBeside = 30, LongAway = 150, Away = 25, LongStuck = 10, Standing = 0.2f, Jump = 10;
    const int MostThreads = 3;

    /// <summary>What became of one creature.</summary>
    struct Life
    {
        public float Hp, Beside, SinceAway;
        public Vector2 Place;
        public string Name;
        public bool IsOdd;
    }

    public static int Print(string[] words)
    {
        HeroConfig[] heroes = [.. Database.Get<HeroDatabase>().Values.Where(static hero => !hero.Ignore)];
        MapMode[] tides = [.. words.Where(static word => Enum.IsDefined(typeof(MapMode), word)).Select(Enum.Parse<MapMode>)];
        string[] places = [.. words.Where(static word => !Enum.IsDefined(typeof(MapMode), word))];
        WrongWordException.ThrowIfUnknown("place", places, Database.Get<MapDatabase>().Values.Select(static map => map.Scene));
        (MapConfig Map, MapMode Mode)[] nights = [.. from map in Database.Get<MapDatabase>().Values
            where !map.IsBeginnerMap && (places.Length == 0 || places.Contains(map.Scene))
            from mode in Enum.GetValues<MapMode>()
            where (tides.Length == 0 || tides.Contains(mode)) && mode != MapMode.Endless && int.PopCount((int)mode) == 1
                && map.GetEnemyGroupConfigAsset(mode) != null
            select (map, mode)];
        return Balance.InParallel([.. nights.Index()], night => Play(night.Item.Map, night.Item.Mode, heroes[night.Index % heroes.Length]), MostThreads).Sum();
    }

    /// <summary>How much was odd about it.</summary>
    static int Play(MapConfig map, MapMode mode, HeroConfig hero)
    {
        using App app = Balance.NewApp();
        AccountAfter.Month.Create(hero);
        var battle = new HeadlessBattle(app, map) { HeroConfig = hero, Steer = ScriptedPlayer.Fight, GetsUp = static _ => true };
        battle.Enter(mode);
        battle.Battle.Frame.SetGroup("SpriteSheetRenderSystemGroup", false);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 1e5f);
        battle.World.Get<Player>(battle.Hero).AtkAddition = 12;
        var lives = new Dictionary<Entity, Life>();
        var odd = new List<string>();
        float seconds = 0, stuck = 0;
        Vector2 last = default;
        for (; seconds < Longest && battle.Result == null; seconds += 0.5f)
        {
            battle.Play(0.5f);
            if (battle.Result != null)
                break;
            Look(battle, lives, odd);
            Vector2 place = battle.World.Get<Translation>(battle.Hero).XY;
            stuck = battle.JoyStickValue != Vector2.Zero && Vector2.Distance(place, last) < Standing ? stuck + 0.5f : 0;
            if (stuck == LongStuck)
                odd.Add($"the hero couldn't walk for {LongStuck} s{Held(battle.World, battle.Hero)}");
            last = place;
        }
        bool isOver = battle.Result == BattleResult.Victory || battle.Result != null && map is ParkourMapConfig; // on a run he may lose his lead
        string report = $"{map.Scene,-14} {mode,-10} {Path.GetFileNameWithoutExtension(Database.FileOf(hero)),-8} "
            + $"{battle.Result?.ToString() ?? "goes on"} after {seconds / 60:0.0} minutes"
            + string.Concat(odd.CountBy(static what => what).Select(static what => $"\n    {what.Value} x {what.Key}"));
        Console.WriteLine(report);
        battle.Leave();
        return odd.Count + (isOver ? 0 : 1);
    }

    static void Look(HeadlessBattle battle, Dictionary<Entity, Life> lives, List<string> odd)
    {
        World world = battle.World;
        Vector2 hero = battle.World.Get<Translation>(battle.Hero).XY;
        foreach (Entity creature in battle.Director.Night.Creatures.Fighting.ToList())
        {
            float hp = world.Get<HPData>(creature).Hp.CurrentValue;
            if (!lives.TryGetValue(creature, out Life life))
                life = new Life
                {
                    Hp = hp, Name = Path.GetFileNameWithoutExtension(
                    Database.FileOf(Database.Get<EnemyDatabase>().Values[world.Get<Enemy>(creature).Index])) ?? ""
                };
            float distance = Vector2.Distance(world.Get<Translation>(creature).XY, hero);
            // What it does before it comes after him isn't held against it afterwards.
            bool hasOtherPlans = world.Has<FollowPath>(creature) || world.TryGet(creature, out ProximityEffect ambush) && ambush.Stage == AmbushStage.Waiting;
            life.Beside = hp < life.Hp || hasOtherPlans ? 0 : life.Beside + (distance < Reach ? 0.5f : 0);
            Vector2 place = world.Get<Translation>(creature).XY;
            // Whom the hero has left behind begins anew at the edge of the field, and may be left behind again.
            bool beginsAnew = Vector2.Distance(place, life.Place) > Jump;
            life.SinceAway = distance < Away || beginsAnew || hasOtherPlans ? 0 : life.SinceAway + 0.5f;
            life.Place = place;
            life.Hp = hp;
            string? fault = life.IsOdd ? null : life.Beside >= LongBeside ? $"stood beside him for {LongBeside} s and lost nothing"
                : life.SinceAway >= LongAway ? $"didn't come near him for {LongAway} s" : null;
            if (fault != null)
            {
                life.IsOdd = true;
                odd.Add($"{life.Name} {fault}{Held(world, creature)}");
            }
            lives[creature] = life;
        }
    }

    static string Held(World world, Entity creature) => string.Concat(
        new[] { typeof(LockHp), typeof(StopMove), typeof(Freeze), typeof(Imprison), typeof(Fall), typeof(Dashing), typeof(Escaping),
            typeof(Boss), typeof(SelfDestruct) }
            .Where(type => world.Has(creature, ComponentTypes.Of(type))).Select(static type => $", {type.Name}"));
}
