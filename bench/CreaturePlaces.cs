using Engine;
using Tests.Accounts;
using Tests.Battle.Director;
using Tests.Battle.Enemies;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>All that creatures can do, tried here and there on each map.</summary>
static class CreaturePlaces
{
    const int Spots = 12, Searches = 1000, MostThreads = 3;

    public static int Print(string[] words)
    {
        MapConfig[] maps = [.. Database.Get<MapDatabase>().Values.Where(static map =>
            map is not ParkourMapConfig && map.GetEnemyGroupConfigAsset(MapMode.Nightmare) != null)];
        WrongWordException.ThrowIfUnknown("place with a spring tide", words, maps.Select(static map => map.Scene));
        return Balance.InParallel([.. maps.Where(map => words.Length == 0 || words.Contains(map.Scene))], Play, MostThreads).Sum();
    }

    /// <summary>How much of it came to nothing.</summary>
    static int Play(MapConfig map)
    {
        using App app = Balance.NewApp();
        AccountAfter.New.Create(null);
        var battle = new HeadlessBattle(app, map) { GetsUp = static _ => true }; // some ground is deadly
        battle.Enter(MapMode.Nightmare); // by then they have learnt everything
        battle.Battle.Frame.SetGroup("SpriteSheetRenderSystemGroup", false);
        CreatureDeed.Prepare(battle);
        var ground = battle.Battle.Get<PathFindingGrid>();
        var dice = new Random(7);
        Vector2 start = battle.World.Get<Translation>(battle.Hero).XY;
        var faults = new List<(string Deed, string Fault)>();
        foreach (CreatureDeed deed in CreatureDeed.All(MapMode.Nightmare).ToArray())
        {
            for (int i = 0; i < Spots; i++)
            {
                if (deed.Try(battle, FindSpot(deed), (EndOfHold)(i % 3)) is { } fault)
                    faults.Add(($"{deed}", fault));
            }
        }
        battle.Leave();
        Console.WriteLine($"{map.Scene}: {faults.Count}" + string.Concat(faults.GroupBy(static fault => fault.Deed)
            .OrderByDescending(static deed => deed.Count()).Select(static deed => $"\n  {deed.Count(),2} of {Spots} x {deed.First().Fault}")));
        return faults.Count;

        Vector2 FindSpot(CreatureDeed deed)
        {
            Vector2 hero = start;
            for (int i = 0; i < Searches; i++)
            {
                hero = start + new Vector2(dice.NextSingle() * ground.Width, dice.NextSingle() * ground.Height) * ground.CellSize;
                if (ground.IsWalkable(hero) && ground.IsWalkable(hero + deed.From) && ground.IsWalkable(hero + deed.From + Vector2.UnitX)
                    && (!deed.IsRush || IsFree(hero + deed.From, hero)))
                    break;
            }
            return hero;
        }

        // The largest need so much room on both sides, or they bounce off before him.
        bool IsFree(Vector2 from, Vector2 to)
        {
            const float Room = 3;
            var aside = new Vector2(to.Y - from.Y, from.X - to.X).Direction() * Room;
            return ground.IsFree(from, to, isPlayer: true) && ground.IsFree(from + aside, to + aside, isPlayer: true)
                && ground.IsFree(from - aside, to - aside, isPlayer: true);
        }
    }
}
