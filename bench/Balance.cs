using System.Collections.Concurrent;
using System.Diagnostics;
using Engine;
using Microsoft.Extensions.Logging.Abstractions;
using Tests.Battle.Director;
using Vornhald.Game;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>Scripted players of three skills fight a map from many seeds, and a table tells how they fared.</summary>
static class Balance
{
    /// <summary>Names a player who gets up however often he falls, so that no boss ends an endless night.</summary>
    const string Undying = "undying";
    const float LongestBattle = 1080, LongestEndless = 7200, Sample = 60, FirstMinutes = 600;

    static readonly (string Name, Func<HeadlessBattle, Vector2> Steer)[] players =
        [("stands still", ScriptedPlayer.StandStill), ("flees", ScriptedPlayer.Flee),
            ("lets go at minute 9", static battle => battle.Director.Time < 9 * 60 ? ScriptedPlayer.Fight(battle) : Vector2.Zero),
            ("fights", ScriptedPlayer.Fight)];

    public static void Print(string[] words)
    {
        Night night = new(words, ["weapons", "colors", "late", "parts", "pets", "openings", Undying, .. players.Select(static player => player.Name),
            .. WeaponBalance.Names, .. Night.PartNames]);
        int Number(int place, int otherwise) => night.Numbers.Count > place ? night.Numbers[place] : otherwise;
        WeaponConfig[] weapons = [.. night.Others.Where(WeaponBalance.Names.Contains).Select(Night.Weapon)];
        Func<HeadlessBattle, Vector2> steer = players.FirstOrDefault(player => night.Others.Contains(player.Name), players[^1]).Steer;
        if (night.Others.Contains("weapons"))
            new WeaponBalance(night, weapons, seeds: Number(1, 2), steer).Print(minutes: Math.Max(3, Number(0, 7)));
        else if (night.Others.Contains("colors"))
            new WeaponBalance(night, weapons, seeds: Number(0, 1), steer).PrintColors();
        else if (night.Others.Contains("late"))
            new WeaponBalance(night, weapons, seeds: Number(0, 3), steer).PrintNights();
        else if (night.Others.Contains("parts"))
            new WeaponBalance(night, weapons, seeds: Number(0, 1), steer).PrintParts([.. night.Others.Where(Night.PartNames.Contains).Select(Night.Part)]);
        else if (night.Others.Contains("pets"))
            PetBalance.Print(night, minutes: Number(0, 4), seeds: Number(1, 2));
        else if (night.Others.Contains("openings"))
            LifeInView.Print(night, seeds: Number(0, 3));
        else if (night.Others.Except([Undying, .. players.Select(static player => player.Name)]).FirstOrDefault() is { } thing)
            throw new WrongWordException($"To fight with it say {(thing.Contains('.') ? "part" : "weapon")}={thing}; weapons {thing} or parts {thing} "
                + "measures it alone.");
        else
            Fight(night, Number(0, 20));
    }

    static void Fight(Night night, int seeds)
    {
        float longest = night.Mode == MapMode.Endless ? LongestEndless : LongestBattle;
        foreach (var (name, steer) in players.Where(one => night.Others.TrueForAll(static word => word == Undying) || night.Others.Contains(one.Name)))
        {
            float early = IsUndying(night) ? Play(night, steer, (uint)night.Seed, FirstMinutes).Remains : 0;
            Course[] courses = InParallel([.. Enumerable.Range(night.Seed, seeds)], seed => Play(night, steer, (uint)seed, longest));
            Course middle = courses.OrderBy(static course => course.Seconds).ElementAt(seeds / 2);
            Console.WriteLine($"""

                A player who {name}: {Wins(courses.Count(static course => course.Won), seeds)}
                  minutes lived    {Spread(courses, course => course.Seconds / 60)}
                  fell to          {string.Join(", ", courses.Where(static course => course.FellTo != "")
                    .CountBy(static course => course.FellTo).OrderByDescending(static one => one.Value).Select(static one => $"{one.Key} {one.Value}"))}
                  the boss lived   {Spread([.. courses.Where(static course => course.BossSeconds > 0).DefaultIfEmpty(middle)], course => course.BossSeconds)} s
                  loops behind him {Spread(courses, course => course.Loops)}
                  slowest minute   {Spread(courses, course => course.SlowestTick)} ms a tick
                  level            {Spread(courses, course => course.Level)}
                  weapons          {Spread(courses, course => course.Weapons.Count)}
                  the best felled  {Spread(courses, course => 100 * course.Weapons.Select(static weapon => weapon.Falls).DefaultIfEmpty().Max())} % of all
                  coins found      {Spread(courses, course => course.Coins.Found)}
                  brought home     {Spread(courses, course => course.Coins.All)}
                  by a victory     {Spread([.. courses.Where(static course => course.Won).DefaultIfEmpty(middle)], course => course.Coins.All)}
                  seconds a choice {Spread(courses, course => course.Seconds / Math.Max(1, course.Choices.Count))}
                  first choice at  {Spread(courses, course => course.Choices.FirstOrDefault())}
                  longest wait     {Spread(courses, course => course.LongestWait.Seconds)}
                  which began at   {Spread(courses, course => course.LongestWait.From)}
                  choices at       {string.Join(" ", middle.Choices.Select(static at => $"{at:0}"))} in the middle run
                  weapons found at {string.Join(", ", Enumerable.Range(0, 3)
                    .Select(i => $"{Median(courses.Where(course => course.Chests.Count > i).Select(course => course.Chests[i])):0}"))}
                  creatures at the end of each minute, in the middle run
                    {string.Join(" ", middle.Creatures.Select(static count => $"{count,4}"))}
                  damage a second in each minute
                    {string.Join(" ", middle.Damage.Select(static count => $"{count,4:0}"))}
                  hit points then
                    {string.Join(" ", middle.Health.Select(static count => $"{count,4:0}"))}
                """);
            if (middle.Purses.Length > 0)
                Console.WriteLine($"  coins at each store\n    {string.Join(" ", middle.Purses.Select(static coins => $"{coins,4:0}"))}");
            if (IsUndying(night))
                Console.WriteLine($"  memory without creatures {early:0.0} MB after {FirstMinutes / 60:0} minutes, "
                    + $"{Spread(courses, course => course.Remains).Trim()} MB at the end: flat if these are alike");
            foreach (var weapon in courses.SelectMany(static course => course.Weapons).GroupBy(static weapon => weapon.Name)
                .OrderBy(static weapon => Median(weapon.Select(static one => one.FairShare))))
                Console.WriteLine($"  {weapon.Key,-24} {Median(weapon.Select(static one => one.FairShare)),5:0%} of its fair share of the damage, "
                    + $"{Median(weapon.Select(static one => one.Falls)),4:0%} of all who fell, in {weapon.Count()} battles");
        }
    }

    /// <summary>The share of nights that were won, with what it may be in truth in nineteen cases of twenty.</summary>
    static string Wins(int won, int battles)
    {
        const double Spread = 1.96, Square = Spread * Spread;
        double share = (double)won / battles, middle = (share + Square / (2 * battles)) / (1 + Square / battles),
            aside = Spread / (1 + Square / battles) * Math.Sqrt(share * (1 - share) / battles + Square / (4.0 * battles * battles));
        return $"{won} of {battles} battles won, so {Math.Max(0, middle - aside):0%} to {Math.Min(1, middle + aside):0%} of all";
    }

    static float Median(IEnumerable<float> values) => values.Order().ToArray() is { Length: > 0 } sorted ? sorted[sorted.Length / 2] : 0;

    static string Spread(Course[] courses, Func<Course, float> value)
    {
        float[] sorted = [.. courses.Select(value).Order()];
        return $"{sorted[sorted.Length / 2],6:0.0}  ({sorted[0]:0.0} to {sorted[^1]:0.0})";
    }

    /// <summary>Each battle has a thread of its own, as applications must.</summary>
    internal static TResult[] InParallel<T, TResult>(IReadOnlyList<T> battles, Func<T, TResult> play, int mostThreads = int.MaxValue)
    {
        var waiting = new ConcurrentQueue<int>(Enumerable.Range(0, battles.Count));
        var results = new TResult[battles.Count];
        Thread[] threads = [.. Enumerable.Range(0, Math.Min(mostThreads, Math.Min(battles.Count, Environment.ProcessorCount))).Select(_ => new Thread(() =>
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

    static bool IsUndying(Night night) => night.Others.Contains(Undying);

    /// <summary>
    /// What a battle holds once its creatures are gone and the room that they took is given back, in megabytes. It counts all
    /// that is alive, so only one battle at a time tells about itself.
    /// </summary>
    static float Empty(HeadlessBattle battle)
    {
        const float UntilAllIsTidy = 660;
        battle.Steer = ScriptedPlayer.StandStill; // and nobody keeps a ledger
        battle.Director.CancellationTokenSource.Cancel(); // nobody comes any more
        foreach (Entity creature in battle.World.Query<Enemy>().ToList())
            battle.World.Destroy(creature);
        battle.Play(UntilAllIsTidy);
        return GC.GetTotalMemory(forceFullCollection: true) / (float)(1 << 20);
    }

    static Course Play(Night night, Func<HeadlessBattle, Vector2> steer, uint seed, float longest)
    {
        using App app = NewApp();
        var ledger = new DamageLedger();
        float bossSeconds = 0;
        Query? bosses = null;
        HeadlessBattle battle = night.Begin(app, seed, ledger.Watch(battle =>
        {
            foreach (Entity boss in (bosses ??= battle.World.Query<Boss, LifeData>()).ToList())
                bossSeconds = Math.Max(bossSeconds, battle.World.Get<LifeData>(boss).Timer);
            return steer(battle);
        }));
        bool isUndying = IsUndying(night);
        if (isUndying)
            battle.GetsUp = static _ => true;
        var creatures = new List<int>();
        var (health, damage, dealt) = (new List<float>(), new List<float>(), 0f);
        float slowest = 0;
        while ((battle.Result == null || isUndying && battle.Director.IsEndless && OutlastBoss(battle)) && battle.Director.Time < longest)
        {
            TimeSpan start = Clock();
            battle.Play(Sample);
            slowest = Math.Max(slowest, (float)(Clock() - start).TotalMilliseconds / (Sample / BattleClock.Tick));
            damage.Add((ledger.Total - dealt) / Sample);
            dealt = ledger.Total;
            creatures.Add(battle.Director.EnemyCount);
            health.Add(battle.World.Get<HPData>(battle.Hero).Hp.CurrentValue);
        }
        var course = new Course(battle.Result == BattleResult.Victory, battle.Director.Time, battle.Director.EndlessLoopRound, battle.Gains.Level,
            CountCoins(battle), [.. battle.Choices], [.. battle.TakenAt.Values], creatures, health, damage,
            [.. battle.Gains.WeaponDictionary.Select(weapon => (weapon.WeaponConfig.Name.Subject, ledger.FairShare(weapon),
                (float)ledger.Falls(weapon) / Math.Max(1, battle.Gains.WeaponDictionary.Sum(ledger.Falls))))], slowest, WhoFelled(battle))
        {
            Remains = isUndying ? Empty(battle) : 0, Purses = [.. battle.Purses], BossSeconds = bossSeconds,
        };
        battle.Leave();
        return course;

        // Who plays alone knows how long he has really worked, however busy the machine is.
        TimeSpan Clock() => isUndying ? Environment.CpuUsage.TotalTime : Stopwatch.GetElapsedTime(0);
    }

    /// <summary>Counts the coins as the account would get them.</summary>
    static (int All, int Found) CountCoins(HeadlessBattle battle)
    {
        BattleResult result = battle.Result ?? BattleResult.Defeat;
        battle.Director.WriteEnd(result);
        return NightPay.Coins(battle.Director.Snapshot!, result == BattleResult.Victory);
    }

    /// <summary>A creature's file, "the place" for magma, holes and whatever else isn't alive, or the boss who wasn't beaten in time.</summary>
    static string WhoFelled(HeadlessBattle battle)
    {
        World world = battle.World;
        string Name(Entity creature) => !world.TryGet(creature, out Enemy enemy) ? "the place"
            : Path.GetFileNameWithoutExtension(Database.FileOf(Database.Get<EnemyDatabase>().Values[enemy.Index])) ?? "";
        return battle.Result != BattleResult.Defeat ? ""
            : world.TryGet(battle.Hero, out Dead dead) ? Name(dead.Killer)
            : world.Query<Boss>().ToList() is [var boss, ..] ? $"{Name(boss)}'s time" : "";
    }

    /// <summary>A boss who was given too much time goes by himself.</summary>
    static bool OutlastBoss(HeadlessBattle battle)
    {
        foreach (Entity boss in battle.World.Query<Boss>(typeof(Dead)).ToList())
            battle.World.Add<Dead>(boss);
        battle.Director.ResumeBattle();
        return true;
    }

    sealed record Course(bool Won, float Seconds, int Loops, int Level, (int All, int Found) Coins, List<float> Choices, List<float> Chests,
        List<int> Creatures, List<float> Health, List<float> Damage, List<(string Name, float FairShare, float Falls)> Weapons, float SlowestTick,
        string FellTo)
    {
        /// <summary>How long he needed for the boss, or the boss for him. 0 if he didn't get there.</summary>
        public float BossSeconds { get; init; }
        /// <summary>Megabytes that the emptied field still takes.</summary>
        public float Remains { get; init; }
        /// <summary>The hero's coins at each store of an endless night.</summary>
        public float[] Purses { get; init; } = [];

        /// <summary>The longest wait from one choice to the next, the way to the first one included.</summary>
        public (float Seconds, float From) LongestWait =>
            Choices.Prepend(0).Zip(Choices, static (from, to) => (to - from, from)).DefaultIfEmpty().Max();
    }
}
