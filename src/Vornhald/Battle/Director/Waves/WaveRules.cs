/*
 * Goes through the databases of creatures, waves, festivals and maps and puts their rules to the
 * caller's demand, as a condition and the message for its failure. What a failure leads to is up
 * to demand; the walk itself goes on if demand returns. Ordered, async and festival groups share
 * the same check of their sub groups, and HasBoss makes sure that a map can be won.
 */
namespace Vornhald.Battle.Director;

/// <summary>What waves and creatures need, or a battle would stop in the middle or never end.</summary>
static class WaveRules
{
    public static void Check(Action<bool, string> demand)
    {
        foreach (EnemyConfig kind in Database.Get<EnemyDatabase>()!.Values)
        {
            foreach (EnemyDataConfig variant in kind.EnemyDataConfigs.Concat(kind.EndlessEnemyDataConfigs))
            {
                // The count is tested on its own, because TrueForAll is also true for an empty
                // list.
                demand(variant.SpeedStages.Count > 0 && variant.SpeedStages.TrueForAll(static stage => stage.Duration > 0),
                    $"{kind.Name}, {variant.Name}: it needs a stage of its speed, and each takes some time.");
                // A variant without a boss tag passes, as All is true when there is nothing to
                // test.
                demand(variant.TemplateTags.OfType<BossAuthoring>().All(static boss => boss.EndGameTime > 0),
                    $"{kind.Name}, {variant.Name}: a boss needs the seconds in which he must fall.");
            }
        }
        foreach (EnemyGroupConfigAsset waves in Database.All.OfType<EnemyGroupConfigAsset>())
        {
            foreach (BaseEnemyGroupConfig group in waves.EnemyGroupConfigs.Concat<BaseEnemyGroupConfig>(waves.AsyncEnemyGroupConfigs))
                Check(group, demand);
            demand(waves.CoinPutConfigs.TrueForAll(static put => put.TotalCount < 1 || CanCome(put.EnemyParams)), "Nobody can guard some coins.");
        }
        // Without a festival database the list is empty and nothing is checked.
        foreach (SpecialEnemySpawnConfig guests in Database.Get<ActivityDatabase>()?.Values.SelectMany(static festival => festival.ContentConfigs)
            .OfType<SpecialEnemySpawnConfig>() ?? [])
            Check(guests.EnemyGroupConfig, demand);
        foreach (MapConfig map in Database.Get<MapDatabase>()!.Values.Where(static map => map is not ParkourMapConfig))
        {
            // Endless runs need no boss, and a mode without waves passes. Only the ordered groups
            // count: a boss among the async ones doesn't fulfil the rule.
            foreach (MapMode mode in Enum.GetValues<MapMode>().Where(static mode => mode != MapMode.Endless))
                demand(map.GetEnemyGroupConfigAsset(mode) is not { } waves || waves.EnemyGroupConfigs.Exists(HasBoss),
                    $"{map.Name}, {mode}: without a boss nobody can win.");
        }
    }

    static void Check(BaseEnemyGroupConfig group, Action<bool, string> demand)
    {
        // Sub groups that bring nobody may stay incomplete.
        foreach (EnemySubGroupConfig subGroup in group.EnemySubGroupConfigs.Where(static subGroup => subGroup.TotalCount > 0))
        {
            demand(subGroup is { EnemySpawnCenter: not null, EnemySpawnShape: not null, EnemySpawnDir: not null, Delay: >= 0, RefreshTime: >= 0 }
                && CanCome(subGroup.EnemyParams), $"Some creatures of the group \"{group.Comment}\" can't come: they need a kind, a place, a direction and a time.");
        }
    }

    /// <summary>
    /// Weights 0 and 3 pass; 0 and 0 fail, and so does an empty list. Even a creature of weight 0
    /// must lead to an existing variant.
    /// </summary>
    static bool CanCome(List<EnemyParam> creatures) =>
        creatures.Exists(static param => param.Weight > 0) && creatures.TrueForAll(static param => param.GetEnemyDataConfig().Variant != null);

    static bool HasBoss(BaseEnemyGroupConfig group) =>
        group.EnemyParams.Any(static param => param.GetEnemyDataConfig().Variant?.TemplateTags.Exists(static tag => tag is BossAuthoring) == true);
}
