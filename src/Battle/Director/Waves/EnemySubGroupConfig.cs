namespace Vornhald.Battle.Director;

public enum EnemySpawnRefreshType
{
    /// <summary>They are spread evenly over the refresh time.</summary>
    Continuous,
    /// <summary>They come all at once.</summary>
    Instant,
}

/// <summary>Some creatures: which, how many, when, where, and what becomes of them.</summary>
public sealed class EnemySubGroupConfig
{
    public string Comment = "";
    /// <summary>Whom it sends: each creature is one weighted pick among these.</summary>
    public List<EnemyParam> EnemyParams = [];
    /// <summary>Seconds of battle time after the start of the group.</summary>
    [AtLeast(0)] public float Delay;
    [AtLeast(0)] public int TotalCount;
    /// <summary>The group ends only when all of them are gone.</summary>
    public bool WaitAllDead;
    /// <summary>Whoever is left of them dies when the next round starts.</summary>
    public bool DeadInNextGroup;
    /// <summary>Unless something else is said, they come from all sides, from beyond the view, after the hero.</summary>
    public IEnemySpawnCenter EnemySpawnCenter = new RelativeEnemySpawnCenter();
    public IEnemySpawnShape EnemySpawnShape = new OutOfScreenRectangularRingShape { Width = 3 };
    public IEnemySpawnDir EnemySpawnDir = new LockPlayEnemySpawnDir { UpdatePlayerPos = true };
    public EnemySpawnRefreshType RefreshType;
    /// <summary>Seconds over which they are spread, for <see cref="EnemySpawnRefreshType.Continuous"/>.</summary>
    [AtLeast(0)] public float RefreshTime;

    /// <summary>A crowd that comes little by little.</summary>
    public bool IsSteady => RefreshType == EnemySpawnRefreshType.Continuous && RefreshTime > 0 && TotalCount > 0 && !WaitAllDead
        && !EnemyParams.Exists(static param => param.GetEnemyDataConfig().Variant?.IsElite == true);

    /// <summary>Makes the same group with so many creatures within so many seconds.</summary>
    public EnemySubGroupConfig With(int totalCount, float refreshTime)
    {
        var changed = (EnemySubGroupConfig)MemberwiseClone();
        (changed.TotalCount, changed.RefreshTime) = (totalCount, refreshTime);
        return changed;
    }

    /// <summary>Makes the same group with others in the place of some.</summary>
    public EnemySubGroupConfig With(List<Recast> recasts)
    {
        if (!EnemyParams.Exists(param => recasts.Exists(recast => recast.Instead.DataGuid == param.DataGuid)))
            return this;
        var changed = (EnemySubGroupConfig)MemberwiseClone();
        changed.EnemyParams = [.. EnemyParams.SelectMany(param =>
            recasts.Find(recast => recast.Instead.DataGuid == param.DataGuid) is { } recast
                ? recast.Comes.ConvertAll(stand => stand.Times(param.Weight)) : [param])];
        return changed;
    }

    public float MaxTime => Delay + (RefreshType == EnemySpawnRefreshType.Continuous ? RefreshTime : 0);
}

/// <summary>
/// A variant of a kind of creature, as waves name it: "booter.galosh", or "booter.galosh*3" with its weight. The first word is
/// the creature's file. Two Guids do as well.
/// </summary>
public sealed class EnemyParam : IConfigRef
{
    readonly string text = "";

    public EnemyParam() { }
    EnemyParam(string text, int weight) => (this.text, Weight) = (text, weight);

    public static implicit operator EnemyParam(string text) => text.Split('*') switch
    {
        [_] => new(text, 1),
        [_, string weight] when int.TryParse(weight, out int number) => new(text, number),
        _ => throw new FormatException($"\"{text}\" should look like \"booter.galosh\" or \"booter.galosh*3\"."),
    };

    Type IConfigRef.Type => typeof(EnemyDataConfig);
    string IConfigRef.Key => text;
    /// <summary>The name in the text, such as "booter.galosh".</summary>
    internal string Name => text.Split('*')[0];
    internal void Become(EnemyConfig kind, EnemyDataConfig variant) => (Guid, DataGuid) = (kind.Guid, variant.Guid);

    /// <summary>The kind.</summary>
    public Guid Guid;
    /// <summary>The variant of the kind.</summary>
    public Guid DataGuid;
    [AtLeast(0)] public int Weight = 1;

    /// <summary>Makes the same creature so many times as likely.</summary>
    public EnemyParam Times(int weight)
    {
        var changed = (EnemyParam)MemberwiseClone();
        changed.Weight *= weight;
        return changed;
    }

    /// <summary>Either may be missing.</summary>
    public (EnemyConfig? Kind, EnemyDataConfig? Variant) GetEnemyDataConfig()
    {
        EnemyConfig? kind = Content.Enemies.Find(Guid);
        return (kind, kind?.Find(DataGuid));
    }
}
