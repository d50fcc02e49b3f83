namespace Vornhald.PlayerData;

/// <summary>One thing out of a crate, and what the player got for it: a second of its kind is exchanged.</summary>
public readonly record struct DrawnReward(RewardBaseConfig Drawn, RewardBaseConfig Given)
{
    public bool IsExchanged => !ReferenceEquals(Drawn, Given);
}

/// <summary>Crates: which there are, what they cost, how likely everything is, and what comes out.</summary>
public static class SupplyBoxes
{
    const int MostOrnaments = 999, OnTheHouse = 10;

    static SupplyBoxDataBase All => Database.Get<SupplyBoxDataBase>();
    static SupplyBoxData Counts => Account.Instance.SupplyBoxData;

    /// <summary>New players' first, then the one whose turn it is, then those that are always there.</summary>
    public static List<SupplyBoxBaseConfig> OnOffer =>
    [
        .. All.Values.OfType<BeginnerSupplyBoxConfig>().Where(static box => box.CanShow()),
        .. All.GetAllRotateSupplyBox().Where(IsItsTurn),
        .. All.Values.OfType<OverseasBlindBoxConfig>(),
    ];

    static bool IsItsTurn(RotateSupplyBoxConfig box) => box.RotateBoxIndex == All.GetRotateBoxIndex();

    /// <summary>What enough draws in one turn make certain: what that turn's crate is about.</summary>
    public static RewardBaseConfig? CertainOne(SupplyBoxBaseConfig? box) => box is RotateSupplyBoxConfig ? box.GetUpRewardList().FirstOrDefault() : null;
    public static bool IsCertainOneEarned => Counts.RotateBoxGuaranteeCount >= All.RotateBoxGuarantee && !Counts.GuaranteeRewardObtained;

    /// <summary>True once: when enough of this turn's crates are open.</summary>
    public static bool TakeCertainOne()
    {
        if (!IsCertainOneEarned || CertainOne(All.GetAllRotateSupplyBox().Find(IsItsTurn)) is not { } prize)
            return false;
        Claim.Take([prize], static () => Counts.GuaranteeRewardObtained = true);
        return true;
    }

    /// <summary>The crates take turns. What was collected for one doesn't count for the next; what it has earned is put by.</summary>
    public static void TakeTurns()
    {
        int before = Counts.RotateBoxRound, now = All.GetRotateBoxRound();
        if (before == now)
            return;
        AccumulatedRechargeData thanks = Account.Instance.AccumulatedRechargeData;
        List<RewardBaseConfig> left = thanks.Settle();
        List<RotateSupplyBoxConfig> turns = All.GetAllRotateSupplyBox();
        if (IsCertainOneEarned && CertainOne(turns.Find(box => box.RotateBoxIndex == before % turns.Count)) is { } certain)
        {
            left.Add(certain);
            Counts.GuaranteeRewardObtained = true;
        }
        Account.Instance.PutBy(left);
        thanks.Turn(before, now);
        Counts.ResetGuaranteeCount(now);
    }

    /// <summary>How many of these boxes can still be opened; null is without end.</summary>
    public static int? Left(SupplyBoxBaseConfig box) => box switch
    {
        BeginnerSupplyBoxConfig first => first.TotalTimes - (Counts.BeginnerBoxDic.GetValueOrDefault(box.Guid)?.Count ?? 0),
        RotateSupplyBoxConfig rotating when !IsItsTurn(rotating) => 0,
        FormerSupplyBoxConfig { IsForVideo: true } => FormerSupplyBoxConfig.UntilVideo > TimeSpan.Zero ? 0 : 1,
        _ => null,
    };

    /// <summary>The first ten that new players open at once are on the house. Those opened singly before don't take them away.</summary>
    public static bool IsFree(SupplyBoxBaseConfig box) => box is BeginnerSupplyBoxConfig
        && (Counts.BeginnerBoxDic.GetValueOrDefault(box.Guid)?.Count ?? 0) < OnTheHouse && Left(box) >= OnTheHouse;

    /// <summary>Something can be opened without paying, or the certain one be taken along.</summary>
    public static bool HasNews => OnOffer.Exists(static box => IsFree(box)
        || box.BoxTicketSupported && Account.Instance.MaterialPackData.GetMaterialCount(box.TicketGuid) > 0)
        || IsCertainOneEarned;

    /// <summary>Tickets first, and money for the rest.</summary>
    public static Price PriceOf(SupplyBoxBaseConfig box, int count)
    {
        if (count == OnTheHouse && IsFree(box))
            return default;
        int tickets = Math.Min(count, box.Tickets);
        return new Price((long)box.GetPrice() * (count - tickets), box.GetCurrencyType(), tickets > 0 && box.BoxTicketSupported
            ? [(box.TicketGuid, tickets)] : []);
    }

    /// <summary>Whether there is something to open and a place for it. If not, the player is told why.</summary>
    public static bool CanOpen(SupplyBoxBaseConfig box, int count)
    {
        if (Left(box) < count || box.GetContainItemListAndWeight().Count == 0)
            SendUIMessage(TavernNews.Refused, Ls("Boxes.Empty"));
        else if (Account.Instance.OrnamentData.OrnamentItemList.Count + count > MostOrnaments)
            SendUIMessage(TavernNews.Refused, Ls("Boxes.CabinetFull"));
        else
            return true;
        return false;
    }

    /// <summary>
    /// Pays, gives and saves in one step; null when that can't be, and the player is told why. Whoever quits while the crate is
    /// still shut on the screen has everything already.
    /// </summary>
    public static IReadOnlyList<DrawnReward>? Open(SupplyBoxBaseConfig box, int count)
    {
        Account account = Account.Instance;
        Price price = PriceOf(box, count);
        if (!CanOpen(box, count) || !Deal.CanAfford(price))
            return null;
        List<RewardBaseConfig> drawn = Draw(box, count, Luck.Dice).ConvertAll(static reward => Payout.ToFixed(reward) ?? All.OverflowHeroReward!);
        IReadOnlyList<RewardBaseConfig> given = Deal.Buy(price, drawn, () =>
        {
            box.Opened(count);
            account.AddTaskProgress("SupplyBoxOpenCount", count);
            if (box.GetCurrencyType() is CurrencyType.Coin or CurrencyType.BindDiamond)
                account.AddTaskProgress($"SupplyBoxOpen{box.GetCurrencyType()}Box", count);
        })!;
        int tickets = price.Materials.Sum(static ticket => ticket.Count);
        Reports.OpenSupplyBox(box, "补给箱券", tickets);
        Reports.OpenSupplyBox(box, Currencies.GetCurrencyName(box.GetCurrencyType()), price.Amount == 0 ? 0 : count - tickets);
        return [.. drawn.Zip(given, static (thing, got) => new DrawnReward(thing, got))];
    }

    /// <summary>The player's counts go on with each: after so many without one, a best reward is certain.</summary>
    internal static List<RewardBaseConfig> Draw(SupplyBoxBaseConfig box, int count, Random random)
    {
        var drawn = new List<RewardBaseConfig>();
        List<(BlindBoxItemWeightBatch Batch, int Weight)> batches = box.GetContainItemListAndWeight();
        List<RewardBaseConfig> best = box.GetBestRewardList();
        while (drawn.Count < count)
        {
            List<RewardBaseConfig> from = box.IsMaxTime() && best.Count > 0
                ? best : Weighted.Pick(batches, static entry => entry.Weight, random).Batch.RewardBaseConfigList;
            RewardBaseConfig reward = from[random.Next(from.Count)];
            if (best.Contains(reward))
                box.ResetTimes();
            drawn.Add(reward);
        }
        return drawn;
    }

    /// <summary>What is drawn from, group by group. The shares of all groups make one.</summary>
    public static List<ChanceGroup> Chances(SupplyBoxBaseConfig box)
    {
        double total = box.GetContainItemListAndWeight().Sum(static entry => entry.Weight);
        return
        [
            .. from found in box.ItemGourp
               let batches = found.ContainList.ConvertAll(static batch => batch.GetValidBatch()).FindAll(static batch => batch.RewardBaseConfigList.Count > 0)
               where batches.Count > 0
               select new ChanceGroup(found.RewardTypeName, batches.Sum(static batch => batch.Weight) / total,
               [
                   .. from batch in batches
                      from reward in batch.RewardBaseConfigList
                      select new Chance(reward, batch.Weight / total / batch.RewardBaseConfigList.Count, batch.UpRatio > 0),
               ]),
        ];
    }
}

/// <summary>How likely one thing is; some are what the crate is about.</summary>
public sealed record Chance(RewardBaseConfig Reward, double Share, bool IsUp);

public sealed record ChanceGroup(LocalizedString Name, double Share, IReadOnlyList<Chance> Chances);
