namespace Vornhald.Config;

/// <summary>Something to read again in peace: a name, and up to three pictures, left, right and before them.</summary>
public class HelpEntryConfig
{
    [Needed] public LocalizedString Name;
    public LocalizedString Words;
    public List<AssetRef> Pictures = [];
}

/// <summary>A page of the help.</summary>
public sealed class HelpTopicConfig : HelpEntryConfig
{
    /// <summary>The class of the form that it is about; without that form there is no such page.</summary>
    public string Screen = "";
    public List<HelpEntryConfig> Entries = [];
}
