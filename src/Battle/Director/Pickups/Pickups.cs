namespace Vornhald.Battle.Director;

/// <summary>
/// What comes by itself. Interrupted nights know it by these numbers; a gem is its worth below 0, and what festivals bring follows behind
/// all others.
/// </summary>
enum Thing { Heal, Magnet, Chest, Bell, Record, Obstacle, Wildfire, Gun, ArcGenerator, OfFestival }

/// <summary>What lies about while the waves come.</summary>
sealed class Pickups(NightCourse night) : NightPart(night)
{
    const float HealPoints = 60;

    /// <summary>
    /// Plans what the rounds bring. Every night begins with something to choose; runs and later loops have only what their waves name.
    /// </summary>
    public PickupSchedule Plan(EnemyGroupConfigAsset waves) => new(waves,
        Night.Loops.Loop > 0 || Night.Map is ParkourMapConfig ? null : Content.Maps, Night.Festivals.Contents<SpecialPropSpawnConfig>(), Dice);

    /// <summary>Something that will lie about, and the seconds of battle until then.</summary>
    sealed record Awaited(int Thing, CancellationToken Left)
    {
        public float Seconds;
    }

    readonly List<Awaited> awaited = [];

    /// <summary>
    /// What is still to come, as an interrupted night keeps it: the number of each thing, and its seconds. Null until the night has begun.
    /// </summary>
    public List<Vector2>? StillToCome => !Night.Rounds.HasBegun ? null
        : [.. awaited.Where(static thing => !thing.Left.IsCancellationRequested).Select(static thing => new Vector2(thing.Thing, thing.Seconds))];

    /// <param name="past">Seconds of the round that were over before the game was closed: what came in them isn't put again.</param>
    public void Put(PickupSchedule schedule, int round, float seconds, float past, CancellationToken left)
    {
        PutAll((int)Thing.Heal, schedule.Heals);
        PutAll((int)Thing.Magnet, schedule.Magnets);
        PutAll((int)Thing.Chest, schedule.Chests);
        foreach ((int worth, Dictionary<int, int> counts) in schedule.Gems)
            PutAll(-worth, counts);
        if (PetFactory.Absent(Battle).Any(pet => Battle.Loadout.Pet(pet.Guid) is { IsCarried: true }))
            PutAll((int)Thing.Bell, schedule.Pets);
        foreach ((int number, (Guid _, Dictionary<int, int> counts)) in schedule.Props.Index())
            PutAll((int)Thing.OfFestival + number, counts);
        if (past > 0 || !BringsRecord(round))
            return;
        Night.Director.HasPutRecord = true;
        PutOne((int)Thing.Record);

        void PutAll(int thing, Dictionary<int, int> counts)
        {
            for (int i = counts.GetValueOrDefault(round); i > 0; i--)
                PutOne(thing);
        }

        void PutOne(int thing) => PutLater(thing, Dice.NextSingle() * seconds - past, left);
    }

    bool BringsRecord(int round)
    {
        const int LastRounds = 5;
        const float Probability = 0.05f;
        return !Night.Director.HasPutRecord && round >= Night.Rounds.Waves.EnemyGroupConfigs.Count - LastRounds
            && Battle.Loadout.MissesRecord && Dice.NextSingle() < Probability;
    }

    /// <param name="seconds">Until then. Below 0 it has come before the game was closed.</param>
    public void PutLater(int thing, float seconds, CancellationToken left)
    {
        if (seconds >= 0)
            PutLater(new Awaited(thing, left) { Seconds = seconds }).Forget();
    }

    async Task PutLater(Awaited thing)
    {
        awaited.Add(thing);
        try
        {
            await Wait.Until(() => (thing.Seconds -= Battle.PassedInFrame) <= 0, thing.Left);
        }
        finally
        {
            awaited.Remove(thing);
        }
        Generate(thing.Thing);
    }

    void Generate(int thing)
    {
        switch ((Thing)thing)
        {
            case < 0: GenerateGem(-thing); break;
            case Thing.Heal: PutHeal(Night.Places.OutOfViewOfHero()); break;
            case Thing.Magnet: PutMagnet(Night.Places.InViewOfHero()); break;
            case Thing.Chest: GenerateTreasureChest(Night.Places.InViewOfHero(), Rarity.Normal); break;
            case Thing.Bell: GeneratePetTransportProps(); break;
            case Thing.Record: GenerateCdProps(); break;
            case < Thing.OfFestival: Night.Run.Generate((Thing)thing); break;
            default:
                if (Night.Festivals.Contents<SpecialPropSpawnConfig>().ElementAtOrDefault(thing - (int)Thing.OfFestival) is { } festival)
                    GenerateProps(festival.PropGuid);
                break;
        }
    }

    /// <summary>Puts back what lay about when the night was interrupted.</summary>
    public void Return(BattleSnapshot night)
    {
        night.m_Heals.ForEach(place => PutHeal(place));
        night.m_Magnets.ForEach(place => PutMagnet(place));
        night.m_Records.ForEach(place => PutRecord(place));
        Night.Director.HasPutRecord |= night.m_Records.Count > 0 || Gains.HasCd
            || night.m_ThingsOfRound?.Exists(static thing => thing.X == (int)Thing.Record) == true;
        OfferedIn = night.m_MagnetRound;
    }

    Entity PutHeal(Vector2 place)
    {
        var points = new Buf<RestoreHpEvent>();
        points.Add(new RestoreHpEvent(HealPoints));
        return Battle.Particles.CreatePickup(
            World, SpriteSheetParticleValue.HpRecoveryProps, place, points, usePlayerPickRange: false);
    }

    Entity PutMagnet(Vector2 place)
    {
        Entity magnet = Battle.Particles.CreatePickup(World, SpriteSheetParticleValue.Magnet, place, new Magnet(), scale: 2, usePlayerPickRange: false);
        Puff(place, 3);
        Battle.Particles.Create(new ParticleParam((int)SpriteSheetParticleValue.PropsShine), new Vector2(0, 0.2f), magnet);
        return magnet;
    }

    /// <summary>Puts a gem in the way of the hero, so that whoever only runs gets something, too.</summary>
    Entity GenerateGem(int worth)
    {
        const float Distance = 7;
        return GenerateGem(worth, Night.Places.Ahead(Distance));
    }

    Entity GenerateGem(float worth, Vector2 place)
    {
        Puff(place, 1.5f);
        return Battle.Particles.CreatePickup(World, Pickup.Gem(worth), place, new Exp { Count = worth });
    }

    /// <summary>Puts enough gems for the level around him, in a ring that he can't miss.</summary>
    public void GenerateExpAroundPlayer(int gems, int level, float radius = 5)
    {
        const float Enough = 0.7f; // nobody has to look for the last one
        float worth = MathF.Ceiling(Gains.LevelUpNeed(level) / (Enough * gems));
        for (int i = 0; i < gems; i++)
            GenerateGem(worth, PlayerPos + radius * EcsMath.ToVector(MathF.Tau * i / gems));
    }

    /// <summary>Raises dust where something appears before the player's eyes.</summary>
    void Puff(Vector2 place, float scale) =>
        Battle.Particles.Create(new CreateParticleEvent(SpriteSheetParticleValue.FootDust) { Position = new Vector3(place, 0), Scale = new Vector3(scale) });

    /// <summary>Puts a prop before the player's eyes, with an arrow that leads to it.</summary>
    Entity GenerateProps(Guid propGuid, AirDropFrom from = AirDropFrom.Activity)
    {
        if (Content.Props.Find(propGuid) is not { } prop)
            return Entity.Null;
        Entity pickup = prop.Create(Battle, new AirDropData(propGuid, from), Night.Places.InView());
        Battle.News.ThingCame?.Invoke(pickup);
        return pickup;
    }

    /// <summary>Brings one of the player's pets.</summary>
    public Entity GeneratePetTransportProps() =>
        Content.Props.Values.OfType<FunctionPetTransportPropConfig>().FirstOrDefault() is { } call
            ? GenerateProps(call.Guid, AirDropFrom.Pet) : Entity.Null;

    /// <summary>A record for the player in the hall.</summary>
    public Entity GenerateCdProps() => PutRecord(Night.Places.OutOfView());
    Entity PutRecord(Vector2 place) => Battle.Particles.CreatePickup(World, SpriteSheetParticleValue.Cd, place, new Cd());

    /// <summary>A chest that is opened by picking it up.</summary>
    public void GenerateTreasureProp(IEnemySpawnShape shape)
    {
        if (Content.Props.Values.Find(static prop => prop.GetType() == typeof(TreasurePropConfig)) is { } chest)
            chest.Create(Battle, new AirDropData(chest.Guid, AirDropFrom.Bartending), Night.Places.NearHero(shape, View));
    }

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

    /// <summary>The last round of the night that has offered it.</summary>
    public int OfferedIn { get; private set; }

    /// <summary>Offers to gather all experience, once there is a lot of it or the round is over. A round does so once.</summary>
    public async Task MagnetAdRewardLogic(int round)
    {
        const int ManyGems = 200, RoundsOfLoop = 100;
        const float PollingSeconds = 5;
        int ofNight = RoundsOfLoop * Night.Loops.Loop + round;
        if (OfferedIn == ofNight)
            return;
        Query gems = World.Query<Exp>();
        while (Night.Rounds.Round == round && gems.Count < ManyGems)
            await Wait.Seconds(PollingSeconds, Night.Left);
        OfferedIn = ofNight;
        Battle.News.MagnetOffered?.Invoke();
    }
}
