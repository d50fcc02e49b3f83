namespace Vornhald.Config;

public sealed class GetTure : ConditionBaseConfig
{
    public override bool GetConditionFinish() => true;
}

/// <summary>A creature felled the hero in the last battle. What is said then may name {Foe}.</summary>
public sealed class WasFelledCondition : ConditionBaseConfig
{
    public override bool GetConditionFinish() => Account.Instance.LastFoe != Guid.Empty;
}

public sealed class HasCompleteAchievement : ConditionBaseConfig
{
    public Guid AchievementGuid;

    public override bool GetConditionFinish() => Account.Instance.AchievementData.PlayerAchievementDic.Values
        .Any(entries => entries.Exists(entry => entry.Guid == AchievementGuid && entry.AchievementStatus != AchievementStatus.UnComplete));
}

public sealed class HasFinishAchievementCondition : ConditionBaseConfig
{
    public Guid AchievementGuid;

    public override bool GetConditionFinish() => Account.Instance.AchievementData.GetAchievementProgress(AchievementGuid) != AchievementStatus.UnComplete;
}

public sealed class HasWeaponCondition : ConditionBaseConfig
{
    public Guid WeaponGuid;

    public override bool GetConditionFinish() => Account.Instance.WeaponData.GetWeaponItemData(WeaponGuid) != null;
}

public sealed class HasSuperWeaponCondition : ConditionBaseConfig
{
    public Guid WeaponGuid;
    public WeaponEvoType Type;

    public override bool GetConditionFinish() => Account.Instance.StatisticsData.SuperWeaponDic.ContainsKey($"{WeaponGuid}+{(int)Type}");
}

public sealed class HasHeroCondition : ConditionBaseConfig
{
    public Guid HeroGuid;

    public override bool GetConditionFinish() => Account.Instance.HeroData.GetHeroItemData(HeroGuid) != null;
}

public sealed class HasCollectionCondition : ConditionBaseConfig
{
    public Guid CollectionGuid;

    public override bool GetConditionFinish() => Account.Instance.CollectionData.CollectionItemList.Exists(found => found.Item == CollectionGuid);
}

/// <summary>All of these guests have been heard.</summary>
public sealed class FinishAllDialogCondition : ConditionBaseConfig
{
    public List<string> DialogKeyList = [];
    [Needed] public Guid StoryGuid;

    public override bool GetConditionFinish() =>
        Account.Instance.StoryData.Find(StoryGuid) is { } story && DialogKeyList.TrueForAll(story.ItemDialogList.Contains);
}

/// <summary>The player has felled enough creatures of a kind, in as many battles as it takes.</summary>
public sealed class KillTargetEnemyCondition : ConditionBaseConfig
{
    /// <summary>None for whoever <see cref="EnemyIndex"/> means.</summary>
    public Guid EnemyGuid;
    /// <summary>-1 are the elites.</summary>
    public int EnemyIndex = -1;
    [AtLeast(1)] public int KillCount;
    [Needed] public Guid StoryGuid;

    /// <summary>Places in the database move with each new creature, so saves don't count by them.</summary>
    int Key => EnemyGuid == Guid.Empty ? EnemyIndex : BitConverter.ToInt32(EnemyGuid.ToByteArray());

    /// <summary>How many have fallen since it was asked for.</summary>
    public int Killed => Account.Instance.StoryData.Find(StoryGuid)?.KillTargetEnemyDic.GetValueOrDefault(Key) ?? 0;
    public override bool GetConditionFinish() => Killed >= KillCount;

    /// <param name="killed">By the place in the database.</param>
    public void AddKillTargetEnemy(IReadOnlyDictionary<int, int> killed)
    {
        int kind = EnemyGuid == Guid.Empty ? EnemyIndex : Content.Enemies.Values.FindIndex(creature => creature.Guid == EnemyGuid);
        if (killed.TryGetValue(kind, out int count))
            Account.Instance.StoryData.Find(StoryGuid)?.AddKillTargetEnemyDic(Key, count);
    }
}

public sealed class ParkourVictoryCondition : ConditionBaseConfig
{
    public override bool GetConditionFinish() => Account.Instance.StatisticsData.GetStatisticsCount(AchievementDataType.Explore, "ParkourVictory") > 0;
}
