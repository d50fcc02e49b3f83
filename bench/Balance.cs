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

    public static void Print(string[] args)
    {
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        foreach (string mistake in Database.LoadDatabase("content"))
            Console.Error.WriteLine(mistake);
        if (args is ["weapons", ..])
            WeaponBalance.Print(minutes: Number(args, 1, 6), seeds: Number(args, 2, 2));
        else if (args is ["colors", ..])
            WeaponBalance.PrintColors(seeds: Number(args, 1, 1));
        else if (args is ["parts", ..])
            WeaponBalance.PrintParts(seeds: Number(args, 1, 1), args[Math.Min(2, args.Length)..]);
        else
            Fight(args.Length > 0 ? Enum.Parse<MapMode>(args[0]) : MapMode.Easy, Number(args, 1, 20), args.ElementAtOrDefault(2), args.ElementAtOrDefault(3) ?? "quay",
                HeroOf(args.ElementAtOrDefault(4)));
    }

    /// <summary>By the name of his drawing; the first one if nobody is named.</summary>
    internal static HeroConfig HeroOf(string? drawing) => Database.Get<HeroDatabase>()!.Values is var heroes && drawing == null ? heroes[0]
        : heroes.Find(hero => hero.HeroSkinConfigs[0].SpriteReference.Address.EndsWith("/" + drawing))
            ?? throw new ArgumentException($"There is no hero \"{drawing}\" in content/art/battle/heroes.");

    static int Number(string[] args, int place, int otherwise) => args.Length > place ? int.Parse(args[place]) : otherwise;

    static void Fight(MapMode mode, int seeds, string? player, string scene, HeroConfig hero)
    {
        foreach (var (name, steer) in players.Where(one => player == null || player == one.Name))
        {
            Course[] courses = InParallel([.. Enumerable.Range(1, seeds)], seed => Play(scene, mode, steer, (uint)seed, hero));
            Course middle = courses.OrderBy(static course => course.Seconds).ElementAt(seeds / 2);
            Console.WriteLine($"""

                A player who {name}: {courses.Count(course => course.Won)} of {seeds} battles won
                  minutes lived    {Spread(courses, course => course.Seconds / 60)}
                  level            {Spread(courses, course => course.Level)}
                  weapons          {Spread(courses, course => course.Weapons.Count)}
                  coins found      {Spread(courses, course => course.Coins)}
                  seconds a choice {Spread(courses, course => course.Seconds / Math.Max(1, course.Choices.Count))}
                  first choice at  {Spread(courses, course => course.Choices.FirstOrDefault())}
                  longest wait     {Spread(courses, course => course.LongestWait.Seconds)}
                  which began at   {Spread(courses, course => course.LongestWait.From)}
                  choices at       {string.Join(" ", middle.Choices.Select(static at => $"{at:0}"))} in the middle run
                  weapons found at {string.Join(", ", Enumerable.Range(0, 3).Select(i => $"{Median(courses.Where(course => course.Chests.Count > i).Select(course => course.Chests[i])):0}"))}
                  creatures at the end of each minute, in the middle run
                    {string.Join(" ", middle.Creatures.Select(static count => $"{count,4}"))}
                  damage a second in each minute
                    {string.Join(" ", middle.Damage.Select(static count => $"{count,4:0}"))}
                  hit points then
                    {string.Join(" ", middle.Health.Select(static count => $"{count,4:0}"))}
                """);
            foreach (var weapon in courses.SelectMany(static course => course.Weapons).GroupBy(static weapon => weapon.Name)
                .OrderBy(static weapon => Median(weapon.Select(static one => one.FairShare))))
                Console.WriteLine($"  {weapon.Key,-24} {Median(weapon.Select(static one => one.FairShare)),5:0%} of its fair share of the damage, in {weapon.Count()} battles");
        }
    }

    static float Median(IEnumerable<float> values) => values.Order().ToArray() is { Length: > 0 } sorted ? sorted[sorted.Length / 2] : 0;

    static string Spread(Course[] courses, Func<Course, float> value)
    {
        float[] sorted = [.. courses.Select(value).Order()];
        return $"{sorted[sorted.Length / 2],6:0.0}  ({sorted[0]:0.0} to {sorted[^1]:0.0})";
    }

    /// <summary>Each battle has a thread of its own, as applications must.</summary>
    internal static TResult[] InParallel<T, TResult>(IReadOnlyList<T> battles, Func<T, TResult> play)
    {
        var waiting = new ConcurrentQueue<int>(Enumerable.Range(0, battles.Count));
        var results = new TResult[battles.Count];
        Thread[] threads = [.. Enumerable.Range(0, Math.Min(battles.Count, Environment.ProcessorCount)).Select(_ => new Thread(() =>
        {
            while (waiting.TryDequeue(out int i))
                results[i] = play(battles[i]);
        }))];
        foreach (Thread thread in threads)
            thread.Start();
        foreach (Thread thread in threads)
            thread.Join();
        return results;
    }

    internal static App NewApp() => new(
        new AppOptions("content", Path.Combine(Path.GetTempPath(), "vornhald-balance"), NullLogger.Instance), new PictureDisplay(9, 16));

    static Course Play(string scene, MapMode mode, Func<HeadlessBattle, Vector2> steer, uint seed, HeroConfig hero)
    {
        using App app = NewApp();
        var ledger = new DamageLedger();
        var battle = new HeadlessBattle(app, Database.Get<MapDatabase>()!.Values.First(map => map.Scene == scene), seed) { HeroConfig = hero, Steer = ledger.Watch(steer) };
        battle.Enter(mode);
        var creatures = new List<int>();
        var (health, damage, dealt) = (new List<float>(), new List<float>(), 0f);
        while (battle.Result == null && battle.Director.Time < LongestBattle)
        {
            battle.Play(Sample);
            damage.Add((ledger.Total - dealt) / Sample);
            dealt = ledger.Total;
            creatures.Add(battle.Director.EnemyCount);
            health.Add(battle.World.Get<HPData>(battle.Hero).Hp.CurrentValue);
        }
        var course = new Course(battle.Result == BattleResult.Victory, battle.Director.Time, battle.Gains.Level, battle.Gains.Coin, [.. battle.Choices],
            [.. battle.TakenAt.Values], creatures, health, damage,
            [.. battle.Gains.WeaponDictionary.Select(weapon => (weapon.WeaponConfig.Name.Key, ledger.FairShare(weapon)))]);
        battle.Leave();
        return course;
    }

    sealed record Course(bool Won, float Seconds, int Level, float Coins, List<float> Choices, List<float> Chests, List<int> Creatures,
        List<float> Health, List<float> Damage, List<(string Name, float FairShare)> Weapons)
    {
        /// <summary>From one choice to the next, the way to the first one included.</summary>
        public (float Seconds, float From) LongestWait =>
            Choices.Prepend(0).Zip(Choices, static (from, to) => (to - from, from)).DefaultIfEmpty().Max();
    }
}
