namespace Vornhald.Battle.Progression;

/// <summary>Coins of this battle.</summary>
sealed class Purse(HeroGains gains, BattleContext battle) : GainsPart(gains, battle)
{
    const int CoinMax = 50000;

    static readonly Dictionary<Rarity, int> inChests = new() { [Rarity.Normal] = 150, [Rarity.Rare] = 250, [Rarity.Epic] = 400 };

    public float Coin { get; set; }

    /// <summary>How many coins he can carry. Each endless loop lets the purse grow.</summary>
    public int CoinLimit => IsEndless ? CoinMax * (Services.EnemySpawn.EndlessLoopRound + 1) : CoinMax;

    /// <summary>How much more every found coin is worth.</summary>
    public float Addition()
    {
        float addition = World.TryGet(Hero, out Player player) ? player.CoinAddition.Value : 0;
        foreach (WeaponDetail weapon in Weapons)
            addition += World.TryGet(weapon.WeaponEntity, out KillEnemyCoinAdd kills) ? kills.TotalAddition : 0;
        return addition;
    }

    /// <summary>A part of a coin that waits for the next one: most are found one by one.</summary>
    float change;

    /// <summary>Adds coins that were found, with all that makes them worth more.</summary>
    public void Find(int count)
    {
        change += (1 + Addition()) * count;
        int whole = (int)change;
        change -= whole;
        Pay(whole);
    }

    /// <summary>
    /// The coins of a chest. They aren't more where parts find no room: else a night with many late chests would pay twice what others do.
    /// Tells how many there were.
    /// </summary>
    public int Unpack(Rarity rarity)
    {
        int worth = inChests[rarity] / (Services.EnemySpawn.MapMode == MapMode.Easy ? 2 : 1);
        float ratio = Services.EnemySpawn.LiquorData.ExtraTreasureChestCoinAdjustRatio;
        int coins = (int)(worth * (0.7f + Dice.NextSingle() * 0.6f) * (1 + Addition()) * (ratio == 0 ? 1 : ratio));
        Pay(coins);
        return coins;
    }

    /// <summary>Coins that are paid, or given as they are. There are never less than none.</summary>
    public void Pay(int count)
    {
        Coin = Math.Clamp(Coin + count, 0, CoinLimit);
        Gains.OnCoinChanged?.Invoke();
    }
}
