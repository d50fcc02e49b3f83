namespace Vornhald.Battle.Director;

/// <summary>What waves and creatures need, or a battle would stop in the middle or never end.</summary>
public static class WaveRules
{
    public static void Check(Action<bool, string> demand)
    {
        foreach (EnemyConfig kind in Content.Enemies.Values)
        {
            string file = $"{Database.FileOf(kind)}";
            foreach (EnemyDataConfig variant in kind.EnemyDataConfigs.Concat(kind.EndlessEnemyDataConfigs))
            {
                demand(variant.SpeedStages.Count > 0 && variant.SpeedStages.TrueForAll(static stage => stage.Duration > 0),
                    $"{file}: {variant.Name}: it needs a stage of its speed, and each takes some time.");
                demand(variant.TemplateTags.OfType<BossAuthoring>().All(static boss => boss.EndGameTime > 0),
                    $"{file}: {variant.Name}: a boss needs the seconds in which he must fall.");
            }
        }
        foreach (EnemyGroupConfigAsset waves in Database.All.OfType<EnemyGroupConfigAsset>())
        {
            string file = $"{Database.FileOf(waves)}";
            foreach (BaseEnemyGroupConfig group in waves.EnemyGroupConfigs.Concat<BaseEnemyGroupConfig>(waves.AsyncEnemyGroupConfigs)
                .Concat(waves.Rounds.Values))
                Check(group, file, demand);
            CheckLikeness(waves, file, demand);
            foreach (var coins in waves.CoinPutConfigs.Where(static coins => coins.TotalCount > 0))
                Check(coins.EnemyParams, $"{file}: beside the coins", demand);
        }
        foreach (FestivalConfig festival in Database.All.OfType<IDatabase>().SelectMany(static database => database.All).OfType<FestivalConfig>())
        {
            foreach (SpecialEnemySpawnConfig guests in festival.ContentConfigs.OfType<SpecialEnemySpawnConfig>())
                Check(guests.EnemyGroupConfig, $"{Database.FileOf(festival)}", demand);
        }
        foreach (MapConfig map in Content.Maps.Values.Where(static map => map is not ParkourMapConfig))
        {
            foreach (MapMode mode in Enum.GetValues<MapMode>().Where(static mode => mode != MapMode.Endless))
                demand(map.GetEnemyGroupConfigAsset(mode) is not { } waves || waves.EnemyGroupConfigs.Exists(HasBoss),
                    $"{Database.FileOf(map)}: {mode}: without a boss nobody can win.");
        }
    }

    static void CheckLikeness(EnemyGroupConfigAsset waves, string file, Action<bool, string> demand)
    {
        demand(waves.Like.Value != null || waves.Recasts.Count + waves.Rounds.Count == 0,
            $"{file}: Recasts and Rounds change other waves: name those as Like.");
        if (waves.Like.Value?.Whole is not { } score)
            return;
        HashSet<Guid> cast = [.. score.EnemyGroupConfigs.Where((_, round) => !waves.Rounds.ContainsKey(round))
            .SelectMany(static round => round.EnemyParams).Select(static param => param.DataGuid)];
        foreach (Recast recast in waves.Recasts)
        {
            Check([recast.Instead, .. recast.Comes], $"{file}: among the Recasts", demand);
            demand(cast.Contains(recast.Instead.DataGuid),
                $"{file}: in what is left of {waves.Like} nobody is {recast.Instead.GetEnemyDataConfig().Kind?.Name.Key}, "
                + $"{recast.Instead.GetEnemyDataConfig().Variant?.Name}, who could be replaced.");
            demand(recast.Comes.Count > 0, $"{file}: nobody comes in the place of {recast.Instead.GetEnemyDataConfig().Kind?.Name.Key}.");
        }
        foreach (int round in waves.Rounds.Keys)
            demand(round < score.EnemyGroupConfigs.Count, $"{file}: {waves.Like} has no round {round}, only 0 to {score.EnemyGroupConfigs.Count - 1}.");
    }

    static void Check(BaseEnemyGroupConfig group, string file, Action<bool, string> demand)
    {
        foreach (EnemySubGroupConfig subGroup in group.EnemySubGroupConfigs.Where(static subGroup => subGroup.TotalCount > 0))
        {
            Check(subGroup.EnemyParams, $"{file}: in the group \"{group.Comment}\"", demand);
        }
    }

    static void Check(List<EnemyParam> creatures, string place, Action<bool, string> demand)
    {
        demand(creatures.Count > 0, $"{place} nobody is named in EnemyParams.");
        foreach (EnemyParam param in creatures)
        {
            (EnemyConfig? kind, EnemyDataConfig? variant) = param.GetEnemyDataConfig();
            demand(kind != null, $"{place} the Guid {param.Guid} is no creature's.");
            demand(kind == null || variant != null, $"{place} the DataGuid {param.DataGuid} is no variant of {kind?.Name.Key}. It has "
                + string.Join(", ", kind?.EnemyDataConfigs.Select(static known => $"{known.Guid} ({known.Name})") ?? []) + ".");
        }
    }

    static bool HasBoss(BaseEnemyGroupConfig group) =>
        group.EnemyParams.Any(static param => param.GetEnemyDataConfig().Variant?.TemplateTags.Exists(static tag => tag is BossAuthoring) == true);
}
