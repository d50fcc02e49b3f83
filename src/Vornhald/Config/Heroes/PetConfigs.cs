namespace Vornhald.Config;

public enum AttributeRarity { White, Blue, Purple, Gold }

/// <summary>A pet: how it moves, and the traits it may have. What it can do is up to its kind.</summary>
public abstract class PetBaseConfig : LocSerializedConfig
{
    public AssetRef IconReference, PictureReference;
    /// <summary>Its drawing in a battle, and where it stands in it.</summary>
    public AssetRef SpriteReference;
    public Vector2 Pivot = new(0.5f, 0);
    public LocalizedString Desc;
    /// <summary>World units a second, and seconds of one walk, from the least to the most.</summary>
    public Vector2 SpeedRange, ColdDownRange;
    /// <summary>Farther from the hero it runs back.</summary>
    public float MaxRange;
    public List<ConfigRef<PetAttributeBaseConfig>> AttributeList = [];
    public Dictionary<AttributeRarity, int> AttributeWeightDic = [];
    /// <summary>What it takes to leave each level.</summary>
    public List<List<MaterialParam>> MaterialList = [];
    public bool NoActiveSkill, DelayedSkill, MoveWhenSkill;
    public LocalizedString SkillName;
    /// <summary>One for each level.</summary>
    public List<LocalizedString> SkillDescList = [];
    public List<float> SkillColdDownTime = [], SkillTime = [];

    /// <summary>The pet uses its skill.</summary>
    public abstract void SkillInvoke(BattleContext battle, Entity pet);

    public int Weight(PetAttributeBaseConfig? attribute) =>
        attribute == null ? 0 : AttributeWeightDic.GetValueOrDefault(attribute.Rarity);
}

/// <summary>A trait of a pet.</summary>
public sealed class PetAttributeBaseConfig : LocSerializedConfig
{
    public AssetRef IconReference;
    public LocalizedString Desc;
    public AttributeRarity Rarity;
    public List<StatEntry> StatEntryList = [];
    public List<StatModifer> StatModiferList = [];
}

public sealed class PetsDatabase : SerializedDatabase<PetBaseConfig>
{
    /// <summary>To leave level 1, level 2, and any higher one.</summary>
    public List<int> LevelUpExp = [0, 0, 0];
    public int ResetPrice;
    /// <summary>In place of a pet that the player has already.</summary>
    public List<RewardBaseConfig> OwnPetReward = [];
}

public sealed class PetAttributesDatabase : SerializedDatabase<PetAttributeBaseConfig>
{
    public AssetRef BlackBgIcon, BlueBgIcon, PurpleBgIcon, GoldBgIcon;
}
