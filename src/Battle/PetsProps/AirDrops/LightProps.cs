namespace Vornhald.Battle.PetsProps;

// Props for the night.

/// <summary>Makes the whole night brighter.</summary>
public sealed class GlobalLightPropConfig : LastingPropConfig
{
    public float DurationTime;
    public float AddIntensity;

    public override float Seconds => DurationTime;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds) => battle.Start(async left =>
    {
        ColorChangeSystem night = battle.Frame.Find<ColorChangeSystem>()!;
        night.GlobalLightIntensity += AddIntensity;
        await CustomTask.Delay(TimeSpan.FromSeconds(seconds), left);
        night.GlobalLightIntensity -= AddIntensity;
    });
}

/// <summary>Lights a fire where it was taken.</summary>
public sealed class PointLightPropConfig : LastingPropConfig
{
    public float DurationTime;
    public float LightRadius;
    public float Intensity;
    /// <summary>The share of the radius in which the light grows weaker.</summary>
    public float FalloffIntensity;

    public override float Seconds => DurationTime;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds) => battle.World.Put(
        battle.Particles.Create(new(SpriteSheetParticleValue.PointLightPropFire) { Position = new(place, 0), Scale = new(1.5f), LifeTime = seconds }),
        new Light { Radius = LightRadius, Intensity = Intensity, FalloffIntensity = FalloffIntensity });
}
