using Engine;
using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>Each weapon by itself through the same waves, in the hands of a hero who can't fall.</summary>
/// <param name="night">Where, and who fights.</param>
/// <param name="some">None for all.</param>
/// <param name="seeds">Battles for each figure.</param>
/// <param name="steer">How the hero is played: a weapon held in the hand depends on it.</param>
sealed class WeaponBalance(Night night, WeaponConfig[] some, int seeds, Func<HeadlessBattle, Vector2> steer)
{
    /// <summary>Where hardly anybody falls a weapon shows all its strength. For its parts creatures are as tough as it is strong, or what
    /// kills all who come would gain nothing by them.</summary>
    const float ToughnessForAll = 1000, ToughnessForStrength = 0.2f;
    /// <summary>Afterwards the first weapons have evolved.</summary>
    const int EarlyMinutes = 3;
    /// <summary>Those in which colours are compared, when hundreds are there.</summary>
    const int LateMinutes = 2;
    /// <summary>Minutes: then most people have a weapon that is full.</summary>
    const int ChangesAfter = 5;
    /// <summary>Some gold weapons live on them.</summary>
    const int Coins = 300;

    /// <summary>The names of the weapons, which are those of their files.</summary>
    public static IEnumerable<string> Names =>
        Database.Get<WeaponDatabase>().Values.Select(static weapon => Path.GetFileNameWithoutExtension(Database.FileOf(weapon))!);

    readonly IReadOnlyList<WeaponConfig> weapons = some.Length > 0 ? some : Database.Get<WeaponDatabase>().Values;
    /// <summary>The variance of each figure, relative to itself.</summary>
    readonly List<double> variances = [];

    /// <summary>Nobody keeps his distance with a saw in his hand.</summary>
    Func<HeadlessBattle, Vector2> SteerWith(WeaponConfig weapon) => weapon.WeaponLogicVariable is ChainSawVariable ? Pace : steer;

    /// <summary>Two steps to the right and two to the left, in the middle of the crowd.</summary>
    public static Vector2 Pace(HeadlessBattle battle) => battle.Director.Time % 1.2f < 0.6f ? Vector2.UnitX : -Vector2.UnitX;

    /// <summary>
    /// As it grows, beside three others, as people carry it: alone it would stand in a crowd that nobody ever sees. All weapons are
    /// measured in the same company.
    /// </summary>
    public void Print(int minutes)
    {
        Console.WriteLine("Who falls to it in a second of each minute, beside three other weapons; how that compares with the middle one; and its figure for "
            + "WeaponConfig");
        (float Falls, float Damage)[][][] all =
            [.. Balance.InParallel([.. weapons.SelectMany(weapon => Enumerable.Range(night.Seed, seeds).Select(seed => (weapon, seed)))],
            run => PlayInCompany(run.weapon, minutes, (uint)run.seed)).Chunk(seeds)];
        float[][] falls = [.. all.Select(runs => Enumerable.Range(0, minutes).Select(minute => runs.Average(run => run[minute].Falls)).ToArray())];
        // A late minute sees ten times as many fall as an early one, and counts as much.
        float[] usual = [.. Enumerable.Range(0, minutes).Select(minute => Middle(falls.Select(weapon => weapon[minute])))];
        float[] shares = [.. falls.Select(weapon => weapon.Zip(usual, static (own, usual) => own / Math.Max(usual, 0.01f)).Average())];
        foreach (var (i, weapon) in weapons.Index())
        {
            Console.WriteLine($"  {weapon.Name.Subject,-24} {string.Join(" ", falls[i].Select(static minute => $"{minute,5:0.0}"))}  "
                + $"{shares[i] / Middle(shares),5:0%}"
                + $"   \"Damage\": {all[i].Average(static run => run[..EarlyMinutes].Average(static minute => minute.Damage)):0}");
        }

        static float Middle(IEnumerable<float> values) => values.Order().ToArray() is var sorted ? sorted[sorted.Length / 2] : 0;
    }

    /// <summary>
    /// Measures a weapon as it was found and in each colour that it can become, beside three others: a colour that fells fewer is none.
    /// </summary>
    public void PrintColors()
    {
        WeaponEvoType[] colors = [.. Enum.GetValues<WeaponEvoType>().Order()];
        Console.WriteLine($"Who falls to it in a second of minutes {ChangesAfter + 1} to {ChangesAfter + LateMinutes}, and its damage then: "
            + string.Join(", ", colors));
        (float Falls, float Damage)[][] runs = Balance.InParallel(
            [.. from weapon in weapons from color in colors from seed in Enumerable.Range(night.Seed, seeds) select (weapon, color, seed)],
            run => PlayInCompany(run.weapon, ChangesAfter + LateMinutes, (uint)run.seed, run.color)[ChangesAfter..]);
        foreach (var (weapon, own) in weapons.Zip(runs.Chunk(colors.Length * seeds)))
        {
            (float Falls, float Damage)[][] each = [.. own.Chunk(seeds).Select(static same => same.SelectMany(static run => run).ToArray())];
            Console.WriteLine($"  {weapon.Name.Subject,-24} "
                + $"{string.Join(" ", each.Select(static color => $"{color.Average(static minute => minute.Falls),5:0.0}"))}"
                + $"   {string.Join(" ", each.Select(static color => $"{color.Average(static minute => minute.Damage),5:0}"))}");
        }
    }

    /// <summary>
    /// What each does in whole nights, of what it would do were all alike. Most of that is done late, by weapons that have evolved.
    /// </summary>
    public void PrintNights()
    {
        const float Longest = 1080;
        int[] team = [0, 1, 4, 6]; // of fourteen weapons no two meet twice
        WeaponConfig[] all = [.. Database.Get<WeaponDatabase>().Values];
        Console.WriteLine($"Its share of the damage in {team.Length * seeds} whole nights beside three others, in hundredths of a fair one: its figure for "
            + "WeaponConfig");
        (WeaponConfig Weapon, float Share)[][] nights = Balance.InParallel(
            [.. from first in Enumerable.Range(0, all.Length)
                let held = team.Select(one => all[(first + one) % all.Length]).ToArray()
                where held.Intersect(weapons).Any()
                from seed in Enumerable.Range(night.Seed, seeds)
                select (held, seed)], run =>
            {
                using App app = Balance.NewApp();
                var ledger = new DamageLedger();
                HeadlessBattle battle = night.Begin(app, (uint)run.seed, ledger.Watch(steer),
                    static battle => battle.Director.LiquorData = new LiquorData { ReplaceDefaultWeapon = true });
                battle.GetsUp = static _ => true;
                battle.Gains.MaxWeaponCount = team.Length;
                WeaponDetail[] held = [.. run.held.Select(one => battle.Gains.GetWeapon(one))];
                while (battle.Result == null && battle.Director.Time < Longest)
                    battle.Play(60);
                battle.Leave();
                return held.Select(weapon => (weapon.WeaponConfig, ledger.FairShare(weapon))).ToArray();
            });
        foreach (WeaponConfig weapon in weapons)
        {
            float[] shares = [.. nights.SelectMany(static night => night).Where(one => one.Weapon == weapon).Select(static one => one.Share)];
            Console.WriteLine($"  {weapon.Name.Subject,-24} {string.Join(" ", shares.Select(static share => $"{share,5:0%}"))}"
                + $"   \"Late\": {100 * shares.Average():0}");
        }
    }

    /// <summary>
    /// Measures weapons with two of each part and nothing else. A part that waits for something is measured where it happens.
    /// </summary>
    /// <param name="only">None for all of the weapons.</param>
    public void PrintParts((WeaponConfig Weapon, PartConfig? Part)[] only)
    {
        Console.WriteLine("Damage a second in two minutes where nobody falls, and what two of each part make of a weapon where some do");
        List<Trial> trials = [.. (only.Length > 0
            ? only : weapons.SelectMany(static weapon => weapon.OverseasPartConfigs, static (weapon, part) => (weapon, (PartConfig?)part)))
            .Select(static one => new Trial(one.Item1, one.Item2, Occasion.Of(one.Item1, one.Item2!)))];
        WeaponConfig[] held = [.. trials.Select(static trial => trial.Weapon).Distinct()];
        Dictionary<WeaponConfig, float> strength = held.Zip(Average(held, (weapon, seed) => Play(weapon, 2, seed, ToughnessForAll, growth: 0)))
            .ToDictionary(static one => one.First, static one => one.Second.Average(static minute => minute[0]));
        float[] Fight(IReadOnlyList<Trial> trials, int moreSeeds = 1) => [.. Average(trials, (trial, seed) =>
            Play(trial.Weapon, 2, seed, strength[trial.Weapon] * ToughnessForStrength, growth: 0, trial.PutPart, trial.Occasion), moreSeeds)
            .Select(static run => run.Average(static minute => minute[0]))];
        foreach (IGrouping<WeaponConfig, Trial> weapon in trials.GroupBy(static trial => trial.Weapon))
        {
            Console.WriteLine($"  {weapon.Key.Name.Subject,-24} {strength[weapon.Key],5:0}");
            // What several parts are compared with has to be known best.
            Dictionary<string, float> without = weapon.GroupBy(static trial => trial.When)
                .ToDictionary(static same => same.Key, same => Fight([same.First() with { Part = null }], moreSeeds: Math.Min(4, same.Count()))[0]);
            foreach (var (trial, damage) in weapon.Zip(Fight([.. weapon])))
                Console.WriteLine($"    {trial.Part!.Name.Subject,-26} {damage / without[trial.When],5:0%} {trial.When}");
        }
        PrintDoubt();
    }

    /// <summary>The mean of some seeds: for each battle, for each minute, the damage a second and the creatures at its end.</summary>
    float[][][] Average<T>(IReadOnlyList<T> battles, Func<T, uint, float[][]> play, int moreSeeds = 1)
    {
        int count = seeds * moreSeeds;
        float[][][] runs = Balance.InParallel([.. battles.SelectMany(battle => Enumerable.Range(night.Seed, count).Select(seed => (battle, seed)))],
            run => play(run.battle, (uint)run.seed));
        foreach (float[] same in runs.Chunk(count).Select(static same => same.Select(static run => run[^1][0]).ToArray())
            .Where(static same => same.Average() > 0))
            variances.Add(same.Sum(one => Math.Pow(one / same.Average() - 1, 2)) / Math.Max(1, count - 1));
        return [.. runs.Chunk(count).Select(static same => same[0].Select((minute, i) =>
            minute.Select((_, j) => same.Average(run => run[i][j])).ToArray()).ToArray())];
    }

    /// <summary>How far the figures may be from the truth.</summary>
    void PrintDoubt() => Console.WriteLine(seeds == 1
        ? "One battle for each figure, and chance alone may change that by a third. A higher number of battles tells more."
        : $"Each is the mean of {seeds} battles. Chance alone changes it by some {Math.Sqrt(variances.DefaultIfEmpty().Average() / seeds):0%}.");

    /// <summary>What one of four weapons does in each minute.</summary>
    (float Falls, float Damage)[] PlayInCompany(WeaponConfig weapon, int minutes, uint seed, WeaponEvoType? color = null)
    {
        const int Company = 3, Growth = 30;
        using App app = Balance.NewApp();
        var ledger = new DamageLedger();
        var dice = new Random((int)seed);
        HeadlessBattle battle = night.Begin(app, seed, ledger.Watch(steer),
            static battle => battle.Director.LiquorData = new LiquorData { ReplaceDefaultWeapon = true });
        battle.GetsUp = static _ => true;
        battle.Gains.ExpRatio = 0;
        battle.Gains.MaxWeaponCount = 1 + Company; // so that chests bring none
        WeaponConfig[] others = [.. Database.Get<WeaponDatabase>().Values];
        dice.Shuffle(others);
        WeaponDetail[] held = [.. others.Where(other => other != weapon).Take(Company).Prepend(weapon).Select(one => battle.Gains.GetWeapon(one))];
        var results = new (float, float)[minutes];
        for (int minute = 0; minute < minutes; minute++)
        {
            if (minute == ChangesAfter && color is { } evolved)
                battle.Gains.EvoWeapon(held[0], evolved);
            (int falls, float dealt) = (ledger.Falls(held[0]), ledger.Dealt(held[0]));
            for (int second = 0; second < 60; second += Growth)
            {
                battle.Play(Growth);
                foreach (WeaponDetail one in held.Where(battle.Gains.CanAddPart))
                {
                    List<PartBase> offers = battle.Gains.GetWeaponPartSelectList(one, 4);
                    if (one == held[0] && color != null)
                        offers.RemoveAll(static offer => offer is BlessPart); // or a chest would change it
                    if (offers.Count > 0)
                        battle.Gains.AddPartItem(one, offers[dice.Next(offers.Count)]);
                }
            }
            results[minute] = ((ledger.Falls(held[0]) - falls) / 60f, (ledger.Dealt(held[0]) - dealt) / 60);
        }
        battle.Leave();
        return results;
    }

    /// <param name="growth">Seconds from one part or blessing to the next; 0 for none.</param>
    float[][] Play(WeaponConfig weapon, int minutes, uint seed, float toughness, int growth, Action<HeadlessBattle, WeaponDetail>? prepare = null,
        Occasion? occasion = null)
    {
        using App app = Balance.NewApp();
        var ledger = new DamageLedger();
        HeadlessBattle battle = night.Begin(app, seed, ledger.Watch(occasion?.Steer ?? SteerWith(weapon)),
            static battle => battle.Director.LiquorData = new LiquorData { ReplaceDefaultWeapon = true });
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 1000);
        battle.World.Get<MechanicsData>(battle.Hero).EnemyHpAddRatio += toughness * (occasion?.Toughness ?? 1) - 1;
        battle.Director.Night.Creatures.LoadEnemy();
        battle.Gains.ExpRatio = 0;
        battle.Gains.MaxWeaponCount = 1;
        battle.Gains.ModifyCoin(Coins);
        WeaponDetail held = battle.Gains.GetWeapon(weapon, isDefault: true);
        occasion?.Prepare(battle, held);
        prepare?.Invoke(battle, held);
        var results = new float[minutes][];
        float before = 0;
        for (int second = 1; second <= minutes * 60; second++)
        {
            battle.Play(1);
            occasion?.EachSecond(battle);
            if (growth > 0 && second % growth == 0)
                battle.OpenTreasureChest(default);
            if (second % 60 == 0)
                (results[second / 60 - 1], before) = ([(ledger.Total - before) / 60, battle.Director.EnemyCount], ledger.Total);
        }
        battle.Leave();
        return results;
    }

    /// <summary>A weapon in the measured battle, with two of a part or none.</summary>
    sealed record Trial(WeaponConfig Weapon, PartConfig? Part, Occasion? Occasion)
    {
        public string When => Occasion?.Words ?? "";

        public void PutPart(HeadlessBattle battle, WeaponDetail held)
        {
            // A weapon has room for one pair that counts double.
            for (int i = 0; i < 2 && Part != null && !(i > 0 && (Part.IsResonator || Part.MutexPartConfigs.Contains(Part.Guid))); i++)
                battle.Gains.AddPartItem(held, new WeaponPart(Part));
        }
    }
}
