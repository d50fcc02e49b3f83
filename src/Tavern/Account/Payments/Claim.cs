namespace Vornhald.PlayerData;

/// <summary>Rewards that are claimed: given, marked as claimed and saved before they are shown, so that quitting loses nothing.</summary>
public static class Claim
{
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
        if (given.Count > 0)
            SendUIMessage(TavernNews.Claimed, (given, words));
    }

    /// <summary>Returns what was really given: what the player has already is exchanged.</summary>
    public static IReadOnlyList<RewardBaseConfig> Pay(IEnumerable<RewardBaseConfig> rewards, Action? mark = null, bool popup = true)
    {
        List<RewardBaseConfig> granted = Payout.Give(rewards);
        mark?.Invoke();
        Host.Current.SaveAccount();
        if (popup)
            Payout.Show(granted);
        return granted;
    }
}
