namespace Vornhald.Game;

/// <summary>Rewards that are claimed: given, marked as claimed and saved before they are shown, so that quitting loses nothing.</summary>
public static class Claim
{
    const int MostNamed = 4;

    /// <summary>What has been earned anyway needs no press and no window, only a line that adds it up. Somebody who has come is shown.</summary>
    public static void Take(IEnumerable<RewardBaseConfig> rewards, Action? mark = null, string words = "Claim.Taken")
    {
        Tell(Pay(rewards, mark, popup: false), words);
    }

    /// <summary>The crates that he has, of each kind as many as can be opened at once.</summary>
    public static void Unpack()
    {
        MaterialPackData pack = Account.Instance.MaterialPackData;
        (CrateMaterial Kind, int Count)[] crates =
            [.. pack.Materials.Select(static owned => (Content.Materials.Find(owned.Key) as CrateMaterial,
                Math.Clamp(owned.Value.Count, 0, ExpendableMaterial.MostAtOnce)))
            .Where(static owned => owned.Item1 != null)!];
        if (crates.Length == 0)
            return;
        Take(crates.SelectMany(static crate => crate.Kind.Draw(crate.Count)), () =>
        {
            foreach ((CrateMaterial kind, int count) in crates)
            {
                kind.UseUp(count);
                kind.Opened(count);
            }
        }, "Repository.Unpacked");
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
        int parts = sum.Where(static one => one.Reward is OverseasPartRewardConfig).Sum(static one => one.Count);
        string[] names = [.. sum.Where(one => parts < 2 || one.Reward is not OverseasPartRewardConfig)
            .Select(static one => Named(one.Reward, one.Count)),
            .. parts < 2 ? [] : new[] { Ls("Claim.Parts", parts) }];
        RightTips.Tell(Ls(words, string.Join(Ls("Claim.Comma"), names.Take(MostNamed)) + (names.Length > MostNamed ? "…" : "")),
            "event:/UI/Button/Button-ReceiveReward", [.. sum.Where(static one => Windfall.IsGreat(one.Reward, one.Count)).Select(static one => one.Reward)]);
    }

    /// <summary>As a sentence names it: "800 coins", "Brass screws x3".</summary>
    public static string Named(RewardBaseConfig reward, int count) => reward is CoinRewardConfig ? Ls("Claim.Coins", count.InDigits(), count)
        : reward.GetFullName(UIComponent.Current.Texts) + (count > 1 ? $" x{count.InDigits()}" : "");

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
