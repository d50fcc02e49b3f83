namespace Vornhald.Battle.Buffs;

/// <summary>Whatever pierces or bounces gets faster and stronger with every hit after the first.</summary>
public struct HeartSeeker : IBuffData
{
    public float FlySpeedAddRatio;
    public float DamageAddRatio;

    // While it lasts.
    public int Stage;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class HeartSeekerBuffVariable : BuffVariable<HeartSeeker>;
