namespace Vornhald.Battle.Combat;

/// <summary>A value with a maximum that upgrades can raise.</summary>
public struct Value(float value)
{
    public FloatNumeric MaxValue = value;
    public float CurrentValue = value;

    public readonly float FillAmount => CurrentValue / MaxValue.Value;
    public void Reset() => CurrentValue = MaxValue.Value;
}
