namespace Vornhald.Battle.Buffs;

/// <summary>The dead body flies off.</summary>
public struct FlyingBody : IBuffData
{
    public Vector2 FlyingDir;
    public float FlyingSpeedValue;
    /// <summary>It grows as much.</summary>
    public float FlyingScaleValue;

    // While it lasts.
    public bool Init;
    public float ScaleBackUp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class FlyBodyBuffVariable : BuffVariable<FlyingBody>;
