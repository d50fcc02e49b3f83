namespace Vornhald.Battle.Events;

/// <summary>Lights up the creature and what stands around it.</summary>
sealed class OnCreatePointLightEventDispatcher : BaseEcsEventDispatcher<OnCreatePointLightEvent>
{
    protected override void Invoke(OnCreatePointLightEvent arg) => Battle.World.Put(arg.Entity, new Light
    {
        Radius = arg.LightRadius, FalloffIntensity = arg.FalloffIntensity, Intensity = arg.Intensity,
    });
}

/// <summary>The tower has set the hero down.</summary>
sealed class OnPlayerTransportEventDispatcher : BaseEcsEventDispatcher<OnPlayerTransport>
{
    protected override void Invoke(OnPlayerTransport arg) =>
        Battle.Particles.Create(new(SpriteSheetParticleValue.SummonMonsterSpawn) { Position = arg.Pos, Scale = new(2), LifeTime = 0.8f });
}

sealed class OnOxygenTerrainDestroyEventDispatcher : BaseEcsEventDispatcher<OnOxygenTerrainDestroy>
{
    protected override void Invoke(OnOxygenTerrainDestroy arg) =>
        Battle.Particles.Create(new(SpriteSheetParticleValue.ShockWave) { Position = arg.Pos, Scale = new(2), LifeTime = 0.8f });
}
