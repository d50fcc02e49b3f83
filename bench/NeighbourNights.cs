using System.Text.Json;
using Engine;
using Tests.Battle.Director;
using Vornhald.PlayerData;
using Vornhald.Services.Local;

namespace Bench;

/// <summary>
/// Lets a scripted player fight the nights that boards count, as a newcomer and after a week and a month, and keeps what he
/// reaches in each place where there are boards: the neighbours on them have their scores from there. Not everybody plays as well
/// as he does, so some fall after a third or two thirds of such a night.
/// </summary>
static class NeighbourNights
{
    const float LongestNight = 1800, LongestEndless = 1800;
    static readonly string[] accounts = ["new", "week", "month"];
    static readonly MapMode[] ranked = [MapMode.Standard, MapMode.Wild];

    /// <param name="nights">Of each kind.</param>
    public static void Write(int nights)
    {
        WatchCalendar calendar = Database.Get<WatchCalendar>();
        (MapConfig Map, MapMode Mode)[] kinds =
            [.. from map in calendar.Maps from mode in ranked select (map.Value!, mode), (calendar.EndlessMap.Value!, MapMode.Endless)];
        var asked = (from kind in kinds from account in accounts from seed in Enumerable.Range(1, nights) select (kind, account, seed)).ToArray();
        NeighbourNight[][] played = Balance.InParallel(asked, static one => Play(one.kind.Map, one.kind.Mode, one.account, (uint)one.seed));
        string lines = string.Join(",\n", played.SelectMany(static night => night).Select(static night =>
            $"    {JsonSerializer.Serialize(new { Map = night.Map.Key, Mode = $"{night.Mode}", night.Kills, night.Seconds, night.Won, night.Rounds })}"));
        File.WriteAllText("content/config/services/neighbour-nights.json",
            "// Made by \"bench -- neighbours\": what scripted players reach, from the weakest account to the "
            + $"strongest.\n{{\n  \"$type\": \"NeighbourNights\",\n  \"Nights\": [\n{lines}\n  ]\n}}\n");
    }

    static NeighbourNight[] Play(MapConfig map, MapMode mode, string account, uint seed)
    {
        using App app = Balance.NewApp();
        HeadlessBattle battle = new Night([map.Scene, $"{mode}", $"account={account}"]).Begin(app, seed, ScriptedPlayer.Fight);
        var statistics = battle.Battle.Frame.Find<NightLedger>()!;
        var minutes = new List<NeighbourNight>();
        while (battle.Result == null && battle.Director.Time < (mode == MapMode.Endless ? LongestEndless : LongestNight))
        {
            battle.Play(60);
            minutes.Add(new NeighbourNight
            {
                Map = $"{map.Guid}", Mode = mode, Kills = statistics.KillEnemyCount,
                Seconds = (int)battle.Director.Time, Won = battle.Result == BattleResult.Victory, Rounds = battle.Director.TotalEndlessRound,
            });
        }
        battle.Leave();
        return [minutes[minutes.Count / 3], minutes[minutes.Count * 2 / 3], minutes[^1]];
    }
}
