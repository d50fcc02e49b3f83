namespace Vornhald.Config;

/// <summary>Something to read while the game loads.</summary>
public struct TipConfig
{
    public LocalizedString Title, Content;
}

public sealed partial class TipDatabase
{
    /// <summary>What whoever has been out for some nights knows by now.</summary>
    public List<TipConfig> Beginner = [];
    public List<TipConfig> Universal = [];
}
