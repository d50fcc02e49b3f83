namespace Vornhald.Config;

/// <summary>How a map, hero, look, weapon or part becomes the player's.</summary>
public abstract class LockStateConfig;

/// <summary>The player owns it from the start.</summary>
public sealed class NoNeedUnlockConfig : LockStateConfig;

public sealed class CoinUnlockStateConfig : LockStateConfig
{
    [AtLeast(0)] public int UnlockCoin;
}

public sealed class MaterialAndCoinUnlockStateConfig : LockStateConfig
{
    public ItemNeeds ItemNeeds = new();
}

public sealed class AchievementUnlockStateConfig : LockStateConfig
{
    /// <summary>The Guid of the achievement.</summary>
    public Guid Guid;
}

/// <summary>A victory at another place opens it.</summary>
public sealed class VictoryUnlockStateConfig : LockStateConfig
{
    public ConfigRef<MapConfig> Map;
    public MapMode MapMode = MapMode.Easy;
}

/// <summary>It is found somewhere else; the text says where.</summary>
public sealed class OtherUnlockConfig : LockStateConfig
{
    public LocalizedString UnlockString;
}
