namespace Vornhald.Battle.Events;

/// <summary>Lights up the creature and what stands around it.</summary>
sealed class OnCreatePointLightEventDispatcher : BaseEcsEventDispatcher<OnCreatePointLightEvent>
{
    protected override void Invoke(OnCreatePointLightEvent arg) => Battle.World.Put(arg.Entity, new Light
    {
        Radius = arg.LightRadius, FalloffIntensity = arg.FalloffIntensity, Intensity = arg.Intensity,
        Color = arg.Color, Offset = arg.Offset, Kindling = Light.KindlingTime,
    });
}

/// <summary>Somewhere in view, but not beside the hero. Where there is no such place, none opens.</summary>
sealed class CreateBlackHoleEventDispatcher : BaseEcsEventDispatcher<OnCreateBlackHoleEvent>
{
    const float Nearest = 10, ScaleOfRadius = 1 / 6f;

    protected override void Invoke(OnCreateBlackHoleEvent arg)
    {
        var field = SpawnField.Of(Battle);
        var view = new EllipseEnemySpawnShape { a = field.View.X, b = field.View.Y };
        Span<Vector2> place = stackalloc Vector2[1];
        int refused = 0;
        do
        {
            if (refused++ > SpawnField.MostRefusals)
                return;
            view.Scatter(ref Battle.World.Random, field, field.PlayerPos, place);
        }
        while (Vector2.Distance(place[0], field.PlayerPos) < Nearest);
        Entity hole = Battle.Particles.Create(new(SpriteSheetParticleValue.BlackHole)
        {
            Position = new(place[0], 0), Scale = new(arg.Radius * ScaleOfRadius), LifeTime = arg.Duration,
        });
        Battle.World.Put(hole, new BlackHoleArea(arg.Radius, arg.ForceValue));
    }
}

sealed class CreateCoinMachineEventDispatcher : BaseEcsEventDispatcher<CreateCoinMachineEvent>
{
    protected override void Invoke(CreateCoinMachineEvent arg)
    {
        Vector2 place = new RelativeEnemySpawnCenter { AngleRange = arg.data.AngleRange, DistanceRange = arg.data.DistanceRange }
            .GetCenter(ref Battle.World.Random, SpawnField.Of(Battle));
        Entity machine = Battle.Particles.Create(new(arg.data.MachinData.CoinMachine) { Position = new(place, 0), LifeTime = arg.data.MachinData.Duration });
        Battle.World.Put(machine, arg.data.MachinData);
    }
}

/// <summary>The more force has gathered, the larger.</summary>
sealed class OnCreateLightningEventDispatcher : BaseEcsEventDispatcher<OnCreateLightning>
{
    const float ShownShare = 0.5f;

    protected override void Invoke(OnCreateLightning arg)
    {
        RecoilLightning lightning = arg.RecoilLightning;
        Battle.Particles.Create(new(SpriteSheetParticleValue.ArcGeneratorConductorThunder)
        {
            Position = new(arg.Position, 0), Scale = new(lightning.LightningRate * lightning.AllForce * ShownShare), LifeTime = lightning.LightningLifeTime,
        });
        Battle.World.Create(new LightningDamageArea { Buff = lightning }, new SelfDestroy(lightning.LightningLifeTime),
            LocalToWorld.At(arg.Position, lightning.AllForce), ColliderShape2D.Circle(lightning.DamageRadiusRate), TriggerBody.Weapon,
            new Buf<CollisionEvent>(), new Buf<ImmuneCollision>());
    }
}

/// <summary>A single wave where the hero stands now.</summary>
sealed class OnCreateShockWaveEventDispatcher : BaseEcsEventDispatcher<OnCreateShockWaveEvent>
{
    const float Never = 999, Lasts = 2;

    protected override void Invoke(OnCreateShockWaveEvent arg)
    {
        FloatNumeric radius = arg.shockWave.Radius;
        radius.ModifyBasicScale(arg.scale);
        Battle.World.Create(new Translation(Battle.Services.CenterControlComponent.PlayerPosProp), new LocalToWorld(), new SelfDestroy(Lasts), new ShockWave
        {
            Count = new(1), Interval = Never, Radius = radius, Distance = arg.shockWave.Distance, Damage = arg.shockWave.Damage, Time = MathUtility.Infinity,
        });
    }
}

/// <summary>The hero leaves his decoy in a puff.</summary>
sealed class OnCreateSubstituteEventDispatcher : BaseEcsEventDispatcher<OnCreateSubstituteEvent>
{
    const float Lasts = 0.8f;

    protected override void Invoke(OnCreateSubstituteEvent arg) => Battle.Particles.Create(new(SpriteSheetParticleValue.SummonMonsterSpawn)
    {
        Position = new Vector3(arg.Position, 0) + arg.Offset, LifeTime = Math.Min(arg.Time, Lasts),
    });
}
