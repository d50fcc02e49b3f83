namespace Vornhald.Battle.Director;

/// <summary>Decides at birth what a creature will leave behind.</summary>
public static class EnemyDrops
{
    const float MostExpProbability = 0.99f;

    /// <summary>How much more experience and material a crowd leaves altogether that drinks have made larger.</summary>
    const float CrowdExp = 1.2f, CrowdMaterial = 1.3f;

    /// <summary>
    /// The ratio scales the amount of experience, or with <paramref name="mulProbability"/> how often it drops; elites
    /// don't care for it.
    /// </summary>
    public static void Add(
        World world, Entity enemy, EntityTemplateHandle template, bool mulProbability, float ratio, float spawnAddRatio,
        bool withMaterials, Random dice)
    {
        EnemyDataConfig variant = template.EnemyDataConfig;
        if (variant.IsElite)
            Pick(variant.DropConfigs, dice)?.SetDropData(world, enemy, 1);
        else if (mulProbability)
            PickByProbability(template, ratio, dice)?.SetDropData(world, enemy, 1);
        else
        {
            if (spawnAddRatio > 0)
                ratio = ratio / (spawnAddRatio + 1) * CrowdExp;
            Pick(variant.DropConfigs, dice)?.SetDropData(world, enemy, ratio);
        }
        if (!withMaterials)
            return;
        if (spawnAddRatio > 0)
            ratio = ratio / (spawnAddRatio + 1) * CrowdMaterial;
        if (ratio > 0)
            PickMaterial(template.EnemyConfig, ratio, dice)?.SetDropData(world, enemy, 1);
    }

    static DropConfig? Pick(List<DropConfig> drops, Random dice) =>
        Weighted.Pick(drops, static drop => drop.Weight, dice);

    static DropConfig? PickByProbability(EntityTemplateHandle template, float ratio, Random dice)
    {
        if (template.DropExpProbability == 0)
            return null;
        float wanted = Math.Clamp(template.DropExpProbability * ratio, 0, MostExpProbability);
        return Weighted.Pick(template.EnemyDataConfig.DropConfigs, (wanted, template.DropSumWeight), static (drop, all) => drop is ExpDropConfig
            ? Math.Max(1, (int)(all.wanted * ((all.DropSumWeight - drop.Weight) / (1 - all.wanted))))
            : drop.Weight, dice);
    }

    static MaterialDropBaseConfig? PickMaterial(EnemyConfig kind, float ratio, Random dice) =>
        Weighted.Pick(kind.MaterialDropBaseConfigs, ratio, static (drop, ratio) => drop is NoneMaterialDropConfig
            ? (int)(drop.Weight / ratio)
            : drop.Weight, dice);
}
