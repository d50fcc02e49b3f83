namespace Vornhald.Config;

public sealed class MedalConfig : LocSerializedConfig
{
    [Needed] public AssetRef IconReference;
    [Needed] public LocalizedString Desc;
    public string ExtraInfo = "";
    public int HonorPoint;
}

public sealed class MedalDatabase : SerializedDatabase<MedalConfig>;

/// <summary>What others see of a player on the boards.</summary>
public sealed class PlayerCardConfig : LocSerializedConfig
{
    [Needed] public AssetRef PlayerCardIcon;
    public AssetRef CardRefrence;
    [Needed] public LocalizedString Desc;
}

public sealed class PlayerCardDatabase : SerializedDatabase<PlayerCardConfig>;
