namespace Vornhald.Config;

// Content is shared with other editions of the game: phones, which place people and pictures elsewhere, and the first
// edition, which had waves, parts and improvements of its own. What only those look at stands here, so that their files can
// be loaded too. Nothing in this edition reads it.

public abstract partial class CdBaseConfig
{
    public string BankAssetReference = "";
}

public sealed partial class BlindBoxConfig
{
    public List<RewardAndWeight> CopyItemsList = [];
    public List<RewardBaseConfig> ShowItemsList = [];
    public bool IsOrnamentBlindBox;
}

public sealed partial class BlindBoxDataBase
{
    public AssetRef BlindBoxOnceTemplate, BlindBoxTenTemplate;
}

public sealed partial class SupplyBoxDataBase
{
    public AssetRef OnceTemplate, TenTemplate, SupplyBoxTemplate;
}

public sealed partial class SellHeroSkinConfig
{
    public Vector3 StorePos, ActivityStorePreviewPos, StorePreViewPos;
    public float StoreScale = 1, StorePreViewScale = 1;
}

public sealed partial class StoreItemOverSeaSkinConfig
{
    public Vector3 StorePos, HomePagePos;
    public float StoreScale = 1, HomePageScale = 1;
    public LocalizedString HomePageDesc;
}

public partial class StoreItemOverSeaGiftPackConfig
{
    public LocalizedString GiftPackName;
    public bool IsMonthlySubscription;
}

public sealed partial class ProductRecommendOverseaConfig
{
    public List<RewardBaseConfig> ShowRewardWhenMonthCard = [];
}

public sealed partial class DrinkActivityContentConfig
{
    public AssetRef DrinkItemTemplate;
}

public sealed partial class SpringRedPacket
{
    public AssetRef RedPacketOpenEffectTemplate, TreasureChestTemplate;
}

public sealed partial class DialogDatabase
{
    public List<string> ExtraNpcKeyList = [];
}

/// <summary>What lies behind a set of first tasks.</summary>
public enum RewardBgType { Pet, Hero, Weapon, Ticket, BoxTicket, ManyBoxTicket }

public sealed partial class NoviceGuidanceTaskConfig
{
    public RewardBgType RewardImage;
}

public sealed partial class DaysSignInOverSeaConfig
{
    /// <summary>Players of later versions get something else for a hero.</summary>
    public bool IsHero;
    public RewardBaseConfig? NewVersionReward;
}

public sealed partial class CreateNpcInBar
{
    public Vector3 PCHallPos;
}

/// <summary>Looks that a store sells as one package.</summary>
public sealed class DLCConfig : LocSerializedConfig
{
    public uint AppId;
    public LocalizedString Desc;
    public List<HeroSkinConfig> Content = [];
}

public sealed class DLCDatabase : SerializedDatabase<DLCConfig>
{
    public Dictionary<string, uint> DLCIdDic = [];
}

/// <summary>A day of the calendar that the first edition had.</summary>
public sealed class SignInReward
{
    public RewardBaseConfig? signInConfg;
    public int curAwardIndex;
}
