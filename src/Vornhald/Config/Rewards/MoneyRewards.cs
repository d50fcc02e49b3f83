/*
 * Rewards that are a plain number of some currency or ticket. Each class keeps the number in a
 * field of its own and lends it to CountedRewardConfig through Amount, while GetReward passes it
 * to the account method for that currency or ticket. Names and descriptions are fixed text keys,
 * and pictures come from the shared Sprites, with a default reference if there are none.
 */
namespace Vornhald.Config;

public sealed class CoinRewardConfig : CountedRewardConfig
{
    /// <summary>
    /// The attribute states the bound for content; the constructor stores its count as given.
    /// </summary>
    [AtLeast(1)] public int RewardCoin;

    /// <summary>
    /// Has to be written out, because the constructor with a count would otherwise be the only one.
    /// </summary>
    public CoinRewardConfig() { }
    public CoinRewardConfig(int count) => RewardCoin = count;

    /// <summary>
    /// Returns the field itself, not a copy, so code that knows only the base class can change what
    /// GetReward will pay.
    /// </summary>
    protected override ref int Amount => ref RewardCoin;
    public override void GetReward() => Account.AddCoin(RewardCoin);
    public override PropRarity GetRarity() => PropRarity.White;
    public override LocalizedString GetItemTypeName() => "Script/CurrencyTypeName";
    public override AssetRef GetItemIcon() => Sprites?.CoinIconSprite ?? default;
    public override LocalizedString GetItemName() => "Script/RewardUI.Coin";
    public override LocalizedString GetItemDesc() => "Script/CoinDesc";
}

public sealed class DiamondRewardConfig : CountedRewardConfig
{
    [AtLeast(1)] public int DiamondNum;

    protected override ref int Amount => ref DiamondNum;
    /// <summary>
    /// Does nothing on purpose of the rule that diamonds are not doubled: a reward of 10 is still
    /// 10 afterwards.
    /// </summary>
    public override void Double() { }
    public override void GetReward() => Account.AddCurrency(DiamondNum, CurrencyType.Diamond);
    /// <summary>
    /// Goes by the kind, not the number: 1 diamond is as golden as 100.
    /// </summary>
    public override PropRarity GetRarity() => PropRarity.Gold;
    public override LocalizedString GetItemTypeName() => "Script/CurrencyTypeName";
    public override AssetRef GetItemIcon() => Sprites?.DiamondSprite ?? default;
    public override LocalizedString GetItemName() => "Script/Diamond";
    public override LocalizedString GetItemDesc() => "Script/DiamondDesc";
}

/// <summary>
/// Counted apart from DiamondRewardConfig: it is paid through AddBinddiamond, and Double is left to
/// the base class.
/// </summary>
public sealed class BindDiamondRewardConfig : CountedRewardConfig
{
    [AtLeast(1)] public int BindDiamondNum;

    protected override ref int Amount => ref BindDiamondNum;
    public override void GetReward() => Account.AddBinddiamond(BindDiamondNum);
    public override PropRarity GetRarity() => PropRarity.Gold;
    public override AssetRef GetItemIcon() => Sprites?.BindDiamondIconSprite ?? default;
    public override LocalizedString GetItemName() => "Script/BindDiamond";
    public override LocalizedString GetItemDesc() => "Script/BindDiamondDesc";
}

/// <summary>Back to life once, without paying.</summary>
public sealed class RebornTicketRewardConfig : CountedRewardConfig
{
    public int Count;

    protected override ref int Amount => ref Count;
    /// <summary>
    /// Adds to the account's tickets; nothing is revived here.
    /// </summary>
    public override void GetReward() => Account.ModifyRebornTick(Count);
    public override PropRarity GetRarity() => PropRarity.Purple;
    public override AssetRef GetItemIcon() => Sprites?.RebornTicketIconSprite ?? default;
    public override LocalizedString GetItemName() => "Script/BattleFinishUI.RebornTicketRevive";
    public override LocalizedString GetItemDesc() => "Script/RebornTicketDesc";
}

/// <summary>New cards at a level-up.</summary>
public sealed class RefreshTicketRewardConfig : CountedRewardConfig
{
    public int Count;

    protected override ref int Amount => ref Count;
    public override void GetReward() => Account.ModifyRefreshTick(Count);
    public override PropRarity GetRarity() => PropRarity.Purple;
    public override AssetRef GetItemIcon() => Sprites?.RefreshTicketIconSprite ?? default;
    public override LocalizedString GetItemName() => "Script/BattleFinishUI.RefreshTicketRevive";
    public override LocalizedString GetItemDesc() => "Script/RefreshTicketDesc";
}

/// <summary>Twice the coins of one battle.</summary>
public sealed class DoubleCoinTicketRewardConfig : CountedRewardConfig
{
    public int Count;

    protected override ref int Amount => ref Count;
    /// <summary>
    /// Leaves Count as it is, so a reward of 1 ticket stays 1 when rewards are doubled.
    /// </summary>
    public override void Double() { }
    public override void GetReward() => Account.ModifyDoubleCoinTicket(Count);
    public override AssetRef GetItemIcon() => Sprites?.DoubleCoinTicketIconSprite ?? default;
    public override LocalizedString GetItemName() => "Script/DoubleCoinTicket";
    public override LocalizedString GetItemDesc() => "Script/DoubleCoinTicketDesc";
}
