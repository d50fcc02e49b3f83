namespace Vornhald.Game;

/// <summary>What something costs: money of one purse, materials, or both.</summary>
public readonly record struct Price(long Amount, CurrencyType Currency = CurrencyType.Coin)
{
    readonly (Guid Kind, int Count)[]? materials;

    public Price(ItemNeeds needs) : this(needs.Coin) =>
        materials = [.. needs.MaterialList.Select(static need => (need.Material.Value?.Guid ?? Guid.Empty, need.Count))];

    public Price(params (Guid Kind, int Count)[] materials) : this(0, CurrencyType.Coin, materials) { }

    public Price(long amount, CurrencyType currency, (Guid Kind, int Count)[] materials) : this(amount, currency) => this.materials = materials;

    public IReadOnlyList<(Guid Kind, int Count)> Materials => materials ?? [];

    /// <summary>Of the money; materials have cells of their own.</summary>
    public string Text => Currencies.GetCurrencyText(Amount, Currency);
}

/// <summary>
/// Things that are bought: checked, paid, given, marked and saved once before anything is shown, so that whoever quits has
/// either the money or the thing.
/// </summary>
public static class Deal
{
    static bool HasMoney(Price price) => Account.Instance.CanAfford(price.Amount, price.Currency);

    /// <summary>For whoever shows a price before it is asked for.</summary>
    public static bool IsAffordable(Price price) =>
        HasMoney(price) && price.Materials.All(static need => Account.Instance.MaterialPackData.GetMaterialCount(need.Kind) >= need.Count);

    /// <summary>When he can't, the player is told.</summary>
    public static bool CanAfford(Price price)
    {
        if (IsAffordable(price))
            return true;
        if (!HasMoney(price))
            TellWhatLacks(price with { Amount = price.Amount - Account.Instance.GetValueByCurrency(price.Currency) });
        else
            RightTips.ShowTips(Ls("NoEnoughMaterial"));
        return false;
    }

    /// <summary>Eyes are sold; all else has to be earned.</summary>
    static void TellWhatLacks(Price missing)
    {
        if (missing.Currency is CurrencyType.Diamond or CurrencyType.BindDiamond && BattleContext.Current == null && UIComponent.IsRunning)
            SkipToStoreCurrencyUIForm.Open(missing);
        else
            RightTips.ShowCurrencyNotEnough(missing.Currency);
    }

    /// <summary>
    /// False when the player can't afford it; he is told, and nothing changes. What <paramref name="mark"/> does belongs to
    /// the purchase: the count of what is left, the level that was paid for.
    /// </summary>
    public static bool Run(Price price, IEnumerable<RewardBaseConfig> rewards, Action? mark = null, bool popup = true)
    {
        if (Buy(price, rewards, mark) is not { } given)
            return false;
        if (popup)
            Payout.Show([.. given]);
        return true;
    }

    /// <summary>The same for whoever shows it in a way of his own. Null when the player can't afford it.</summary>
    public static IReadOnlyList<RewardBaseConfig>? Buy(Price price, IEnumerable<RewardBaseConfig> rewards, Action? mark = null)
    {
        if (!CanAfford(price))
            return null;
        rewards = Payout.ToFixedList(rewards); // what fails to be drawn fails before anything is paid
        if (price.Amount > 0)
            Account.Instance.Afford(-price.Amount, price.Currency);
        foreach ((Guid kind, int count) in price.Materials)
            Account.Instance.MaterialPackData.RemoveMaterial(kind, count);
        return Claim.Pay(rewards, mark, popup: false);
    }
}

/// <summary>Rewards that are claimed: given, marked as claimed and saved before they are shown, so that quitting loses nothing.</summary>
public static class Claim
{
    const int Named = 4;

    /// <summary>What has been earned anyway needs no press and no window, only a line that adds it up. Somebody who has come is shown.</summary>
    public static void Take(IEnumerable<RewardBaseConfig> rewards, Action? mark = null, string words = "Claim.Taken")
    {
        Tell(Pay(rewards, mark, popup: false), words);
    }

    public static void Tell(IReadOnlyList<RewardBaseConfig> given, string words = "Claim.Taken")
    {
        if (given.Count == 0 || !UIComponent.IsRunning)
            return;
        if (given.Any(static reward => reward is HeroRewardConfig or PetRewardConfig or HeroSkinRewardConfig))
        {
            Payout.Show([.. given]);
            return;
        }
        List<(RewardBaseConfig Reward, int Count)> sum = Payout.Combine(given);
        RightTips.Tell(Ls(words, string.Join(", ", sum.Take(Named).Select(static one => one.Reward.GetFullName(UIComponent.Current.Texts) + (one.Count > 1 ? $" x{one.Count.InDigits()}" : "")))
            + (sum.Count > Named ? " ..." : "")), "event:/UI/Button/Button-ReceiveReward");
    }

    /// <summary>Returns what was really given: what the player has already is exchanged.</summary>
    public static IReadOnlyList<RewardBaseConfig> Pay(IEnumerable<RewardBaseConfig> rewards, Action? mark = null, bool popup = true)
    {
        List<RewardBaseConfig> granted = Payout.Give(rewards);
        mark?.Invoke();
        GameHost.Current.SaveAccount();
        if (popup)
            Payout.Show(granted);
        return granted;
    }
}
