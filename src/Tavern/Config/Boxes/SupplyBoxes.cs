namespace Vornhald.Config;

/// <summary>Rewards that come out of a box equally likely.</summary>
public sealed class BlindBoxItemWeightBatch
{
    public List<RewardBaseConfig> RewardBaseConfigList = [];
    [AtLeast(0)] public int Weight;
    public bool IsBestReward;
    /// <summary>More than 0 marks the rewards that the box is about.</summary>
    public float UpRatio;

    /// <summary>The same batch without what the player can't get, or has and can't get again.</summary>
    public BlindBoxItemWeightBatch GetValidBatch() => new()
    {
        Weight = Weight, IsBestReward = IsBestReward, UpRatio = UpRatio,
        RewardBaseConfigList = [.. RewardBaseConfigList.Where(static reward => reward.CanGetByBlindBox())],
    };
}

/// <summary>Batches under one heading of the list of chances.</summary>
public sealed class OverseasBlindBoxRewardTypeBatch
{
    [Needed] public LocalizedString RewardTypeName;
    public List<BlindBoxItemWeightBatch> ContainList = [];
}

/// <summary>A box of unknown content. After so many draws without one, a best reward is certain.</summary>
public abstract class SupplyBoxBaseConfig : LocSerializedConfig
{
    [Needed] public AssetRef IconReference;
    public AssetRef MainAdvertUITemplate;
    public LocalizedString MainDesc;
    public LocalizedString SecondaryDesc, ThirdDesc, ProbabilityQuestion;
    public List<OverseasBlindBoxRewardTypeBatch> ItemGourp = [];
    public bool TenOnly, BoxTicketSupported;
    public Guid TicketGuid;

    protected static SupplyBoxDataBase All => Database.Get<SupplyBoxDataBase>();
    IEnumerable<BlindBoxItemWeightBatch> Batches => ItemGourp.SelectMany(static group => group.ContainList);

    public abstract int GetPrice();
    /// <summary>The draw that is certain to be a best one; 0 is never.</summary>
    public abstract int GetMaxTime();
    public abstract CurrencyType GetCurrencyType();

    /// <summary>Each opens it once.</summary>
    public virtual int Tickets => BoxTicketSupported ? Account.Instance.MaterialPackData.GetMaterialCount(TicketGuid) : 0;
    /// <summary>Counts a draw, and tells whether it is the one that is certain to be a best one.</summary>
    public virtual bool IsMaxTime() => Account.Instance.SupplyBoxData.IsMaxTime(Guid);
    public virtual void ResetTimes() => Account.Instance.SupplyBoxData.ResetSupplyBoxTimes(Guid);
    /// <summary>What else is counted when it was opened so often.</summary>
    public virtual void Opened(int count) { }

    public List<(BlindBoxItemWeightBatch Batch, int Weight)> GetContainItemListAndWeight() =>
        [.. Batches.Select(static batch => batch.GetValidBatch()).Where(static batch => batch.RewardBaseConfigList.Count > 0)
            .Select(static batch => (batch, batch.Weight))];

    public List<RewardBaseConfig> GetBestRewardList() => Obtainable(static batch => batch.IsBestReward);
    public List<RewardBaseConfig> GetUpRewardList() => Obtainable(static batch => batch.UpRatio > 0);

    List<RewardBaseConfig> Obtainable(Func<BlindBoxItemWeightBatch, bool> chosen) =>
        [.. Batches.Where(chosen).SelectMany(static batch => batch.RewardBaseConfigList).Where(static reward => reward.CanGetByBlindBox())];
}

/// <summary>A box with a price of its own.</summary>
public abstract class PricedSupplyBoxConfig : SupplyBoxBaseConfig
{
    [AtLeast(0)] public int Price, MaxTimes;
    public CurrencyType CurrencyType;

    public sealed override int GetPrice() => Price;
    public sealed override int GetMaxTime() => MaxTimes;
    public sealed override CurrencyType GetCurrencyType() => CurrencyType;
}

/// <summary>Always there.</summary>
public sealed class OverseasBlindBoxConfig : PricedSupplyBoxConfig;

/// <summary>A crate for new players, who can open it so many times in all.</summary>
public sealed class BeginnerSupplyBoxConfig : PricedSupplyBoxConfig
{
    public int TotalTimes;

    /// <summary>Asking for the first time starts the count.</summary>
    public bool CanShow()
    {
        Dictionary<Guid, BeginnerBoxData> counts = Account.Instance.SupplyBoxData.BeginnerBoxDic;
        return counts.TryAdd(Guid, new BeginnerBoxData()) || counts[Guid].Count < TotalTimes;
    }
}

/// <summary>A crate that takes turns with others.</summary>
public sealed class RotateSupplyBoxConfig : SupplyBoxBaseConfig
{
    /// <summary>The crate's place in the order of turns: from 0, without a gap.</summary>
    public int RotateBoxIndex;

    public override int GetPrice() => All.RotateBoxPrice;
    public override int GetMaxTime() => All.RotateBoxMaxTimes;
    public override CurrencyType GetCurrencyType() => All.RotateBoxCurrencyType;
}

public sealed partial class SupplyBoxDataBase : SerializedDatabase<SupplyBoxBaseConfig>
{
    static readonly TimeSpan turn = TimeSpan.FromDays(14);

    /// <summary>When the first turn began.</summary>
    public DateTime RotateTimeSeed = new(2023, 9, 5, 4, 0, 0);
    [AtLeast(0)] public int RotateBoxPrice, RotateBoxMaxTimes;
    /// <summary>How many draws within one turn let the player choose from what the box is about.</summary>
    public int RotateBoxGuarantee;
    public CurrencyType RotateBoxCurrencyType;
    /// <summary>What comes in place of a card that the player has already.</summary>
    public List<RewardBaseConfig> OwnCardReward = [];
    public RewardBaseConfig? OwnPartReward, OverflowHeroReward;

    public List<RotateSupplyBoxConfig> GetAllRotateSupplyBox() => [.. Source.OfType<RotateSupplyBoxConfig>()];

    public int GetRotateBoxRound() => GetRotateBoxRound(TrustedClock.Now);
    public int GetRotateBoxIndex() => GetRotateBoxIndex(TrustedClock.Now);
    public TimeSpan GetRotateBoxRemainTime() => GetRotateBoxRemainTime(TrustedClock.Now);

    internal int GetRotateBoxRound(DateTime now) => (int)((now - RotateTimeSeed) / turn);
    internal int GetRotateBoxIndex(DateTime now)
    {
        int boxes = GetAllRotateSupplyBox().Count;
        return boxes == 0 ? GetRotateBoxRound(now) : GetRotateBoxRound(now) % boxes;
    }
    internal TimeSpan GetRotateBoxRemainTime(DateTime now) =>
        TimeSpan.FromSeconds((long)(RotateTimeSeed + (GetRotateBoxRound(now) + 1) * turn - now).TotalSeconds);
}
