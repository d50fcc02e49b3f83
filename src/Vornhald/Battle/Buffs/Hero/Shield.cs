namespace Vornhald.Battle.Buffs;

/// <summary>Shields take the damage, and come back after a while without any.</summary>
public struct Shield : IBuffData
{
    [Sum] public IntNumeric ShieldCount;
    [Sum] public FloatNumeric ResetColdDown;
    [Sum] public FloatNumeric ShieldHp;

    // While it lasts.
    [Keep] public float ResetTimer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}
