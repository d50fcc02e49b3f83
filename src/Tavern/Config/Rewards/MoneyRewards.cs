namespace Vornhald.Config;

public sealed class CoinRewardConfig : CountedRewardConfig
{
    [AtLeast(1)] public int RewardCoin;
    /// <summary>A gift that is worth more to whoever earns more. What somebody pays for never grows.</summary>
    public bool Grows;

    public CoinRewardConfig() { }
    public CoinRewardConfig(int count) => RewardCoin = count;

    /// <summary>The coins of a gift, which grow by its first worth after each of the numbers of nights that content names.</summary>
    public static int Grown(int coins) =>
        coins * (1 + Database.Get<HousePriceDatabase>().GiftsGrowAfter.Count(static nights => Account.StatisticsData.Nights >= nights));

    protected override ref int Amount => ref RewardCoin;
    public override int GetCount() => Grows ? Grown(RewardCoin) : RewardCoin;
    public override void GetReward() => Account.AddCoin(GetCount());
    public override PropRarity GetRarity() => PropRarity.White;
    public override LocalizedString GetItemTypeName() => "Script/CurrencyTypeName";
    protected override ItemLook Look => new(Sprites?.CoinIconSprite ?? default, "Script/RewardUI.Coin", "Script/CoinDesc");
}

public sealed class DiamondRewardConfig : CountedRewardConfig
{
    [AtLeast(1)] public int DiamondNum;

    protected override ref int Amount => ref DiamondNum;
    public override void Double() { }
    public override void GetReward() => Account.AddCurrency(DiamondNum, CurrencyType.Diamond);
    public override PropRarity GetRarity() => PropRarity.Gold;
    public override LocalizedString GetItemTypeName() => "Script/CurrencyTypeName";
    protected override ItemLook Look => new(Sprites?.DiamondSprite ?? default, "Script/Diamond", "Script/DiamondDesc");
}

public sealed class BindDiamondRewardConfig : CountedRewardConfig
{
    [AtLeast(1)] public int BindDiamondNum;

    protected override ref int Amount => ref BindDiamondNum;
    public override void GetReward() => Account.AddBinddiamond(BindDiamondNum);
    public override PropRarity GetRarity() => PropRarity.Gold;
    protected override ItemLook Look => new(Sprites?.BindDiamondIconSprite ?? default, "Script/BindDiamond", "Script/BindDiamondDesc");
}

/// <summary>Back to life once, without paying.</summary>
public sealed class RebornTicketRewardConfig : StoreroomRewardConfig
{
    public override void GetReward() => Account.ModifyRebornTick(Count);
    public override PropRarity GetRarity() => PropRarity.Purple;
    protected override ItemLook Look => new(Sprites?.RebornTicketIconSprite ?? default, "Script/BattleFinishUI.RebornTicketRevive", "Script/RebornTicketDesc");
}

/// <summary>New cards at a level-up.</summary>
public sealed class RefreshTicketRewardConfig : StoreroomRewardConfig
{
    public override void GetReward() => Account.ModifyRefreshTick(Count);
    public override PropRarity GetRarity() => PropRarity.Purple;
    protected override ItemLook Look =>
        new(Sprites?.RefreshTicketIconSprite ?? default, "Script/BattleFinishUI.RefreshTicketRevive", "Script/RefreshTicketDesc");
}

/// <summary>Twice the coins of one battle.</summary>
public sealed class DoubleCoinTicketRewardConfig : StoreroomRewardConfig
{
    public override void Double() { }
    public override void GetReward() => Account.ModifyDoubleCoinTicket(Count);
    protected override ItemLook Look => new(Sprites?.DoubleCoinTicketIconSprite ?? default, "Script/DoubleCoinTicket", "Script/DoubleCoinTicketDesc");
}
