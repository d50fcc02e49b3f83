namespace Vornhald.Config;

/// <summary>A letter of a neighbour, and what lies in it.</summary>
public sealed class LetterConfig : LocSerializedConfig
{
    [Needed] public LocalizedString Desc;
    /// <summary>The key of the sender.</summary>
    public string From = "";
    [Needed] public RewardBaseConfig? Gift;
}

public sealed class LetterDatabase : SerializedDatabase<LetterConfig>;
