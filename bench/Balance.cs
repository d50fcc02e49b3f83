using System.Collections.Concurrent;
using System.Globalization;
using Engine;
using Microsoft.Extensions.Logging.Abstractions;
using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>Scripted players of three skills fight a map from many seeds, and a table tells how they fared.</summary>
static class Balance
{
    const float LongestBattle = 1080, Sample = 60;

    static readonly (string Name, Func<HeadlessBattle, Vector2> Steer)[] players =
        [("stands still", ScriptedPlayer.StandStill), ("flees", ScriptedPlayer.Flee), ("fights", ScriptedPlayer.Fight)];

    /// <summary>The scene of the map.</summary>
    static string place = "quay";

    public static void Print(string[] args)
    {
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        MapMode mode = args.Length > 0 ? Enum.Parse<MapMode>(args[0]) : MapMode.Easy;
        int seeds = args.Length > 1 ? int.Parse(args[1]) : 20;
        place = args.Length > 3 ? args[3] : place;
        foreach (string mistake in Database.LoadDatabase("content"))
            Console.Error.WriteLine(mistake);
        foreach (var (name, steer) in players.Where(player => args.Length < 3 || player.Name == args[2]))
        {
            Course[] courses = Play(mode, steer, seeds);
            Console.WriteLine($"""

                A player who {name}: {courses.Count(course => course.Won)} of {seeds} battles won
                  minutes lived    {Spread(courses, course => course.Seconds / 60)}
                  level            {Spread(courses, course => course.Level)}
                  weapons          {Spread(courses, course => course.Kills.Count)}
                  seconds a choice {Spread(courses, course => course.Seconds / Math.Max(1, course.Choices))}
                  creatures at the end of each minute, in the middle run
                    {string.Join(" ", courses.OrderBy(course => course.Seconds).ElementAt(seeds / 2).Creatures.Select(count => $"{count,4}"))}
                  damage a second in each minute
                    {string.Join(" ", courses.OrderBy(course => course.Seconds).ElementAt(seeds / 2).Damage.Select(count => $"{count,4:0}"))}
                  hit points then
                    {string.Join(" ", courses.OrderBy(course => course.Seconds).ElementAt(seeds / 2).Health.Select(count => $"{count,4:0}"))}
                """);
            int kills = courses.Sum(course => course.Kills.Sum(weapon => weapon.Kills));
            foreach (var weapon in courses.SelectMany(course => course.Kills).GroupBy(weapon => weapon.Name))
                Console.WriteLine($"  {weapon.Key,-32} {weapon.Sum(one => one.Kills) * 100.0 / Math.Max(1, kills),5:0.0} % of all kills, {weapon.Average(one => one.PerMinute),6:0} in each minute it was carried");
        }
    }

    static string Spread(Course[] courses, Func<Course, float> value)
    {
        float[] sorted = [.. courses.Select(value).Order()];
        return $"{sorted[sorted.Length / 2],6:0.0}  ({sorted[0]:0.0} to {sorted[^1]:0.0})";
    }

    /// <summary>Each battle has a thread of its own, as applications must.</summary>
    static Course[] Play(MapMode mode, Func<HeadlessBattle, Vector2> steer, int seeds)
    {
        var waiting = new ConcurrentQueue<int>(Enumerable.Range(0, seeds));
        var courses = new Course[seeds];
        Thread[] threads = [.. Enumerable.Range(0, Math.Min(seeds, Environment.ProcessorCount)).Select(_ => new Thread(() =>
        {
            while (waiting.TryDequeue(out int seed))
                courses[seed] = Play(mode, steer, (uint)seed + 1);
        }))];
        foreach (Thread thread in threads)
            thread.Start();
        foreach (Thread thread in threads)
            thread.Join();
        return courses;
    }

    static Course Play(MapMode mode, Func<HeadlessBattle, Vector2> steer, uint seed)
    {
        string folder = Path.Combine(Path.GetTempPath(), "vornhald-balance");
        using var app = new App(new AppOptions("content", folder, NullLogger.Instance), new PictureDisplay(9, 16));
        var battle = new HeadlessBattle(app, Database.Get<MapDatabase>()!.Values.First(map => map.Scene == place), seed) { Steer = steer };
        battle.Enter(mode);
        var creatures = new List<int>();
        var (health, damage, dealt) = (new List<float>(), new List<float>(), 0f);
        while (battle.Result == null && battle.Director.Time < LongestBattle)
        {
            battle.Play(Sample);
            float total = battle.Battle.Frame.Find<DamageSystem>()!.TotalDamage;
            damage.Add((total - dealt) / Sample);
            dealt = total;
            creatures.Add(battle.Director.EnemyCount);
            health.Add(battle.World.Get<HPData>(battle.Hero).Hp.CurrentValue);
        }
        float seconds = battle.Director.Time;
        var course = new Course(battle.Result == BattleResult.Victory, seconds, battle.Gains.Level, battle.Choices.Count, creatures, health, damage,
            [.. battle.Gains.WeaponDictionary.Select(weapon => (weapon.WeaponConfig.Name.Key, Kills(battle, weapon),
                Kills(battle, weapon) * 60 / Math.Max(1, seconds - battle.TakenAt.GetValueOrDefault(weapon))))]);
        battle.Leave();
        return course;
    }

    static int Kills(HeadlessBattle battle, WeaponDetail weapon) => battle.World.Get<KillData>(weapon.WeaponEntity).KillCount;

    sealed record Course(bool Won, float Seconds, int Level, int Choices, List<int> Creatures, List<float> Health, List<float> Damage,
        List<(string Name, int Kills, float PerMinute)> Kills);
}
