namespace Vornhald.Battle.Director;

/// <summary>The obstacles and the help that appear ahead of the hero on a run up the lane.</summary>
sealed class LaneRun(NightCourse night) : NightPart(night)
{
    const float HalfLane = 8, PutAhead = 30, ObstacleSeconds = 10, LooksBack = 1.5f;

    static readonly Guid wildfire = new("b9cb4ec1-3e3b-4c1a-919a-a3cc62220d46"), gun = new("80039c30-e559-4291-a9e4-965753deb58a"),
        arcGenerator = new("6a4b30f1-426a-474c-95e4-ab9a3753f0c8");
    static readonly SpriteSheetParticleValue[] obstacles =
        [SpriteSheetParticleValue.ParkourObstacles, SpriteSheetParticleValue.ParkourObstacles1, SpriteSheetParticleValue.ParkourObstacles2];

    /// <param name="isPlanned">Whether it is known what is still to come, as the night has been interrupted.</param>
    public void CheckParkour(bool isPlanned, CancellationToken left)
    {
        if (Night.Map is not ParkourMapConfig run)
            return;
        LookAhead(run.CameraMoveUpDistance, left).Forget();
        if (isPlanned)
            return;
        Plan(run.ObstaclePutConfigs, run.ObstacleInterval, Thing.Obstacle);
        Plan(run.WildFirePutConfigs, run.PropInterval, Thing.Wildfire);
        Plan(run.GunPutConfigs, run.PropInterval, Thing.Gun);
        Plan(run.ArcGeneratorPutConfigs, run.PropInterval, Thing.ArcGenerator);

        void Plan(List<ParkourItemPutConfig> batches, Vector2 interval, Thing thing) =>
            batches.ForEach(batch => PutBatch(batch, interval, thing, left));
    }

    /// <summary>The view shows what is behind the hero first, and then what lies ahead.</summary>
    async Task LookAhead(float distance, CancellationToken left)
    {
        await Wait.Until(() => World.TryGet(Hero, out ParkourState run) && run.Timer >= LooksBack, left);
        Night.Camera.MoveUp = distance;
    }

    /// <summary>Draws at which second of the run each of them comes.</summary>
    void PutBatch(ParkourItemPutConfig batch, Vector2 interval, Thing thing, CancellationToken left)
    {
        float second = Dice.Next(batch.SecondRange.X, batch.SecondRange.Y + 1) - World.Get<ParkourState>(Hero).Timer;
        for (int count = Dice.Next(batch.CountRange.X, batch.CountRange.Y + 1); count > 0; count--)
        {
            Night.Pickups.PutLater((int)thing, second, left);
            second += World.Random.NextFloat(interval.X, interval.Y);
        }
    }

    public void Generate(Thing thing)
    {
        if (thing == Thing.Obstacle)
            GenerateObstacles();
        else
            GenerateParkourProp(thing switch { Thing.Wildfire => wildfire, Thing.Gun => gun, _ => arcGenerator });
    }

    Vector2 PlaceAhead() => new(World.Random.NextFloat(-HalfLane, HalfLane), PlayerPos.Y + PutAhead);

    void GenerateParkourProp(Guid guid) => Content.Props.Find(guid)?
        .Create(Battle, new AirDropData { Guid = guid, From = AirDropFrom.Activity }, PlaceAhead());

    void GenerateObstacles() =>
        ParkourSystem.Put(Battle, obstacles[World.Random.NextInt(obstacles.Length)], PlaceAhead(), ObstacleSeconds);
}
