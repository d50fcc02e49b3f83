namespace Vornhald.Battle.Director;

/// <summary>Sub-groups that start together.</summary>
public abstract class BaseEnemyGroupConfig
{
    public string Comment = "";
    /// <summary>Scales what the creatures drop.</summary>
    [AtLeast(0)] public float Ratio = 1;
    /// <summary>The ratio changes how often experience drops instead of how much.</summary>
    public bool MulProbability;
    public List<EnemySubGroupConfig> EnemySubGroupConfigs = [];

    /// <summary>Seconds until the last of its creatures has come.</summary>
    public float MaxTime => EnemySubGroupConfigs.Count == 0 ? 0 : EnemySubGroupConfigs.Max(static group => group.MaxTime);
    /// <summary>Every creature that it can bring, some of them several times.</summary>
    public IEnumerable<EnemyParam> EnemyParams => EnemySubGroupConfigs.SelectMany(static group => group.EnemyParams);
}

/// <summary>A round of the battle.</summary>
public sealed class EnemyGroupConfig : BaseEnemyGroupConfig
{
    /// <summary>The music rises with it.</summary>
    public int StageIndex;
    /// <summary>In an endless run it comes only in the loops of <see cref="UseLoop"/>.</summary>
    public bool PartLoopUse;
    /// <summary>First and last loop; -1 as last is for ever.</summary>
    public Int2 UseLoop;

    /// <summary>Makes the same round with others in the place of some.</summary>
    public EnemyGroupConfig With(List<Recast> recasts)
    {
        var changed = (EnemyGroupConfig)MemberwiseClone();
        changed.EnemySubGroupConfigs = EnemySubGroupConfigs.ConvertAll(group => group.With(recasts));
        return changed;
    }

    /// <summary>
    /// Makes the same round with so many creatures a second, which leave as much together. Those who come at once and elites are as
    /// many as before.
    /// </summary>
    /// <param name="seconds">Seconds for which they go on coming at least.</param>
    public EnemyGroupConfig With(float pace, float seconds = 0)
    {
        int all = EnemySubGroupConfigs.Sum(static group => group.TotalCount),
            steady = EnemySubGroupConfigs.Where(static group => group.IsSteady).Sum(static group => group.TotalCount);
        if (steady == 0)
            return this;
        float more = (pace * MaxTime - all + steady) / steady;
        var changed = (EnemyGroupConfig)MemberwiseClone();
        changed.Ratio *= all / (pace * MaxTime);
        changed.EnemySubGroupConfigs = EnemySubGroupConfigs.ConvertAll(group => !group.IsSteady ? group
            : group.With((int)MathF.Round(group.TotalCount * more * Math.Max(1, seconds / group.RefreshTime)), Math.Max(seconds, group.RefreshTime)));
        return changed;
    }

    public bool IsUsedIn(int loop) => !PartLoopUse || UseLoop.X <= loop && (loop <= UseLoop.Y || UseLoop.Y == -1);
}

/// <summary>Creatures that come beside the round.</summary>
public sealed class AsyncEnemyGroupConfig : BaseEnemyGroupConfig
{
    /// <summary>The rounds in which it may start.</summary>
    public Int2 RoundRange;
}
