namespace Vornhald.Config;

/// <summary>One level of a lasting improvement. The first one describes how it is without.</summary>
public sealed class EnhancementItemConfig<T>
{
    public LocalizedString Desc;
    public required T Value;
}

/// <summary>An improvement that is bought once and works in every battle.</summary>
public abstract class GlobalEnhancementConfig : LocSerializedConfig
{
    /// <summary>The improvement that makes all nights harder.</summary>
    public static readonly Guid Difficulty = new("b7c17756-4cff-4373-a490-c08cde7fc971");

    [Needed] public AssetRef IconReference;
    [AtLeast(0)] public int CoinCost;
    public List<MaterialParam> MaterialNeedNum = [];
    public bool NeedUnlock;
    /// <summary>The achievement that unlocks it.</summary>
    public Guid AchievementGuid;

    public abstract int MaxLevel { get; }
    public abstract LocalizedString GetLevelDesc(int level);
    /// <summary>Levels that don't exist count as the nearest one that does.</summary>
    public abstract void InvokeLevelValue(int level, BattleContext battle, Entity hero, Entity weapon);
}

public abstract class GlobalEnhancementConfig<T> : GlobalEnhancementConfig
{
    public List<EnhancementItemConfig<T>> LevelConfigList = [];

    public sealed override int MaxLevel => LevelConfigList.Count;
    public sealed override LocalizedString GetLevelDesc(int level) => At(level).Desc;
    protected EnhancementItemConfig<T> At(int level) => LevelConfigList[Math.Clamp(level, 0, LevelConfigList.Count - 1)];
}

/// <summary>Changes a number of every weapon.</summary>
public class StatModiferGlobalEnhancementConfig : GlobalEnhancementConfig<StatModifer>
{
    public sealed override void InvokeLevelValue(int level, BattleContext battle, Entity hero, Entity weapon)
    {
        if (battle.World.Has<EquipmentData>(weapon))
            battle.World.Get<EquipmentData>(weapon).Modify(At(level).Value);
    }
}

/// <summary>Gives the hero something.</summary>
public class StatEntryGlobalEnhancementConfig : GlobalEnhancementConfig<StatEntry>
{
    public sealed override void InvokeLevelValue(int level, BattleContext battle, Entity hero, Entity weapon) => At(level).Value.Invoke(battle, hero);
}

// The two kinds by the names of both editions.
public sealed class StatModiferGlobalEnhancementOverSeaConfig : StatModiferGlobalEnhancementConfig;
public sealed class StatEntryGlobalEnhancementOverSeaConfig : StatEntryGlobalEnhancementConfig;
public sealed class MechanicsGlobalEnhancementConfig : StatEntryGlobalEnhancementConfig;
public sealed class MechanicsGlobalEnhancementOverSeaConfig : StatEntryGlobalEnhancementConfig;

/// <summary>Three assets, found by their names: for the hero, for weapons, and for the rules.</summary>
public sealed class GlobalEnhancementOverSeaDatabase : SerializedDatabase<GlobalEnhancementConfig>
{
    public const string Player = "PlayerGlobalEnhancementOverSeaDatabase", Equipment = "EquipmentGlobalEnhancementOverSeaDatabase",
        Function = "FunctionEnhancementOverSeaDatabase";
}

/// <summary>A patron of the first edition, and the improvements by which he thanks for coins.</summary>
public sealed class GlobalEnhancementDatabase : SerializedDatabase<GlobalEnhancementConfig>
{
    public AssetRef GodImage;
    public LocalizedString GodName, GodDesc;
    public int Cost, LevelAddCost;
}

public sealed class SkillGradeInfo
{
    public List<ConfigRef<GlobalEnhancementConfig>> Skills = [];
}

/// <summary>The rows in which the screen shows the improvements.</summary>
public sealed class GlobalEnhancementOverSeaSkillTree
{
    public List<SkillGradeInfo> LevelConfig = [];
}
