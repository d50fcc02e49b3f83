namespace Vornhald.Battle.Director;

/// <summary>The obstacles and the help that appear ahead of the hero on a run up the lane.</summary>
sealed class LaneRun(NightCourse night) : NightPart(night)
{
    const float HalfLane = 8, PutAhead = 30, ObstacleSeconds = 10, LooksBack = 1.5f;

    static readonly Guid wildfire = new("b9cb4ec1-3e3b-4c1a-919a-a3cc62220d46"), gun = new("80039c30-e559-4291-a9e4-965753deb58a"),
        arcGenerator = new("6a4b30f1-426a-474c-95e4-ab9a3753f0c8");
    static readonly SpriteSheetParticleValue[] obstacles =
        [SpriteSheetParticleValue.ParkourObstacles, SpriteSheetParticleValue.ParkourObstacles1, SpriteSheetParticleValue.ParkourObstacles2];

    /// <summary>Puts each batch at the second of the run that is drawn for it.</summary>
    public void CheckParkour(CancellationToken left)
    {
        if (Night.Map is not ParkourMapConfig run)
            return;
        LookAhead(run.CameraMoveUpDistance, left).Forget();
        Put(run.ObstaclePutConfigs, run.ObstacleInterval, GenerateObstacles);
        Put(run.WildFirePutConfigs, run.PropInterval, () => GenerateParkourProp(wildfire));
        Put(run.GunPutConfigs, run.PropInterval, () => GenerateParkourProp(gun));
        Put(run.ArcGeneratorPutConfigs, run.PropInterval, () => GenerateParkourProp(arcGenerator));

        void Put(List<ParkourItemPutConfig> batches, Vector2 interval, Action place) =>
            batches.ForEach(batch => PutBatch(batch, interval, place, left).Forget());
    }

    /// <summary>The view shows what is behind the hero first, and then what lies ahead.</summary>
    async Task LookAhead(float distance, CancellationToken left)
    {
        await Wait.Until(() => World.TryGet(Hero, out ParkourState run) && run.Timer >= LooksBack, left);
        Night.Camera.MoveUp = distance;
    }

    async Task PutBatch(ParkourItemPutConfig batch, Vector2 interval, Action place, CancellationToken left)
    {
        int second = Dice.Next(batch.SecondRange.X, batch.SecondRange.Y + 1), count = Dice.Next(batch.CountRange.X, batch.CountRange.Y + 1);
        if (World.TryGet(Hero, out ParkourState begun) && begun.Timer > second)
            return; // before the game was closed
        await Wait.Until(() => World.TryGet(Hero, out ParkourState run) && run.Timer >= second, left);
        for (int i = 0; i < count; i++)
        {
            place();
            await CustomTask.Delay((int)(World.Random.NextFloat(interval.X, interval.Y) * 1000), left);
        }
    }

    Vector2 PlaceAhead() => new(World.Random.NextFloat(-HalfLane, HalfLane), PlayerPos.Y + PutAhead);

    void GenerateParkourProp(Guid guid) => Content.Props.Find(guid)?
        .Create(Battle, new AirDropData { Guid = guid, From = AirDropFrom.Activity }, PlaceAhead());

    void GenerateObstacles() =>
        ParkourSystem.Put(Battle, obstacles[World.Random.NextInt(obstacles.Length)], PlaceAhead(), ObstacleSeconds);
}
