using Engine;
using Tests.Battle.Director;
using Vornhald.Battle.Entities;
using Vornhald.Battle.Progression;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>Each weapon by itself through the same waves, in the hands of a hero who can't fall.</summary>
static class WeaponBalance
{
    /// <summary>How much more creatures stand here, so that there is always somebody left to hit.</summary>
    const float Toughness = 3, ToughnessForColors = 40, ToughnessForParts = 10;
    /// <summary>Some gold weapons live on them.</summary>
    const int Coins = 300;

    static List<WeaponConfig> Weapons => Database.Get<WeaponDatabase>()!.Values;

    /// <summary>As it grows.</summary>
    public static void Print(int minutes, int seeds)
    {
        Console.WriteLine("Damage a second in each minute, and the creatures left at its end");
        float[][][] results = Average(Weapons, seeds, (weapon, seed) => Play(weapon, minutes, seed, Toughness, growth: 30));
        foreach (var (weapon, run) in Weapons.Zip(results))
            Console.WriteLine($"  {weapon.Name.Key,-24} {string.Join(" ", run.Select(static minute => $"{minute[0],5:0}"))}  {string.Join(" ", run.Select(static minute => $"{minute[1],5:0}"))}");
    }

    /// <summary>In each colour that it can become.</summary>
    public static void PrintColors(int seeds)
    {
        WeaponEvoType[] colors = [.. Enum.GetValues<WeaponEvoType>().Order()];
        Console.WriteLine($"Damage a second in the third minute: {string.Join(", ", colors)}");
        var pairs = Weapons.SelectMany(weapon => colors.Select(color => (weapon, color))).ToList();
        float[][][] results = Average(pairs, seeds, static (pair, seed) => Play(pair.weapon, 3, seed, ToughnessForColors, growth: 30, (battle, held) =>
        {
            if (pair.weapon.GetSuperEquipmentConfig(pair.color) is { } evolved)
                battle.Gains.EvoWeapon(held, pair.color, evolved);
        }));
        foreach (var (weapon, runs) in Weapons.Zip(results.Chunk(colors.Length)))
            Console.WriteLine($"  {weapon.Name.Key,-24} {string.Join(" ", runs.Select(static run => $"{run[2][0],5:0}"))}");
    }

    /// <summary>With two of each part and nothing else.</summary>
    /// <param name="names">Of the weapons' files; none for all.</param>
    public static void PrintParts(int seeds, string[] names)
    {
        Console.WriteLine("Damage a second in the second minute without parts, and what two of each part make of it");
        var pairs = Weapons.Where(weapon => names.Length == 0 || names.Contains(Path.GetFileNameWithoutExtension(Database.FileOf(weapon))))
            .SelectMany(static weapon => weapon.OverseasPartConfigs.Prepend(null).Select(part => (weapon, part))).ToList();
        float[][][] results = Average(pairs, seeds, static (pair, seed) => Play(pair.weapon, 2, seed, ToughnessForParts, growth: 0, (battle, held) =>
        {
            for (int i = 0; i < 2 && pair.part != null && !(i > 0 && pair.part.MutexPartConfigs.Contains(pair.part.Guid)); i++)
                battle.Gains.AddPartItem(held, new WeaponPart(pair.part));
        }));
        float plain = 0;
        foreach (var ((weapon, part), run) in pairs.Zip(results))
        {
            if (part == null)
                Console.WriteLine($"  {weapon.Name.Key,-24} {plain = run[1][0],5:0}");
            else
                Console.WriteLine($"    {part.Name.Key,-26} {run[1][0] / plain,5:0%}");
        }
    }

    /// <summary>The mean of some seeds: for each battle, for each minute, the damage a second and the creatures at its end.</summary>
    static float[][][] Average<T>(List<T> battles, int seeds, Func<T, uint, float[][]> play)
    {
        float[][][] runs = Balance.InParallel([.. battles.SelectMany(battle => Enumerable.Range(1, seeds).Select(seed => (battle, seed)))],
            run => play(run.battle, (uint)run.seed));
        return [.. runs.Chunk(seeds).Select(static same => same[0].Select((minute, i) =>
            minute.Select((_, j) => same.Average(run => run[i][j])).ToArray()).ToArray())];
    }

    /// <param name="growth">Seconds from one part or blessing to the next; 0 for none.</param>
    static float[][] Play(WeaponConfig weapon, int minutes, uint seed, float toughness, int growth, Action<HeadlessBattle, WeaponDetail>? prepare = null)
    {
        using App app = Balance.NewApp();
        var ledger = new DamageLedger();
        var battle = new HeadlessBattle(app, Database.Get<MapDatabase>()!.Values[0], seed) { Steer = ledger.Watch(ScriptedPlayer.Fight) };
        battle.Director.LiquorData = new LiquorData { ReplaceDefaultWeapon = true };
        battle.Enter(MapMode.Easy);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 1000);
        battle.World.Get<MechanicsData>(battle.Hero).EnemyHpAddRatio += toughness - 1;
        battle.Director.LoadEnemy();
        battle.Gains.ExpRatio = 0;
        battle.Gains.MaxWeaponCount = 1;
        battle.Gains.ModifyCoin(Coins);
        WeaponDetail held = battle.Gains.GetWeapon(weapon, isDefault: true);
        prepare?.Invoke(battle, held);
        var results = new float[minutes][];
        float before = 0;
        for (int second = 1; second <= minutes * 60; second++)
        {
            battle.Play(1);
            if (growth > 0 && second % growth == 0)
                battle.OpenTreasureChest(default);
            if (second % 60 == 0)
                (results[second / 60 - 1], before) = ([(ledger.Total - before) / 60, battle.Director.EnemyCount], ledger.Total);
        }
        battle.Leave();
        return results;
    }
}
