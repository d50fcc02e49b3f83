namespace Vornhald.Config;

/// <summary>A record for the record player of the hall.</summary>
public abstract partial class CdBaseConfig : LocSerializedConfig
{
    [Needed] public AssetRef IconReference;
    /// <summary>The music on it.</summary>
    [Needed] public string BgmEventReference = "";
    public bool Ignore;
    [Needed] public LocalizedString Desc;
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
    [AtLeast(1)] public int Target;
    public List<Guid> MapList = [];
    public List<LocalizedString> LocalList = [];
}

/// <summary>A record that everybody has from the start.</summary>
public sealed class NoNeedUnlockCdConfig : CdBaseConfig;

public sealed class CoinUnlockCdConfig : CdBaseConfig
{
    [AtLeast(0)] public int Coin;
}

public sealed class CDDatabase : SerializedDatabase<CdBaseConfig>;
