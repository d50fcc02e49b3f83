namespace Vornhald.Config;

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
