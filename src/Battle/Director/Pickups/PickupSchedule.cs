namespace Vornhald.Battle.Director;

/// <summary>How many pickups of each sort the rounds of this battle bring, drawn once.</summary>
sealed class PickupSchedule(EnemyGroupConfigAsset waves, MapDatabase? everywhere, IEnumerable<SpecialPropSpawnConfig> festivals, Random random)
{
    public Dictionary<int, int> Heals { get; } = Draw(waves.HpPutConfigs, random);
    public Dictionary<int, int> Magnets { get; } = Draw(waves.MagnetPutConfigs, random);
    public Dictionary<int, int> Chests { get; } = Draw(everywhere?.ChestPutConfigs ?? [], random);
    public List<(int Worth, Dictionary<int, int> Counts)> Gems { get; } = everywhere?.GemPutConfigs.ConvertAll(rule => (rule.Worth, Draw([rule], random)))
        ?? [];
    public Dictionary<int, int> Pets { get; } = Draw(waves.PetTransportProps, random);
    public List<(Guid Prop, Dictionary<int, int> Counts)> Props { get; } =
        [.. festivals.Select(festival => (festival.PropGuid, Draw(festival.PropsPutConfig, random)))];

    /// <summary>A later rule replaces an earlier one for the same round.</summary>
    static Dictionary<int, int> Draw(IEnumerable<RoundPutConfig> rules, Random random)
    {
        var counts = new Dictionary<int, int>();
        foreach (RoundPutConfig rule in rules)
        {
            for (int round = rule.RoundRange.X; round <= rule.RoundRange.Y; round++)
                counts[round] = random.Next(rule.CountRange.X, rule.CountRange.Y + 1);
        }
        return counts;
    }
}
