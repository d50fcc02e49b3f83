namespace Vornhald.Battle.Buffs;

/// <summary>Champagne heals the hero and makes him fast.</summary>
public struct SwimmingInChampagne : IBuffData
{
    public float SpeedAddition;
    /// <summary>The point that must be in it, seen from the hero.</summary>
    [Keep] public Vector2 Offset;
    /// <summary>Each time he gets half of it.</summary>
    [Keep] public int HPHealPerSecond;
    /// <summary>Seconds it lasts once he is out.</summary>
    [Keep] public float BuffTimeWhenLeave;
    public float HealFrequency;

    // While it lasts.
    public float Timer;
    public float HealTime;
    public bool SpeedUp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class SwimmingInChampagneVariable : BuffVariable<SwimmingInChampagne>;
