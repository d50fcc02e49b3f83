namespace Vornhald.Battle.Events;

/// <summary>Lights up the creature and what stands around it.</summary>
sealed class OnCreatePointLightEventDispatcher : BaseEcsEventDispatcher<OnCreatePointLightEvent>
{
    protected override void Invoke(OnCreatePointLightEvent arg) => Battle.World.Put(arg.Entity, new Light
    {
        Radius = arg.LightRadius, FalloffIntensity = arg.FalloffIntensity, Intensity = arg.Intensity,
    });
}
