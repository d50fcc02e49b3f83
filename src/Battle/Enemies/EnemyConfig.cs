using System.Text.Json.Serialization;

namespace Vornhald.Battle.Enemies;

/// <summary>A kind of creature: its picture and body. What it can do and stand is up to its variants.</summary>
public sealed class EnemyConfig : UnitConfig, IJsonOnDeserialized
{
    public string Comment = "";
    /// <summary>Whoever came to the game later stands behind the others: an interrupted night counts the fallen by their places.</summary>
    public int Place;
    /// <summary>How near others may come, before scaling.</summary>
    [AtLeast(0)] public float Radius;
    public float Height;
    /// <summary>Where shots hit, before scaling.</summary>
    [Needed] public ColliderShape2D ColliderShape2D;
    public int LayerOrder;
    /// <summary>How white a hit makes it.</summary>
    public float MaxWhiteProgress = 1;
    /// <summary>It strikes from another point than its feet.</summary>
    public bool HasAttackOffset;
    public Vector2 AttackOffset;
    public bool AttackOffsetRotateWithEntity;
    /// <summary>The offset shifts its depth, too.</summary>
    public bool AttackZOffset;
    public List<EnemyDataConfig> EnemyDataConfigs = [];
    /// <summary>Variants for endless runs.</summary>
    public List<EnemyDataConfig> EndlessEnemyDataConfigs = [];
    public List<MaterialDropBaseConfig> MaterialDropBaseConfigs = [];
    /// <summary>Particles that must be loaded for it.</summary>
    public HashSet<int> ParticleIds = [];

    /// <summary>The drawing that screens show.</summary>
    public AssetRef Drawing => new(SpriteReference + "@2");

    /// <summary>A variant may be like one that stands before it.</summary>
    void IJsonOnDeserialized.OnDeserialized()
    {
        foreach (EnemyDataConfig variant in EnemyDataConfigs.Where(static variant => variant.Like != ""))
        {
            variant.TakeAfter(EnemyDataConfigs.TakeWhile(other => other != variant).FirstOrDefault(other => other.Name == variant.Like)
                ?? throw new FormatException($"Before the variant \"{variant.Name}\" stands none with the name \"{variant.Like}\"."));
        }
    }

    public List<EnemyDataConfig> Variants => [.. EnemyDataConfigs, .. EndlessEnemyDataConfigs];
    public EnemyDataConfig? Find(Guid variant) =>
        EnemyDataConfigs.Concat(EndlessEnemyDataConfigs).FirstOrDefault(data => data.Guid == variant);
}

/// <summary>All kinds of creatures.</summary>
public sealed class EnemyDatabase : SerializedDatabase<EnemyConfig>
{
    /// <summary>Buffs that everybody learns to withstand in an endless run, loop by loop.</summary>
    public List<BuffKind> AllIgnoreBuffList = [];
    public List<IgnoreBuffListConfig> IgnoreBuffListConfigs = [];

    protected override int PlaceOf(EnemyConfig kind) => kind.Place;
}
