namespace Vornhald.Config;

public abstract class BlindBoxBaseConfig : LocSerializedConfig
{
    /// <summary>Of the billboard.</summary>
    public int Page;
}

/// <summary>A box of the older kind: a plain list of rewards with their chances.</summary>
public sealed partial class BlindBoxConfig : BlindBoxBaseConfig
{
    public AssetRef IconReference, TicketIconReference;
    public LocalizedString Desc, TicketName;
    public int Price;
    /// <summary>The draw that is certain to be a best one; 0 is never.</summary>
    public int MaxTimes;
    public bool IsBindDiamondPurchase, IsAdvertPurchase;
    public List<RewardBaseConfig> ShowItemsList = [];
    public List<RewardAndWeight> ContainItemsList = [];
    public List<RewardBaseConfig> BestRewardList = [];
    public bool NoSort, ActivityTimeLimit, IsOrnamentBlindBox;
    public Guid ActivityGuid;

    public List<RewardAndWeight> GetContainItemListByAccount() => [.. ContainItemsList.Where(static item => item.Reward.CanGetByBlindBox())];
    public RewardBaseConfig? GetTheBestReward() => BestRewardList.Count > 0 ? BestRewardList.PickOne() : null;

    /// <summary>Only pets are.</summary>
    public bool IsBestReward(RewardBaseConfig reward) =>
        reward is PetRewardConfig pet && BestRewardList.OfType<PetRewardConfig>().Any(best => best.PetGuid == pet.PetGuid);

    /// <summary>The picture by which the billboard leads here.</summary>
    public AssetRef GetBoxIcon()
    {
        BlindBoxBillboardConfig? sign = Database.Get<BlindBoxDataBase>()!.Values.OfType<BillboardPageConfig>()
            .SelectMany(static page => page.BillboardPageList).FirstOrDefault(sign => sign.TargetPage == Page);
        if (sign == null)
            Log.Warning($"No sign of the billboard leads to {Name}.");
        return sign?.IconReference ?? default;
    }
}

public sealed class BillboardPageConfig : BlindBoxBaseConfig
{
    public List<BlindBoxBillboardConfig> BillboardPageList = [];
}

public sealed class BlindBoxBillboardConfig : LocSerializedConfig
{
    public AssetRef IconReference, BillboardReference;
    public LocalizedString Desc;
    public int TargetPage;
    public bool IsAdvertBlindBox;
}

public sealed class BlindBoxDataBase : SerializedDatabase<BlindBoxBaseConfig>
{
    public AssetRef BlindBoxOnceTemplate, BlindBoxTenTemplate;
    /// <summary>In place of a card that the player has already.</summary>
    public List<RewardBaseConfig> OwnCardReward = [];
}

public sealed class BlindBoxBillboardDataBase : SerializedDatabase<BlindBoxBillboardConfig>;
