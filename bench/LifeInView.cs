using Engine;
using Tests.Accounts;
using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Bench;

/// <summary>
/// How many creatures a window of 16:9 shows in the first minutes of each place where a sensible player fights, how often he falls
/// then, and what he finds.
/// </summary>
static class LifeInView
{
    static readonly int[] seconds = [15, 30, 60, 90, 120, 180, 240];

    public static void Print(Night night, int seeds)
    {
        MapConfig[] maps = night.HasPlace ? [night.Map] : [.. Content.Maps.OnMap.Where(static map => !map.IsBeginnerMap && map is not ParkourMapConfig)];
        Console.WriteLine($"  creatures in view at   {string.Join(" ", seconds.Select(static second => $"{second / 60}:{second % 60:00}"))}"
            + "   falls  coins  level");
        (MapConfig Map, uint Seed)[] battles = [.. from map in maps
            where map.GetEnemyGroupConfigAsset(night.Mode) != null
            from seed in Enumerable.Range(night.Seed, seeds)
            select (map, (uint)seed)];
        foreach (var place in Balance.InParallel(battles, one => Play(night, one.Map, one.Seed)).GroupBy(static one => one.Place))
        {
            var middle = seconds.Select((_, i) => place.Select(one => one.Seen[i]).Order().ElementAt(seeds / 2));
            Console.WriteLine($"  {place.Key,-21} {string.Concat(middle.Select(static seen => $"{seen,5}"))}{place.Average(static one => one.Falls),8:0.0}"
                + $"{place.Average(static one => one.Coins),7:0}{place.Average(static one => one.Level),7:0.0}");
        }
    }

    static Opening Play(Night night, MapConfig map, uint seed)
    {
        using App app = Balance.NewApp();
        HeadlessBattle battle = night.Begin(app, seed, ScriptedPlayer.Fight, elsewhere: map);
        int falls = 0;
        battle.GetsUp = _ => ++falls > 0;
        int[] seen = [.. seconds.Select(second =>
        {
            battle.Play(second - battle.Director.Time);
            return battle.CreaturesInView;
        })];
        var opening = new Opening(map.Scene, seen, falls, battle.Gains.Coin, battle.Gains.Level);
        battle.Leave();
        return opening;
    }

    sealed record Opening(string Place, int[] Seen, int Falls, float Coins, int Level);
}
