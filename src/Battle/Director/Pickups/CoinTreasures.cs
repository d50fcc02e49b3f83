namespace Vornhald.Battle.Director;

/// <summary>Coins on the ground with creatures around them, again and again.</summary>
sealed class CoinTreasures(NightCourse night) : NightPart(night)
{
    const float MostLuck = 30;

    /// <summary>Seconds of battle until the next ones.</summary>
    public float Due { get; private set; }

    /// <param name="interrupted">A night that goes on: they keep their moments. Older ones only know how long they have lasted.</param>
    public async Task CoinPropPutLogic(BattleSnapshot? interrupted, CancellationToken left)
    {
        EnemyGroupConfigAsset waves = Night.Rounds.Waves;
        int luck = World.TryGet(Hero, out Player player) ? (int)Math.Min(player.Lucky.Value, MostLuck) : 0;
        Due = interrupted switch
        {
            null => waves.CoinPutInterval,
            { m_CoinsIn: > 0 and var seconds } => seconds,
            _ => waves.CoinPutInterval - interrupted.m_Time % Math.Max(1, waves.CoinPutInterval),
        };
        for (; waves.CoinPutInterval > 0; Due += waves.CoinPutInterval)
        {
            await Wait.Until(() => (Due -= Battle.PassedInFrame) <= 0, left);
            if (!Night.IsRunning)
                return;
            if (Pick(waves.CoinPutConfigs, put => put.Weight + put.LuckyWeight * luck) is { } coins)
                PutCoins(coins);
        }
    }

    void PutCoins(CoinPutConfig coins)
    {
        const float BeyondView = 5, GuardRing = 1.5f;
        LiquorData drinks = Night.Drinks.Rules;
        var ring = new OutOfScreenRectangularRingShape();
        Vector2 center = Night.Places.OutOfView(BeyondView);
        int guards = (int)((1 + drinks.CoinEnemyCountAddRatio) * coins.TotalCount);
        for (int i = 0; i < guards; i++)
        {
            EnemyParam guard = Pick(coins.EnemyParams, static param => param.Weight)!;
            Night.Creatures.GenerateEnemy(guard.DataGuid, Night.Places.In(ring, center, new Vector2(GuardRing)),
                new LockPlayEnemySpawnDir { UpdatePlayerPos = true }, default, mulProbability: false, ratio: 1);
        }
        float count = Draw(coins.CountRange) * (drinks.CoinAwardRatio > 0 ? drinks.CoinAwardRatio : 1);
        for (int i = 0; i < count; i++)
        {
            Vector2 offset = SpawnField.Direction(World.Random.NextFloat(360)) * World.Random.NextFloat(coins.SpawnRange);
            if (coins.OfFestival)
                Battle.Particles.CreatePickup(World, SpriteSheetParticleValue.FestivalCoin, center + offset,
                    new ActivityCoin { Count = Draw(coins.WorthRange) });
            else
                GenerateCoinProps(center + offset, Draw(coins.WorthRange));
        }
    }

    public Entity GenerateCoinProps(Vector2 place, int worth) =>
        Battle.Particles.CreatePickup(World, SpriteSheetParticleValue.Coin, place, new Coin { Count = worth });

    int Draw(Int2 range) => Dice.Next(range.X, range.Y + 1);
}
