namespace Vornhald.Game;

/// <summary>The messages between screens, and from the battle to them. <see cref="TavernNews"/> has those of the tavern.</summary>
public static class UIMessageKey
{
    /// <summary>Something in the battle to point at.</summary>
    public static readonly UIMessage<Entity> CreateItemIndicator = new();
    public static readonly UIMessage<BattleResult> BattleEnd = new();
    public static readonly UIMessage<Entity> CreateBoss = new();
    public static readonly UIMessage RefreshWeaponItem = new();
    public static readonly UIMessage ShowMagnetAdReward = new();
    /// <summary>The hero has taken a prop that helps for a while.</summary>
    public static readonly UIMessage<(LastingPropConfig Prop, float Seconds)> UseProp = new();
    /// <summary>A pet has come along.</summary>
    public static readonly UIMessage<Entity> CreatePetTip = new();
    public static readonly UIMessage SyncPlayerCard = new();
    public static readonly UIMessage UpdateStoreActivityItemDataEventItem = new();
    /// <summary>The find that was touched.</summary>
    public static readonly UIMessage<MapFind> ShowDropGroup = new();
    public static readonly UIMessage RefreshEndlessRound = new();
    /// <summary>A lesson has given him something for the screen below.</summary>
    public static readonly UIMessage LessonGift = new();
    public static readonly UIMessage RefreshHeroManageUIForm = new();
    public static readonly UIMessage IAPBuyComplete = new();
    public static readonly UIMessage SupplyBoxUIFormRefreshMoneyArea = new();
    public static readonly UIMessage RefreshGlobalEnhancementSkill = new();
    public static readonly UIMessage CloseNoticeBoard = new();
    public static readonly UIMessage RefreshPassOverReward = new();
    /// <summary>Whether the cart has reached its goal.</summary>
    public static readonly UIMessage<bool> EscortEnd = new();
}
