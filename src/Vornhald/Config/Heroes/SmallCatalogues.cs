namespace Vornhald.Config;

/// <summary>A curiosity found on a map.</summary>
public sealed class CollectionConfig : LocSerializedConfig
{
    public AssetRef Icon;
    public LocalizedString Desc;
    public bool Ignore;
    /// <summary>Its look on the ground.</summary>
    public SpriteSheetParticleValue ParticleId;
}

public sealed class CollectionDatabase : SerializedDatabase<CollectionConfig>;

/// <summary>A record for the record player of the hall.</summary>
public abstract partial class CdBaseConfig : LocSerializedConfig
{
    public AssetRef IconReference;
    /// <summary>The music on it.</summary>
    public string BgmEventReference = "";
    public bool Ignore;
    public LocalizedString Desc;
}

/// <summary>Lies on a map, once.</summary>
public sealed class PickUpCdConfig : CdBaseConfig
{
    public Guid MapGuid;
    public List<LocalizedString> LocalList = [];
}

/// <summary>Put together from pieces that victories give.</summary>
public sealed class FragmentCdConfig : CdBaseConfig
{
    public int Target;
    public List<Guid> MapList = [];
    public List<LocalizedString> LocalList = [];
}

/// <summary>There from the start.</summary>
public sealed class NoNeedUnlockCdConfig : CdBaseConfig;

public sealed class CoinUnlockCdConfig : CdBaseConfig
{
    public int Coin;
}

public sealed class CDDatabase : SerializedDatabase<CdBaseConfig>;

public sealed class MedalConfig : LocSerializedConfig
{
    public AssetRef IconReference;
    public LocalizedString Desc;
    public string ExtraInfo = "";
    public int HonorPoint;
}

public sealed class MedalDatabase : SerializedDatabase<MedalConfig>;

/// <summary>What others see of a player on the boards.</summary>
public sealed class PlayerCardConfig : LocSerializedConfig
{
    public AssetRef PlayerCardIcon, CardRefrence;
    public LocalizedString Desc;
}

public sealed class PlayerCardDatabase : SerializedDatabase<PlayerCardConfig>;

public sealed class MailSenderConfig : LocSerializedConfig
{
    /// <summary>By which mails name their sender.</summary>
    public string KeyName = "";
    public AssetRef IconReference;
}

public sealed class MailSenderDatabase : SerializedDatabase<MailSenderConfig>
{
    public MailSenderConfig? FindByKey(string keyName) => Source.Find(sender => sender.KeyName == keyName);
}

public sealed class PetExpItemConfig : LocSerializedConfig
{
    public AssetRef IconReference;
    public LocalizedString Desc;
    public PropRarity Rarity;
    public float Exp;
}

public sealed class PetExpItemsDatabase : SerializedDatabase<PetExpItemConfig>;

/// <summary>Pictures that rewards and screens share.</summary>
public sealed class SpriteSheetDatabase
{
    public AssetRef CoinIconSprite, DiamondSprite, BindDiamondIconSprite, RebornTicketIconSprite, RefreshTicketIconSprite,
        DoubleCoinTicketIconSprite, RandomMaterialIconSprite, RandomPropIconSprite, RandomOrnamentIconSprite;
}

/// <summary>Something to read while the game loads.</summary>
public struct TipConfig
{
    public LocalizedString Title, Content;
}

public sealed partial class TipDatabase
{
    public List<TipConfig> Universal = [];
}
