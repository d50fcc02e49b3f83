namespace Vornhald.Config;

public abstract class BlindBoxBaseConfig : LocSerializedConfig
{
    /// <summary>The page of the billboard on which the box hangs.</summary>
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
    public List<RewardAndWeight> ContainItemsList = [];
    public List<RewardBaseConfig> BestRewardList = [];
    /// <summary>The chances are told in the order of the list; else the rarest comes first.</summary>
    public bool NoSort;
    public bool ActivityTimeLimit;
    public Guid ActivityGuid;

    /// <summary>Whether it is one of the best rewards, which only pets can be.</summary>
    public bool IsBestReward(RewardBaseConfig reward) =>
        reward is PetRewardConfig pet && BestRewardList.OfType<PetRewardConfig>().Any(best => best.PetGuid == pet.PetGuid);
}

/// <summary>An older box that opens as crates do, with tickets and counts of its own. One of them costs a video, three times a day.</summary>
public sealed class FormerSupplyBoxConfig : PricedSupplyBoxConfig
{
    static readonly TimeSpan pause = TimeSpan.FromHours(8);

    public bool IsForVideo;

    static StoreData Counts => Account.Instance.StoreData;
    static AdsData Videos => Account.Instance.AdsData;
    /// <summary>A time that is still to come was told by a clock that was ahead.</summary>
    public static TimeSpan UntilVideo =>
        Videos.LastOpenAdvertBlindBoxTime > TrustedClock.Now ? TimeSpan.Zero : Videos.LastOpenAdvertBlindBoxTime + pause - TrustedClock.Now;

    public override int Tickets => Counts.BlindBoxTicketDic.GetValueOrDefault(Guid);
    public override bool IsMaxTime() => Counts.IsMaxTime(Guid);
    public override void ResetTimes() => Counts.ResetBlindBoxTimes(Guid);
    public override void Opened(int count)
    {
        if (IsForVideo)
            Videos.LastOpenAdvertBlindBoxTime = TrustedClock.Now;
        else
            Counts.UseBlindBoxTicket(Guid, count);
    }

    public static FormerSupplyBoxConfig Of(BlindBoxConfig box) => new()
    {
        Guid = box.Guid, Name = box.Name, IconReference = box.IconReference, MainDesc = box.Desc, MaxTimes = box.MaxTimes, IsForVideo = box.IsAdvertPurchase,
        Price = box.IsAdvertPurchase ? 0 : box.Price, CurrencyType = box.IsBindDiamondPurchase ? CurrencyType.BindDiamond : CurrencyType.Coin,
        ItemGourp =
        [
            new OverseasBlindBoxRewardTypeBatch
            {
                RewardTypeName = box.Name,
                ContainList =
                [
                    .. box.ContainItemsList.OrderBy(item => box.NoSort ? 0 : item.Weight).Select(item =>
                        new BlindBoxItemWeightBatch { RewardBaseConfigList = [item.Reward], Weight = item.Weight,
                        IsBestReward = box.IsBestReward(item.Reward) }),
                    // Certain when it is their turn, and never by chance.
                    .. box.BestRewardList.Select(static best => new BlindBoxItemWeightBatch { RewardBaseConfigList = [best], IsBestReward = true }),
                ],
            },
        ],
    };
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

public sealed partial class BlindBoxDataBase : SerializedDatabase<BlindBoxBaseConfig>
{
    /// <summary>What comes in place of a card that the player has already.</summary>
    public List<RewardBaseConfig> OwnCardReward = [];
}

public sealed class BlindBoxBillboardDataBase : SerializedDatabase<BlindBoxBillboardConfig>;
