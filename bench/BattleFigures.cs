using Engine;
using Tests.Battle;
using Tests.Battle.Director;

namespace Bench;

/// <summary>Whole battles with the game's own content, without drawing.</summary>
static class BattleFigures
{
    static readonly WeaponEvoType[] colors = [.. Enum.GetValues<WeaponEvoType>().Where(static color => color != WeaponEvoType.Basic)];

    public static IEnumerable<Figure> All()
    {
        GameContent.Load(Path.Combine(AppContext.BaseDirectory, "content"));
        foreach ((string name, int enemies, int shots, int pickups, double goal) in new (string, int, int, int, double)[]
        {
            ("battle.late", 600, 1500, 2000, 4), ("battle.stress", 5000, 5000, 2000, 12),
        })
        {
            using TestWorld test = CrowdedBattle.Create(workers: 1, enemies, shots, pickups);
            yield return new Figure(name, $"a tick with {enemies} creatures, {shots} shots and {pickups} pickups", "ms", goal,
                () => Figure.Milliseconds(100, () => test.Tick()));
            // Single ticks are measured: now and then a list grows to a length that it hasn't had.
            yield return new Figure(name + ".garbage", Figure.Left, "bytes", 0, () => Figure.Garbage(1, () => test.Tick()), Runs: 201);
        }
        foreach (Figure figure in OfANight("baths", "Normal", "account=month"))
            yield return figure;
        // Any four weapons at the end of a night.
        foreach (WeaponConfig[] four in Database.Get<WeaponDatabase>().Values.Chunk(4))
        {
            using TestWorld test = CrowdedBattle.Create(workers: 1, enemies: 600, shots: 0, pickups: 500);
            foreach ((int i, WeaponConfig weapon) in four.Index())
                CrowdedBattle.Hold(test, weapon, colors[(i + weapon.OverseasPartConfigs.Count) % colors.Length]);
            test.Tick(times: 900);
            string names = string.Join('+', four.Select(static weapon => weapon.Name.Subject));
            yield return new Figure(names, "a tick with these weapons at the end of a night", "ms", 4, () => Figure.Milliseconds(200, () => test.Tick()));
            yield return new Figure(names + ".garbage", Figure.Left, "bytes", 0, () => Figure.Garbage(1, () => test.Tick()), Runs: 201);
        }
    }

    /// <summary>Four weapons that have grown all night, from its eighth minute on, when the waves are greatest. Nobody ends it.</summary>
    static IEnumerable<Figure> OfANight(params string[] words)
    {
        using App app = Balance.NewApp();
        HeadlessBattle battle = new Night(words).Begin(app, seed: 2, ScriptedPlayer.Fight);
        battle.GetsUp = static _ => true;
        battle.Play(420);
        void GoOn()
        {
            battle.Play(BattleClock.Tick);
            if (battle.Result != null)
                throw new InvalidOperationException($"The night is over after {battle.Director.Time:0} s, and costs nothing any more.");
        }
        // The average is measured: new kinds of creatures and of mixtures come up all night.
        yield return new Figure("night.late.garbage", "a tick of a real night's eighth minute leaves so much to the garbage collector", "bytes", 200,
            () => Figure.Garbage(900, GoOn), Runs: 3);
        yield return new Figure("night.late", "such a tick", "ms", 4, () => Figure.Milliseconds(900, GoOn), Runs: 3);
        battle.Leave();
    }
}
