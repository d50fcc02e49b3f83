namespace Vornhald.Battle.Buffs;

/// <summary>The shot turns to the nearest enemy.</summary>
public struct Track : IBuffData
{
    /// <summary>Degrees it can turn in a second.</summary>
    [Sum] public float PerSecMaxOffset;
    /// <summary>How far it looks for an enemy.</summary>
    [Max] public float Radius;
    /// <summary>It swings around its way to the enemy.</summary>
    [Sum] public bool IsUseSwing;
    [Sum] public Swing Swing;
    /// <summary>The picture turns, too.</summary>
    [Sum] public bool IsChangeRotation;
    /// <summary>Seconds until it may look for another one.</summary>
    public float TrackTargetSwitchColdDown;
    /// <summary>Then it goes for whoever is nearest, even if the last one lives.</summary>
    public bool SwitchTargetAfterColdDown;
    /// <summary>Large shots look farther.</summary>
    public bool RadiusChangeWithScale;
    /// <summary>Rests: the shot keeps its way.</summary>
    public bool CustomEffectOff;

    // While it lasts.
    public Entity Target;
    public float SwitchColdDown;
    public bool IsInit;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class TrackBuffVariable : BuffVariable<Track>;
