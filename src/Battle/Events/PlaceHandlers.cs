namespace Vornhald.Battle.Events;

// What is seen and heard where the hero was carried, and where a place has changed.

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

/// <summary>A flash where he comes out, and dust along his way.</summary>
sealed class OnTeleportCompleteEventDispatcher : BaseEcsEventDispatcher<OnTeleportCompleteEvent>
{
    const float Flash = 0.8f, Step = 2;

    protected override void Invoke(OnTeleportCompleteEvent arg)
    {
        Battle.Services.AudioEvent.StartEvent("event:/Bless/Blue-Portal");
        Battle.Particles.Create(new(SpriteSheetParticleValue.SummonMonsterSpawn) { Position = new(arg.Pos, 0), Scale = new(2), LifeTime = Flash });
        for (float gone = Step; gone < arg.Dis; gone += Step)
            Battle.Particles.Create(new(SpriteSheetParticleValue.FootDust) { Position = new(arg.Pos + arg.Dir.Direction() * gone, 0), Scale = new(2) });
    }
}
