namespace Vornhald.Battle.Core;

/// <summary>How a map is played. The numbers are saved.</summary>
[Flags, SavedAs("Vornhald.PlayerData.MapMode")]
public enum MapMode
{
    None = 0,
    Normal = 1,
    Nightmare = 2,
    Easy = 4,
    Standard = 8,
    Wild = 16,
    Endless = 32,
    CharacterExp = 64,
    WeaponPart = 128,
    All = Normal | Nightmare | Easy | Standard | Wild,
}

public enum MapSpeedMode { Speed1X, Speed2X }
