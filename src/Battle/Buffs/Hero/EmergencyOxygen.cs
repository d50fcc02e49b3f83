namespace Vornhald.Battle.Buffs;

/// <summary>A reserve of oxygen for when it runs short.</summary>
public struct EmergencyOxygen : IHeroBuff
{
    /// <summary>The oxygen below which it begins.</summary>
    [Max] public float StartValue;
    [Max] public float AddValuePerSecond;
    /// <summary>Seconds for which it lasts.</summary>
    [Sum] public int TotalCount;

    // These change while it lasts.
    public bool IsReady;
    public float Timer;
    public float Count;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class EmergencyOxygenBuffSystem : BuffSystem<EmergencyOxygen>;
