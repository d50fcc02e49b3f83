namespace Vornhald.Config;

/// <summary>How a map, hero, look, weapon or part becomes the player's.</summary>
public abstract class LockStateConfig;

/// <summary>Owned from the start.</summary>
public sealed class NoNeedUnlockConfig : LockStateConfig;

/// <summary>Found somewhere else; the text says where.</summary>
public sealed class OtherUnlockConfig : LockStateConfig
{
    public LocalizedString UnlockString;
}
