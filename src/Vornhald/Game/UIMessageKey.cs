namespace Vornhald.Game;

/// <summary>
/// The messages between screens, battle and components. The payload of each is an agreement of its senders and
/// receivers; keys without a remark carry none.
/// </summary>
public static class UIMessageKey
{
    /// <summary>All that is counted by the day, the week or the month has begun anew.</summary>
    public const string DayBegan = nameof(DayBegan);
    /// <summary>The battle entity to point at.</summary>
    public const string CreateItemIndicator = nameof(CreateItemIndicator);
    /// <summary>The place of the hall that the hero has entered.</summary>
    /// <summary>The place of the hall that the hero has left, or null.</summary>
    /// <summary>The battle's result.</summary>
    public const string BattleEnd = nameof(BattleEnd);
    public const string EndLessBattleStart = nameof(EndLessBattleStart);
    /// <summary>The boss.</summary>
    public const string CreateBoss = nameof(CreateBoss);
    public const string RefreshWeaponItem = nameof(RefreshWeaponItem);
    public const string RefreshTimeLimitedReinforcement = nameof(RefreshTimeLimitedReinforcement);
    public const string RefreshExchangeTicketBtn = nameof(RefreshExchangeTicketBtn);
    public const string UpdateCloudSaveStatus = nameof(UpdateCloudSaveStatus);
    public const string ShowMagnetAdReward = nameof(ShowMagnetAdReward);
    /// <summary>The prop that the hero has taken, when it helps for a while.</summary>
    public const string UseProp = nameof(UseProp);
    /// <summary>The battle entity of a pet that has come along.</summary>
    public const string CreatePetTip = nameof(CreatePetTip);
    public const string RefreshAirDropProps = nameof(RefreshAirDropProps);
    /// <summary>The form that sends it.</summary>
    public const string CloseBartendAnimation = nameof(CloseBartendAnimation);
    /// <summary>The chosen look of a hero, or null.</summary>
    public const string UpdateHeroPreview = nameof(UpdateHeroPreview);
    public const string ClearLiquorIcon = nameof(ClearLiquorIcon);
    public const string ShowLiquorIcon = nameof(ShowLiquorIcon);
    /// <summary>The form that sends it.</summary>
    public const string CloseLuckySignButton = nameof(CloseLuckySignButton);
    public const string SyncPlayerCard = nameof(SyncPlayerCard);
    public const string OpenChristmasActivity = nameof(OpenChristmasActivity);
    /// <summary>The goods of the activity.</summary>
    public const string UpdateStoreActivityItemDataEventItem = nameof(UpdateStoreActivityItemDataEventItem);
    /// <summary>The entry that stays open.</summary>
    public const string CloseMapDropGroup = nameof(CloseMapDropGroup);
    /// <summary>The entry and the number of its group.</summary>
    public const string ShowDropGroup = nameof(ShowDropGroup);
    public const string RefreshEndlessRound = nameof(RefreshEndlessRound);
    public const string BuyFateCard = nameof(BuyFateCard);
    public const string RefreshOverseasPartManageItem = nameof(RefreshOverseasPartManageItem);
    /// <summary>A lesson has given him something for the screen below.</summary>
    public const string LessonGift = nameof(LessonGift);
    /// <summary>The hero's Guid.</summary>
    public const string RefreshHeroManageUIForm = nameof(RefreshHeroManageUIForm);
    /// <summary>The id of the product.</summary>
    public const string IAPBuyComplete = nameof(IAPBuyComplete);
    /// <summary>The box and the number of its page.</summary>
    public const string SupplyBoxUIFormShowBoxDetail = nameof(SupplyBoxUIFormShowBoxDetail);
    /// <summary>The beginner's box, or null.</summary>
    public const string SupplyBoxUIFormNeedReloadBox = nameof(SupplyBoxUIFormNeedReloadBox);
    public const string SupplyBoxUIFormRefreshMoneyArea = nameof(SupplyBoxUIFormRefreshMoneyArea);
    /// <summary>The chosen weapon.</summary>
    public const string HeroPreviewUIFormFreshWeapon = nameof(HeroPreviewUIFormFreshWeapon);
    /// <summary>The Guid of the goods.</summary>
    public const string StoreOverSeaBuyComplete = nameof(StoreOverSeaBuyComplete);
    public const string RefreshGlobalEnhancementSkill = nameof(RefreshGlobalEnhancementSkill);
    /// <summary>The ornament.</summary>
    public const string RefreshOrnamentHighLight = nameof(RefreshOrnamentHighLight);
    public const string RefreshOrnamentHeroIcon = nameof(RefreshOrnamentHeroIcon);
    public const string RefreshOverseasHeroItem = nameof(RefreshOverseasHeroItem);
    public const string RefreshGoldPass = nameof(RefreshGoldPass);
    /// <summary>The hero.</summary>
    public const string RefreshHeroUIFormSkin = nameof(RefreshHeroUIFormSkin);
    public const string RefreshPetExpBook = nameof(RefreshPetExpBook);
    /// <summary>The ornament.</summary>
    public const string RefreshBatchDecomposeOrnamentPanel = nameof(RefreshBatchDecomposeOrnamentPanel);
    public const string CloseNoticeBoard = nameof(CloseNoticeBoard);
    public const string RefreshStoreNewPoint = nameof(RefreshStoreNewPoint);
    public const string RefreshPassOverReward = nameof(RefreshPassOverReward);
    /// <summary>The achievement's Guid.</summary>
    public const string GetAchievement = nameof(GetAchievement);
    /// <summary>Whether the cart has reached its goal.</summary>
    public const string EscortEnd = nameof(EscortEnd);
    public const string RefreshNoviceGuidance = nameof(RefreshNoviceGuidance);
}
