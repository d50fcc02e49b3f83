namespace Vornhald.Battle.Director;

// What lies about while the waves come.
public sealed partial class EnemySpawnComponent
{
    const float HealPoints = 60, MostLuck = 30;

    void PutPickups(PickupSchedule schedule, int round, float seconds, CancellationToken left)
    {
        Put(schedule.Heals.GetValueOrDefault(round), seconds, GenerateHpRecoveryProps, left);
        Put(schedule.Magnets.GetValueOrDefault(round), seconds, GenerateMagnetProps, left);
        Put(schedule.Chests.GetValueOrDefault(round), seconds, () => GenerateTreasureChest(PlaceNearHero(InView, View), Rarity.Normal), left);
        foreach ((int worth, Dictionary<int, int> counts) in schedule.Gems)
            Put(counts.GetValueOrDefault(round), seconds, () => GenerateGem(worth), left);
        if (PetFactory.Absent(Battle).Any(static pet => Battle.Loadout.Pet(pet.Guid) is { IsCarried: true }))
            Put(schedule.Pets.GetValueOrDefault(round), seconds, GeneratePetTransportProps, left);
        foreach ((Guid prop, Dictionary<int, int> counts) in schedule.Props)
            Put(counts.GetValueOrDefault(round), seconds, () => GenerateProps(prop), left);
        PutRecord(round, seconds, left);
    }

    /// <summary>One at most while the game runs: whoever wants them all comes back.</summary>
    bool hasPutRecord;

    void PutRecord(int round, float seconds, CancellationToken left)
    {
        const int LastRounds = 5;
        const float Probability = 0.05f;
        if (hasPutRecord || round < Waves.EnemyGroupConfigs.Count - LastRounds
            || !Battle.Loadout.MissesRecord || dice.NextSingle() >= Probability)
            return;
        hasPutRecord = true;
        Put(1, seconds, GenerateCdProps, left);
    }

    /// <summary>Each at a moment of its own within the time.</summary>
    void Put(int count, float seconds, Func<Entity> generate, CancellationToken left)
    {
        for (int i = 0; i < count; i++)
        {
            float wait = dice.NextSingle() * seconds - missed;
            if (wait >= 0)
                PutLater(wait, generate, left).Forget();
        }
    }

    static async Task PutLater(float seconds, Func<Entity> generate, CancellationToken left)
    {
        await CustomTask.Delay(TimeSpan.FromSeconds(seconds), left);
        generate();
    }

    public Entity GenerateHpRecoveryProps()
    {
        var points = new Buf<RestoreHpEvent>();
        points.Add(new RestoreHpEvent(HealPoints));
        return Battle.Particles.CreatePickup(World, SpriteSheetParticleValue.HpRecoveryProps,
            PlaceNearHero(new OutOfScreenRectangularRingShape(), View + new Vector2(Unseen)), points, usePlayerPickRange: false);
    }

    public Entity GenerateMagnetProps()
    {
        Vector2 place = PlaceNearHero(InView, View);
        Entity magnet = Battle.Particles.CreatePickup(World, SpriteSheetParticleValue.Magnet, place, new Magnet(), scale: 2, usePlayerPickRange: false);
        Puff(place, 3);
        Battle.Particles.Create(new ParticleParam((int)SpriteSheetParticleValue.PropsShine), new Vector2(0, 0.2f), magnet);
        return magnet;
    }

    /// <summary>In the way of the hero, so that whoever only runs gets something, too.</summary>
    Entity GenerateGem(int worth)
    {
        const float Distance = 7;
        Vector2 place = Ahead(Distance);
        Puff(place, 1.5f);
        return Battle.Particles.CreatePickup(World, Pickup.Gem(worth), place, new Exp { Count = worth });
    }

    /// <summary>For whatever appears before the player's eyes.</summary>
    void Puff(Vector2 place, float scale) =>
        Battle.Particles.Create(new CreateParticleEvent(SpriteSheetParticleValue.FootDust) { Position = new Vector3(place, 0), Scale = new Vector3(scale) });

    /// <summary>Brings one of the player's pets.</summary>
    public Entity GeneratePetTransportProps() =>
        Database.Get<PropsDatabase>()?.Values.OfType<FunctionPetTransportPropConfig>().FirstOrDefault() is { } call
            ? GenerateProps(call.Guid, AirDropFrom.Pet) : Entity.Null;

    /// <summary>A record for the player in the hall.</summary>
    public Entity GenerateCdProps() => Battle.Particles.CreatePickup(World, SpriteSheetParticleValue.Cd,
        PlaceIn(new OutOfScreenRectangularRingShape(), PlayerPos, View + new Vector2(Unseen)), new Cd());

    /// <summary>A chest that is opened by picking it up.</summary>
    public void GenerateTreasureProp(IEnemySpawnShape shape)
    {
        if (Database.Get<PropsDatabase>()?.Values.Find(static prop => prop.GetType() == typeof(TreasurePropConfig)) is { } chest)
            chest.Create(Battle, new AirDropData(chest.Guid, AirDropFrom.Bartending), PlaceNearHero(shape, View));
    }

    public Entity GenerateCoinProps(Vector2 place, int worth) =>
        Battle.Particles.CreatePickup(World, SpriteSheetParticleValue.Coin, place, new Coin { Count = worth });

    static IEnemySpawnShape InView => new RectEnemySpawnShape { a = View.X - 1, b = View.Y - 1 };

    /// <summary>A hero who stands still gets it where he stands.</summary>
    Vector2 PlaceNearHero(IEnemySpawnShape shape, Vector2 view) =>
        World.Has<StillState>(Hero) ? PlayerPos : PlaceIn(shape, PlayerPos, view);

    public Entity GenerateTreasureChest(Vector2 place, Rarity rarity)
    {
        Entity chest = Battle.Particles.Create(new CreateParticleEvent(Services.Resources.TreasureChestParticleParam)
        {
            Position = new Vector3(place, 0), Scale = new Vector3(1.5f), LifeTime = MathUtility.Infinity,
        });
        World.Put(chest, new TreasureChest { Rarity = rarity });
        Battle.Particles.Create(new ParticleParam((int)SpriteSheetParticleValue.TreasureChestLight), new Vector2(-0.1f, 0.7f), chest);
        return chest;
    }

    Vector2 PlaceIn(IEnemySpawnShape shape, Vector2 center, Vector2 view)
    {
        Span<Vector2> place = stackalloc Vector2[1];
        shape.Scatter(ref World.Random, Field with { View = view }, center, place);
        return place[0];
    }

    /// <summary>Coins on the ground with creatures around them, again and again.</summary>
    async Task CoinPropPutLogic(CancellationToken left)
    {
        EnemyGroupConfigAsset waves = Waves;
        int luck = World.TryGet(Hero, out Player player) ? (int)Math.Min(player.Lucky.Value, MostLuck) : 0;
        while (waves.CoinPutInterval > 0)
        {
            await CustomTask.Delay(TimeSpan.FromSeconds(waves.CoinPutInterval), left);
            if (!Start)
                return;
            if (Pick(waves.CoinPutConfigs, put => put.Weight + put.LuckyWeight * luck) is { } coins)
                PutCoins(coins);
        }
    }

    void PutCoins(CoinPutConfig coins)
    {
        const float BeyondView = 10, GuardRing = 1.5f;
        var ring = new OutOfScreenRectangularRingShape();
        Vector2 center = PlaceIn(ring, PlayerPos, View + new Vector2(BeyondView));
        int guards = (int)((1 + LiquorData.CoinEnemyCountAddRatio) * coins.TotalCount);
        for (int i = 0; i < guards; i++)
        {
            EnemyParam guard = Pick(coins.EnemyParams, static param => param.Weight)!;
            GenerateEnemy(guard.DataGuid, PlaceIn(ring, center, new Vector2(GuardRing)), new LockPlayEnemySpawnDir { UpdatePlayerPos = true },
                default, mulProbability: false, ratio: 1);
        }
        float count = Draw(coins.CountRange) * (LiquorData.CoinAwardRatio > 0 ? LiquorData.CoinAwardRatio : 1);
        for (int i = 0; i < count; i++)
        {
            Vector2 offset = SpawnField.Direction(World.Random.NextFloat(360)) * World.Random.NextFloat(coins.SpawnRange);
            if (coins.OfFestival)
                Battle.Particles.CreatePickup(World, SpriteSheetParticleValue.FestivalCoin, center + offset, new ActivityCoin { Count = Draw(coins.WorthRange) });
            else
                GenerateCoinProps(center + offset, Draw(coins.WorthRange));
        }
    }

    int Draw(Int2 range) => dice.Next(range.X, range.Y + 1);

    /// <summary>Offers to gather all experience, once there is a lot of it or the round is over.</summary>
    async Task MagnetAdRewardLogic(int round)
    {
        const int ManyGems = 200;
        const float PollingSeconds = 5;
        Query gems = World.Query<Exp>();
        CancellationToken left = Left;
        while (Round == round && gems.Count < ManyGems)
            await Wait.Seconds(PollingSeconds, left);
        Battle.News.MagnetOffered?.Invoke();
    }
}
