namespace Vornhald.OuterSystem;

// Coins of this battle.
public sealed partial class PlayerControllerSystem
{
    public const int CoinMax = 50000;

    public float Coin { get; private set; }

    /// <summary>Each endless round lets the purse grow.</summary>
    public int CoinLimit => IsEndless ? CoinMax * (Services.EnemySpawn.EndlessLoopRound + 1) : CoinMax;

    /// <summary>How much more every found coin is worth.</summary>
    public float GetCoinAddition()
    {
        float addition = World.TryGet(Hero, out Player player) ? player.CoinAddition.Value : 0;
        foreach (WeaponDetail weapon in weapons)
            addition += World.TryGet(weapon.WeaponEntity, out KillEnemyCoinAdd kills) ? kills.TotalAddition : 0;
        return addition;
    }

    /// <summary>Less than a coin, which waits for the next one: most are found one by one.</summary>
    float change;

    /// <summary>Coins that were found.</summary>
    public Task ModifyCoin(int count)
    {
        change += (1 + GetCoinAddition()) * count;
        int whole = (int)change;
        change -= whole;
        return ModifyCoinWithOutAddition(whole);
    }

    /// <summary>Coins that are paid, or given as they are. There are never less than none.</summary>
    public Task ModifyCoinWithOutAddition(int count)
    {
        Coin = Math.Clamp(Coin + count, 0, CoinLimit);
        OnCoinChanged?.Invoke();
        return Task.CompletedTask;
    }
}
