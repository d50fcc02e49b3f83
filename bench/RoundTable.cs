using Vornhald.Game;

namespace Bench;

/// <summary>Who comes in each round of a night, and how much there is to fell: where a place grows too hard at once, and where it lets go.</summary>
static class RoundTable
{
    public static void Print(Night night)
    {
        EnemyGroupConfigAsset waves = night.Map.GetEnemyGroupConfigAsset(night.Mode)!;
        Console.WriteLine("  round   at  health a second  gems' worth");
        float start = 0;
        foreach ((int number, EnemyGroupConfig round) in waves.EnemyGroupConfigs.Index())
        {
            (string Name, float Count, float Hp)[] creatures = [.. from @group in round.EnemySubGroupConfigs
                let weights = (float)@group.EnemyParams.Sum(static one => one.Weight)
                from one in @group.EnemyParams
                let who = one.GetEnemyDataConfig()
                select ($"{Path.GetFileNameWithoutExtension(Database.FileOf(who.Item1!))}.{who.Item2!.Name}", @group.TotalCount * one.Weight / weights,
                    who.Item2.Hp)];
            float health = waves.GameLevelMechanicsEntry.HpRatio * creatures.Sum(static one => one.Count * one.Hp) / Math.Max(1, round.MaxTime);
            Console.WriteLine($"  {number,5}{(int)start / 60,3}:{start % 60:00}{health,17:0}{round.Ratio,13:0.00}  {round.Comment}: "
                + string.Join(", ", creatures.GroupBy(static one => one.Name, static one => one.Count)
                    .OrderByDescending(static one => one.Sum()).Select(static one => $"{one.Sum():0} {one.Key}")));
            start += round.MaxTime;
        }
    }
}
