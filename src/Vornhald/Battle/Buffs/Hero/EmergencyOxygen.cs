namespace Vornhald.Battle.Buffs;

/// <summary>A reserve of oxygen for when it runs short.</summary>
public struct EmergencyOxygen : IBuffData
{
    /// <summary>Begins below this.</summary>
    public float StartValue;
    public float AddValuePerSecond;
    /// <summary>Seconds it lasts.</summary>
    public int TotalCount;

    // While it lasts.
    public bool IsReady;
    public float Timer;
    public float Count;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class EmergencyOxygenVariable : BuffVariable<EmergencyOxygen>
{
    protected override EmergencyOxygen Add(EmergencyOxygen present, EmergencyOxygen added) =>
        base.Add(present, added) with { Time = MathUtility.Infinity };
}
