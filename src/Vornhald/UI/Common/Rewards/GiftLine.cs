namespace Vornhald.UI;

/// <summary>
/// The line that adds up what came by itself, and tells of what is new what it does. Whoever has come is shown, and so is what goes out with him.
/// </summary>
static class GiftLine
{
    const int MostNamed = 6, MostExplained = 2;

    public static void Tell(IReadOnlyList<RewardBaseConfig> given, string words)
    {
        if (given.Any(static reward => reward is HeroSkinRewardConfig || RewardUse.IsGreat(reward)))
        {
            RewardUIForm.Show([.. given]);
            return;
        }
        // The rarest first: whoever reads only the beginning has read the best, and what is left out is small change.
        (RewardBaseConfig Reward, int Count)[] sum = [.. Payout.Combine(given).OrderByDescending(static one => one.Reward.GetRarity())];
        int parts = sum.Count(static one => one.Reward is WeaponPartRewardConfig);
        (RewardBaseConfig Reward, int Count)[] things = [.. sum.Where(one => parts < 2 || one.Reward is not WeaponPartRewardConfig)],
            told = [.. things.Where(static one => RewardUse.IsNew(one.Reward, one.Count)).Take(MostExplained)];
        string[] news = [.. told.Select(static one => Ls("Named", one.Reward.GetFullName(UIComponent.Current.Texts), RewardUse.Of(one.Reward)))];
        foreach ((RewardBaseConfig reward, _) in told)
            RewardUse.Told(reward);
        string[] names = [.. things.Where(one => one.Reward.CanAccumulate() || told.Length == things.Length || !told.Contains(one))
            .Select(static one => Named(one.Reward, one.Count)), .. parts < 2 ? [] : new[] { Ls("Claim.Parts", parts) }];
        string list = string.Join(Ls("Claim.Comma"), names.Take(MostNamed)) + (names.Length > MostNamed ? "…" : "");
        RewardBaseConfig[] money = [.. sum.Where(static one => Windfall.IsMuchMoney(one.Reward, one.Count)).Select(static one => one.Reward)];
        RightTips.Tell(Ls(words, string.Join('\n', news.Prepend(list))), "event:/UI/Button/Button-ReceiveReward", money);
    }

    /// <summary>Names a reward as a sentence does: "800 coins", "Brass screws x3".</summary>
    public static string Named(RewardBaseConfig reward, int count) => reward is CoinRewardConfig ? Ls("Claim.Coins", count.InDigits(), count)
        : reward.GetFullName(UIComponent.Current.Texts) + (count > 1 ? $" x{count.InDigits()}" : "");
}
