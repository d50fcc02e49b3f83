namespace Vornhald.Config;

/// <summary>Something to read while the game loads.</summary>
public struct TipConfig
{
    public LocalizedString Title, Content;
}

public sealed partial class TipDatabase
{
    public List<TipConfig> Universal = [];
}
