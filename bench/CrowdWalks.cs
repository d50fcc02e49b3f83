using Engine;
using Tests.Accounts;
using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>
/// The last two rounds of every place at every tide, before somebody who can't fall and fells hardly anybody: does the boss come through
/// his crowd, and does it tremble where it is in view?
/// </summary>
static class CrowdWalks
{
    const float Fight = 40, LongestWay = 25, Near = 6, Still = 0.2f, MostTrembling = 0.005f;
    const int Second = 60, MostTurns = 8, MostThreads = 3;

    static readonly (string Name, Func<HeadlessBattle, Vector2> Steer)[] players =
        [("stands", ScriptedPlayer.StandStill), ("circles", static battle => EcsMath.ToVector(battle.Director.Time)), ("flees", ScriptedPlayer.Flee)];

    /// <summary>How somebody walked since the second began.</summary>
    sealed class Walk
    {
        public Vector2 Place, Step;
        public int Turns;
    }

    public static int Print(string[] words)
    {
        MapConfig[] maps = [.. Database.Get<MapDatabase>().Values.Where(static map => !map.IsBeginnerMap && map is not ParkourMapConfig)];
        WrongWordException.ThrowIfUnknown("place", words, maps.Select(static map => map.Scene));
        (MapConfig Map, MapMode Mode)[] nights = [.. from map in maps
            where words.Length == 0 || words.Contains(map.Scene)
            from mode in (MapMode[])[MapMode.Easy, MapMode.Normal, MapMode.Nightmare]
            where map.GetEnemyGroupConfigAsset(mode) != null
            select (map, mode)];
        return Balance.InParallel([.. nights.Index()], static night =>
            Play(night.Item.Map, night.Item.Mode, players[(night.Index + night.Index / players.Length) % players.Length]), MostThreads).Sum();
    }

    /// <summary>How much was wrong with it.</summary>
    static int Play(MapConfig map, MapMode mode, (string Name, Func<HeadlessBattle, Vector2> Steer) player)
    {
        using App app = Balance.NewApp();
        AccountAfter.New.Create();
        var battle = new HeadlessBattle(app, map) { Steer = static _ => Vector2.UnitX, GetsUp = static _ => true };
        battle.Enter(mode);
        battle.Play(5);
        battle.Director.SaveMoment();
        BattleSnapshot night = battle.Director.Snapshot!;
        battle.Leave();
        (night.m_EnemyGroupIndex, night.m_RoundTime) = (map.GetEnemyGroupConfigAsset(mode)!.EnemyGroupConfigs.Count - 2, 0);
        battle.Resume(night);
        battle.Play(1); // he takes a step, or nobody comes
        battle.Steer = player.Steer;
        battle.Battle.Frame.SetGroup("SpriteSheetRenderSystemGroup", false);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 1e5f);
        Query bosses = battle.World.Query<Boss, AttackData>();
        var walks = new Dictionary<Entity, Walk>();
        float fight = 0, way = 0;
        int seen = 0, trembled = 0;
        for (int tick = 1; fight < Fight && battle.Result == null; tick++)
        {
            battle.Play(BattleClock.Tick);
            if (battle.Result == null && bosses.First() is { IsNull: false } boss)
            {
                fight += BattleClock.Tick;
                float gap = Vector2.Distance(battle.World.Get<Translation>(boss).XY, battle.Center.PlayerPos) - battle.World.Get<AttackData>(boss).AttackRange;
                way = way == 0 && (gap < Near || battle.World.Has<DespairShadow>(boss)) ? fight : way; // which only climbs after him
            }
            Look(battle, walks, isOver: tick % Second == 0, ref seen, ref trembled);
        }
        bool isLate = way is 0 or > LongestWay, trembles = trembled > MostTrembling * seen;
        Console.WriteLine($"{map.Scene,-14} {mode,-10} {player.Name,-8} {(way == 0 ? "the boss never came" : $"the boss came after {way:0} s"),-27}"
            + $"{(isLate ? "!" : " ")} {100f * trembled / Math.Max(1, seen):0.00} % trembled{(trembles ? "!" : "")}");
        battle.Leave();
        return (isLate ? 1 : 0) + (trembles ? 1 : 0);
    }

    static void Look(HeadlessBattle battle, Dictionary<Entity, Walk> walks, bool isOver, ref int seen, ref int trembled)
    {
        Vector2 half = ((ICameraControlComponent)battle).Field / 2;
        foreach (Entity creature in battle.Director.Night.Creatures.Fighting.ToList())
        {
            Vector2 place = battle.World.Get<Translation>(creature).XY, away = Vector2.Abs(place - battle.Center.Position);
            if (!walks.TryGetValue(creature, out Walk? walk))
                walks[creature] = walk = new Walk { Place = place };
            Vector2 step = place - walk.Place;
            float least = Still * battle.World.Get<SpeedData>(creature).Value * BattleClock.Tick;
            walk.Turns += step.Length() > least && Vector2.Dot(step, walk.Step) < 0 ? 1 : 0;
            (walk.Place, walk.Step) = (place, step);
            if (!isOver)
                continue;
            bool isInView = away.X < half.X && away.Y < half.Y;
            seen += isInView ? 1 : 0;
            trembled += isInView && walk.Turns >= MostTurns ? 1 : 0;
            walk.Turns = 0;
        }
    }
}
