namespace Vornhald.PlayerData;

/// <summary>How hard a map is played. Configuration combines them.</summary>
[Flags]
public enum MapMode
{
    None = 0,
    Normal = 1,
    Nightmare = 2,
    Easy = 4,
    Standard = 8,
    Wild = 16,
    /// <summary>All but endless runs.</summary>
    All = 31,
    Endless = 32,
}
