namespace Vornhald.Config;

/// <summary>The reset after which something can be bought again.</summary>
public enum RefreshCycle { Never, Day, Week, Month }
public enum PassType { Gold, Crystal }
public enum ProductRecommendType { GiftPack, MonthCard, Currency }

/// <summary>Where in the game a rewarded video is offered.</summary>
public enum AdPlaceId
{
    Reborn, RefreshWeaponPart, ResultDoubleCoin, ExtraLottery, TrialHero, WeaponPartUnlock, GlobalEnhancementUpgrade,
    TimeLimitedReinforcement, ExchangeTicket, SwitchWeapon, Magnet, ExtraBartend, FreeBartend, FormulaExtraBartend, UnknownBox,
    StoreRefresh, StoreBindDiamond, StoreRefreshTicket, StoreRebornTicket, ActivityStore, ActivitySignUp, StoreDoubleCoinTicket,
    BossStoreRefreshTimes, BlindBoxFreeGet, ContractReturn, SummerDrink, RightAdTips_Coin, RightAdTips_CubicCrystal,
    RightAdTips_Stamp, RightAdTips_HeroExp, RightAdTips_PetExp, RightAdTips_AirDropBox, RightAdTips_BindDiamond,
}

/// <summary>Something the store sells. What costs cash is a product of the platform's store.</summary>
public abstract class StoreItemOverSeaBaseConfig : BaseSerializedConfig
{
    [Needed] public LocalizedString PropName;
    public LocalizedString Desc, PropType;
    /// <summary>How often it can be bought until the next reset of its cycle; -1 is without end.</summary>
    [AtLeast(-1)] public int MaxBuyTimes = -1;
    [AtLeast(0)] public int Price;
    public CurrencyType CurrencyType;
    /// <summary>The id of the product in the platform's store.</summary>
    public string StoreId = "";
    public ProductKind ProductType;
    public int AccumulatedRechargeNum;
    public RefreshCycle PropRefreshCycle;
    public bool CurrentHide;
}

public sealed class StoreItemOverSeaCommonPropConfig : StoreItemOverSeaBaseConfig
{
    public required RewardBaseConfig Prop;
    /// <summary>Costs a rewarded video, and its price where there are none.</summary>
    public bool IsAdPay;
    public AdPlaceId AdPlaceId;
}

public sealed class StoreItemOverSeaCurrencyConfig : StoreItemOverSeaBaseConfig
{
    public required RewardBaseConfig Reward;
    /// <summary>Comes with the first purchase.</summary>
    public RewardBaseConfig? ExtraReward;
    public AssetRef Icon;
    public LocalizedString Name;
    public bool IsLast;
}

public partial class StoreItemOverSeaGiftPackConfig : StoreItemOverSeaBaseConfig
{
    public List<RewardBaseConfig> PropList = [];
    public AssetRef PackImage;
}

/// <summary>Rewards without videos, for good. Offered where there are any.</summary>
public sealed class StoreItemOverSeaNoAdsConfig : StoreItemOverSeaGiftPackConfig;

public sealed class StoreItemOverSeaPassConfig : StoreItemOverSeaGiftPackConfig
{
    public PassType PassType;
    public int ExtraLevel;
}

public sealed partial class StoreItemOverSeaSkinConfig : StoreItemOverSeaBaseConfig
{
    public Guid HeroGuid, SkinGuid;
    public bool IsNew;

    public LocalizedString HeroName => Content.Heroes.Find(HeroGuid)!.Name;
    public HeroSkinRewardConfig Reward() => new(HeroGuid, SkinGuid);
}

public sealed class StoreItemOverSeaCurrencyExchangConfig : BaseSerializedConfig
{
    public CurrencyType OriginCurrency, TargetCurrency;
    [AtLeast(0.001)] public float Rate;
    [AtLeast(1)] public int MinExchangeNum;
}

/// <summary>A page of things that are exchanged.</summary>
public sealed class PropExchangeList
{
    public LocalizedString ListName;
    public Guid Guid;
    public bool IsDefaultOpen;
    public List<StoreItemOverSeaCommonPropConfig> PropList = [];
}

public sealed class StoreItemOverSeaCommonPropDataBase : SerializedDatabase<StoreItemOverSeaCommonPropConfig>
{
    public List<PropExchangeList> PropExchangeLists = [];
    /// <summary>What surprises turn out to be.</summary>
    public List<RewardAndWeight> UnKnowBoxWeightList = [];
}

public sealed class StoreItemOverSeaCurrencyDataBase : SerializedDatabase<StoreItemOverSeaCurrencyConfig>;
public sealed class StoreItemOverSeaGiftPackDataBase : SerializedDatabase<StoreItemOverSeaGiftPackConfig>;
public sealed class StoreItemOverSeaSkinDataBase : SerializedDatabase<StoreItemOverSeaSkinConfig>;
public sealed class StoreItemOverSeaCurrencyExchangeDataBase : SerializedDatabase<StoreItemOverSeaCurrencyExchangConfig>;

/// <summary>An offer that the hall shows once a day, and the shop on its first page.</summary>
public sealed partial class ProductRecommendOverseaConfig : BaseSerializedConfig
{
    /// <summary>The name by which whoever writes content knows the offer.</summary>
    public string ShowName = "";
    public ConfigRef<StoreItemOverSeaBaseConfig> Product;
    public ProductRecommendType ProductType;
    public LocalizedString Desc;
}

public sealed class ProductRecommendOverseaDatabase : SerializedDatabase<ProductRecommendOverseaConfig>;

/// <summary>What an offer costs where no video pays for it.</summary>
public sealed class HousePriceConfig : BaseSerializedConfig
{
    public AdPlaceId Offer;
    [AtLeast(1)] public int Price = 1;
    public CurrencyType CurrencyType;
}

public sealed class HousePriceDatabase : SerializedDatabase<HousePriceConfig>
{
    /// <summary>The numbers of nights after which gifts in coins, where they grow, are worth as much again as at first.</summary>
    public List<int> GiftsGrowAfter = [];
}

/// <summary>Thanks for so many points of purchases.</summary>
public sealed class AccumulatedRechargeConfig : LocSerializedConfig
{
    [AtLeast(1)] public int NeedNum;
    public List<RewardBaseConfig> Rewards = [];
}

public sealed class AccumulatedRechargeDatabase : SerializedDatabase<AccumulatedRechargeConfig>;
