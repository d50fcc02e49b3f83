namespace Vornhald.UI;

/// <summary>The line that adds up what came by itself. Somebody who has come is shown.</summary>
static class GiftLine
{
    const int MostNamed = 4;

    public static void Tell(IReadOnlyList<RewardBaseConfig> given, string words)
    {
        if (given.Any(static reward => reward is HeroRewardConfig or PetRewardConfig or HeroSkinRewardConfig))
        {
            RewardUIForm.Show([.. given]);
            return;
        }
        List<(RewardBaseConfig Reward, int Count)> sum = Payout.Combine(given);
        int parts = sum.Where(static one => one.Reward is OverseasPartRewardConfig).Sum(static one => one.Count);
        string[] names = [.. sum.Where(one => parts < 2 || one.Reward is not OverseasPartRewardConfig)
            .Select(static one => Named(one.Reward, one.Count)),
            .. parts < 2 ? [] : new[] { Ls("Claim.Parts", parts) }];
        RightTips.Tell(Ls(words, string.Join(Ls("Claim.Comma"), names.Take(MostNamed)) + (names.Length > MostNamed ? "…" : "")),
            "event:/UI/Button/Button-ReceiveReward", [.. sum.Where(static one => Windfall.IsGreat(one.Reward, one.Count)).Select(static one => one.Reward)]);
    }

    /// <summary>Names a reward as a sentence does: "800 coins", "Brass screws x3".</summary>
    public static string Named(RewardBaseConfig reward, int count) => reward is CoinRewardConfig ? Ls("Claim.Coins", count.InDigits(), count)
        : reward.GetFullName(UIComponent.Current.Texts) + (count > 1 ? $" x{count.InDigits()}" : "");
}
