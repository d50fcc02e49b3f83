namespace Vornhald.PlayerData;

/// <summary>When to ask what the player thinks of the game.</summary>
[SavedAs("Vornhald.PlayerData.CommentData")]
public sealed class CommentData
{
    public bool isFromBattleEnd, isFirstClear, isFirstCompoundSuperWeapon, isFirst;
    public DateTime LastPopTime;
    /// <summary>0: never asked; -1: never again.</summary>
    public int NextToSureClickCount;
}
