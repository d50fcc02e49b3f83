namespace Vornhald.Battle.Director;

/// <summary>The template of a variant of a creature: each one that appears is a copy of it.</summary>
public sealed class EntityTemplateHandle
{
    public EntityTemplateHandle(EnemyConfig kind, EnemyDataConfig variant)
    {
        EnemyConfig = kind;
        EnemyDataConfig = variant;
        DropSumWeight = variant.DropConfigs.Sum(static drop => drop.Weight);
        if (DropSumWeight > 0 && variant.DropConfigs.OfType<ExpDropConfig>().FirstOrDefault() is { } exp)
            DropExpProbability = (float)exp.Weight / DropSumWeight;
    }

    public EnemyConfig EnemyConfig { get; }
    public EnemyDataConfig EnemyDataConfig { get; }
    public int DropSumWeight { get; }
    /// <summary>How likely it drops experience.</summary>
    public float DropExpProbability { get; }
    public required EntityTemplate Value { get; set; }
}
