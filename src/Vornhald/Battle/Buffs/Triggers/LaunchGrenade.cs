namespace Vornhald.Battle.Buffs;

/// <summary>The weapon throws grenades from time to time.</summary>
[Keep]
public struct LaunchGrenade : IBuffData
{
    /// <summary>Grenades at a time.</summary>
    [Sum] public int Value;
    public ColliderShape2D ColliderShape2D;
    public float Damage;
    public float DamageColdDown;
    public float Interval;
    /// <summary>How fast they roll on the ground.</summary>
    public float Radian;
    public float SpeedValue;
    public Parabola Parabola;
    public Explode Explode;

    // While it lasts.
    [Reset] public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class LaunchGrenadeVariable : BuffVariable<LaunchGrenade>;
