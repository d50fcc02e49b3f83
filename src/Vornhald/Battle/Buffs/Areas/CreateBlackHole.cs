namespace Vornhald.Battle.Buffs;

/// <summary>A black hole opens from time to time.</summary>
public struct CreateBlackHole : IBuffData
{
    [Sum] public FloatNumeric BlackHoleRadius;
    public float ForceValue;
    public float Interval;
    public float Duration;

    // While it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class CreateBlackHoleBuffVariable : BuffVariable<CreateBlackHole>;
