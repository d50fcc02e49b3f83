namespace Vornhald.Battle.PetsProps;

/// <summary>Makes things to pick up.</summary>
static class Pickup
{
    public const float CoinScale = 1.25f;

    /// <summary>The look of a gem, by its worth. On endless runs gems are worth less, and grow all the same.</summary>
    public static SpriteSheetParticleValue Gem(float worth, bool isEndless = false) =>
        worth >= (isEndless ? 150 : 250) ? SpriteSheetParticleValue.Exp3
        : worth >= (isEndless ? 30 : 50) ? SpriteSheetParticleValue.Exp2
        : SpriteSheetParticleValue.Exp1;

    /// <summary>Makes a thing to pick up, from the main thread.</summary>
    public static Entity CreatePickup<T>(this Particles particles, World world, in ParticleParam look, Vector2 place, in T content, float scale = 1.5f,
        bool usePlayerPickRange = true) where T : struct
    {
        Entity pickup = particles.Create(new(look) { Position = new(place, 0), Scale = new(scale), LifeTime = MathUtility.Infinity });
        world.Put(pickup, content);
        world.Put(pickup, new Props { UsePlayerPickRange = usePlayerPickRange });
        return pickup;
    }

    /// <summary>Tosses a coin to any side, where it falls.</summary>
    public static void TossCoin(this Particles particles, Job j, ref Rng random, Vector2 place, int worth, Vector2 speedRange, in Parabola flight)
    {
        const float Scale = 1.5f;
        Entity coin = particles.CreatePickup(j, (int)SpriteSheetParticleValue.Coin, place, new Coin { Count = worth }, picked: false, Scale);
        j.Put(coin, new DirectionData { Value = EcsMath.ToVector(random.NextFloat(MathF.Tau)) });
        j.Put(coin, new SpeedData { BasicValue = random.NextFloat(speedRange.X, speedRange.Y) });
        j.Put(coin, flight with { Time = MathUtility.Infinity });
    }

    /// <summary>Makes a thing to pick up, from a pass. A picked one flies to the hero at once.</summary>
    public static Entity CreatePickup<T>(this Particles particles, Job j, int particle, Vector2 place, in T content, bool picked, float scale = 1.5f)
        where T : struct
    {
        var position = new Vector3(place, place.Y * 0.001f);
        var pickup = particles.Create(j, new(new ParticleParam(particle))
        {
            Position = position, Scale = new(scale), IgnoreZ = true, LifeTime = MathUtility.Infinity,
        });
        j.Put(pickup, content);
        j.Put(pickup, new Props { Pick = picked, UsePlayerPickRange = true });
        return pickup;
    }

    public static void CreateTreasureChest(this Particles particles, Job j, in ParticleParam look, Vector2 place, Rarity rarity)
    {
        var chest = particles.Create(j, new(look)
        {
            Position = new(place, 0), Scale = new(1.5f), LifeTime = MathUtility.Infinity,
        });
        j.Put(chest, new TreasureChest { Rarity = rarity });
        particles.Create(j, new(SpriteSheetParticleValue.TreasureChestLight)
        {
            Parent = chest, Position = new(-0.1f, 0.7f, 0.001f),
        });
    }

    /// <summary>A weapon that harvests coins: the luckier the hero, the likelier.</summary>
    public static void Harvest(this Particles particles, Job j, in CoinHarvest harvest, float lucky, Vector2 place, bool picked)
    {
        var random = j.Rng();
        if (!random.Chance(harvest.Probability + harvest.LuckyAddition * lucky))
            return;
        for (int i = 0; i < harvest.DropCount; i++)
        {
            var beside = place + new Vector2(random.NextFloat(), random.NextFloat());
            particles.CreatePickup(j, (int)SpriteSheetParticleValue.Coin, beside, new Coin { Count = harvest.Worth }, picked, CoinScale);
        }
    }
}
