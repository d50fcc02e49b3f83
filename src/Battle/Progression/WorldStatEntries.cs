namespace Vornhald.Battle.Progression;

// Bonuses that change the place, and who comes along.

/// <summary>Lets luck choose in his place.</summary>
public sealed class OpenRandomSelectStatEntry : LiquorStatEntry
{
    protected override void Change(ref LiquorData rules) => rules.IsRandomSelect = true;
}

/// <summary>Pets that come along at the start.</summary>
public sealed class RandomSpawnPetStatEntry : LiquorStatEntry
{
    public int RandomCount;
    protected override void Change(ref LiquorData rules) => rules.RandomSpawnPetCount = RandomCount;
}

/// <summary>Night where it would be day, and the other way round.</summary>
public sealed class DayAlternatesWithNightStatEntry : LiquorStatEntry
{
    protected override void Change(ref LiquorData rules) => rules.DayAlternatesWithNight = true;
}

/// <summary>Stones fall until the battle is over.</summary>
public sealed class MeteoriteForeverStatEntry : StatEntry
{
    public override void Invoke(BattleContext battle, Entity hero) =>
        Content.Props.Values.OfType<MeteoritePropConfig>().FirstOrDefault()?.Invoke(battle, default, float.MaxValue);
}

/// <summary>The hero carries a lamp through a dark world.</summary>
public sealed class InnerWorldLightStatEntry : StatEntry
{
    /// <summary>What is seen of the ground without any lamp.</summary>
    public float LightIntensity;
    public float FalloffIntensity, PointLightOuterRadius, PointLightInnerRadius, PointLightIntensity;
    /// <summary>What is seen of creatures without any lamp.</summary>
    public float GlobalLightIntensity;

    public override void Invoke(BattleContext battle, Entity hero)
    {
        battle.World.Put(hero, new InnerWorldLight { LightIntensity = LightIntensity });
        battle.World.Put(hero, new Light
        {
            Radius = PointLightOuterRadius, Inner = PointLightInnerRadius, FalloffIntensity = FalloffIntensity, Intensity = PointLightIntensity,
        });
        if (battle.Frame.Find<ColorChangeSystem>() is { } night)
            night.GlobalLightIntensity = GlobalLightIntensity;
    }
}

/// <summary>Raises the view, in half heights.</summary>
public sealed class AddMaxCinemaDisStatEntry : LiquorStatEntry
{
    public float Value;
    protected override void Change(ref LiquorData rules) => rules.AddCameraRigVirtualCameraLen = Value;
}
