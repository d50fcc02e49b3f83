namespace Vornhald.Battle.Buffs;

/// <summary>The shot sends out ripples as it flies. Their ratios are of the weapon's own values.</summary>
public struct Rippling : IBuffData
{
    [Replace] public float Interval;
    [Replace] public float BulletDamageRatio;
    [Replace] public float BulletRepulseRatio;
    [Replace] public float BulletSpeedToRadiusRatio;
    [Replace] public float SpreadSpeed;
    public float RipplingDamageColdDown;
    /// <summary>For shots without a body.</summary>
    public ColliderShape2D ColliderShape;

    // While it lasts.
    public float Timer;
    public bool Init;

    [Replace] public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class RipplingBuffVariable : BuffVariable<Rippling>;
