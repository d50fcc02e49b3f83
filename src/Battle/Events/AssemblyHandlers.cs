namespace Vornhald.Battle.Events;

/// <summary>The hero lies about in pieces: a wave keeps creatures off, and nobody fires until he is whole.</summary>
sealed class OnCreateAssemblyPartEventDispatcher : BaseEcsEventDispatcher<OnCreateAssemblyPartEvent>
{
    const float WaveDistance = 10;

    static readonly SpriteSheetParticleValue[] looks =
    [
        SpriteSheetParticleValue.AssemblyPartBody, SpriteSheetParticleValue.AssemblyPartArmLeft, SpriteSheetParticleValue.AssemblyPartArmRight,
        SpriteSheetParticleValue.AssemblyPartLegLeft, SpriteSheetParticleValue.AssemblyPartLegRight,
    ];

    protected override void Invoke(OnCreateAssemblyPartEvent arg)
    {
        World world = Battle.World;
        Vector2 hero = Battle.Services.CenterControlComponent.PlayerPosProp;
        Battle.Get<WeaponControl>().EnableGenerateJob = false;
        Battle.Events.Raise(new OnCreateShockWaveEvent(new ShockWave { Radius = arg.WaveRadius, Distance = WaveDistance }, scale: 1));
        foreach (ref readonly QuadrantData unit in Battle.Get<Quadrants>().Units.Near(hero, arg.WaveRadius))
        {
            if (world.Has<Enemy>(unit.Entity))
                world.Give(unit.Entity, new Dizziness { Time = arg.DizzinessTime }, anew: true);
        }
        var around = new RelativeEnemySpawnCenter { AngleRange = new(0, 360), DistanceRange = new(arg.Distance) };
        foreach (SpriteSheetParticleValue look in looks[arg.Found..])
            Scatter(look, around.GetCenter(ref world.Random, SpawnField.Of(Battle)));
    }

    void Scatter(SpriteSheetParticleValue look, Vector2 place)
    {
        Entity part = Battle.Particles.CreatePickup(Battle.World, look, place, new AssemblyPart());
        Entity line = Battle.Particles.Create(new(SpriteSheetParticleValue.ArcGeneratorBasic) { LifeTime = MathUtility.Infinity });
        Battle.World.Put(line, new AssemblyLine { Part = part });
    }
}

sealed class OnRebornEventDispatcher : BaseEcsEventDispatcher<OnRebornEvent>
{
    protected override void Invoke(OnRebornEvent arg)
    {
        Battle.Get<WeaponControl>().GoOn(Battle);
        foreach (Entity part in Battle.World.Query<AssemblyPart>().ToList())
            Battle.World.Add<Destroy>(part);
    }
}
