namespace Vornhald.PlayerData;

/// <summary>What a patient hand makes of ornaments.</summary>
public static class OrnamentWork
{
    static OrnamentData Ornaments => Account.Instance.OrnamentData;

    /// <summary>The better one takes its place, at the end of the list. False when it can't be better or can't be paid.</summary>
    public static bool Upgrade(OrnamentItemData ornament)
    {
        OrnamentConfig? config = ornament.GetOrnamentConfig();
        return config?.GetUpgradeTarget() is { } better && config.GetOrnamentUpgradeMaterial() is { } needs
            && Deal.Run(new Price(needs), [], popup: false, mark: () =>
            {
                Ornaments.OrnamentItemList.Remove(ornament);
                Ornaments.AddOrnament(better.Guid);
                Account.Instance.AddTaskProgress("OrnamentUpgrade", 1);
            });
    }

    /// <summary>What would be left of them, the same things together.</summary>
    public static List<RewardBaseConfig> Remains(IEnumerable<OrnamentItemData> ornaments)
    {
        var all = new List<RewardBaseConfig>();
        foreach (ItemNeeds left in ornaments.Select(static item => item.GetOrnamentConfig()?.GetOrnamentDecomposeMaterial()).OfType<ItemNeeds>())
        {
            all.AddRange(left.MaterialList.Where(static part => part.Count > 0)
                .Select(static part => new MaterialRewardConfig(part.Material.Value?.Guid ?? Guid.Empty, part.Count)));
            if (left.Coin > 0)
                all.Add(new CoinRewardConfig(left.Coin));
        }
        return [.. Payout.Gather(all)];
    }

    /// <summary>Takes ornaments apart for good. For those that are gone already nothing is paid.</summary>
    public static void Decompose(IEnumerable<OrnamentItemData> ornaments)
    {
        OrnamentItemData[] left = [.. ornaments.Where(Ornaments.OrnamentItemList.Contains)];
        Claim.Pay(Remains(left), () => Ornaments.OrnamentItemList.RemoveAll(left.Contains));
    }
}
