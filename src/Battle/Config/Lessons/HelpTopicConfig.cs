namespace Vornhald.Config;

/// <summary>Something to read again in peace: a name, and up to three pictures, left, right and before them.</summary>
public class HelpEntryConfig
{
    [Needed] public LocalizedString Name;
    public LocalizedString Words;
    public List<AssetRef> Pictures = [];
    /// <summary>The class of the form that it is about. Nobody reads of what he can't open yet.</summary>
    public string Screen = "";
}

/// <summary>A page of the help.</summary>
public sealed class HelpTopicConfig : HelpEntryConfig
{
    public List<HelpEntryConfig> Entries = [];
}
