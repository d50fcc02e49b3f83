namespace Vornhald.Battle.Buffs;

/// <summary>Marked enemies throw needles when they are hurt; whoever touches them is marked, too.</summary>
[Keep]
public struct ShootNeedling : IBuffData
{
    public bool Penetrate;
    public ColliderShape2D ColliderShape2D;
    [Sum] public float Damage;
    /// <summary>Seconds until a needle can hurt the same one again.</summary>
    public float DamageDuration;
    public float SpeedValue;
    public float Size;
    /// <summary>Seconds a needle lasts.</summary>
    public float Duration;
    /// <summary>Seconds a mark lasts that was passed on.</summary>
    public float BuffDuration;
    /// <summary>Seconds from one needle to the next.</summary>
    public float OnDamageDuration;
    [Reset] public float TagScale;

    // While it lasts.
    public bool Init;
    [Reset] public float OnDamageDurationTimer;
    [Reset] public Entity Tag;

    public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

public sealed class ShootNeedlingVariable : BuffVariable<ShootNeedling>;
