namespace Vornhald.Battle.Combat;

/// <summary>
/// A measured stat: basic value x (1 + scale) x (1 + ratio). Ratios of several sources add up, scales multiply.
/// In files it is a plain number, or an object once it carries a scale or a ratio.
/// </summary>
public struct FloatNumeric(float basicValue, float ratio = 0) : INumeric
{
    public float BasicValue = basicValue;
    public float BasicScale;
    public float Ratio = ratio;
    bool isSet;
    float setValue;

    public readonly float Value => isSet ? setValue : BasicValue * (1 + BasicScale) * (1 + Ratio);

    public void ModifyBasicValue(float value) => BasicValue += value;
    public void ModifyRatio(float value) => Ratio += value;
    /// <summary>The rule of <see cref="Percent"/>.</summary>
    public void More(float share) => BasicScale = Percent.More(BasicScale, share);
    /// <summary>Takes back what <see cref="More"/> has given for a while.</summary>
    public void NoMore(float share) => BasicScale = (1 + BasicScale) / (1 + share) - 1;
    public void ModifyBasicScale(float value) => BasicScale = BasicScale * value + value - 1;

    /// <summary>Overrides every modifier until <see cref="RemoveSetValue"/>.</summary>
    public void SetValue(float value) => (isSet, setValue) = (true, value);
    public void RemoveSetValue() => (isSet, setValue) = (false, 0);

    public static FloatNumeric operator +(in FloatNumeric l, in FloatNumeric r) =>
        new(l.BasicValue + r.BasicValue, l.Ratio + r.Ratio);
    public static FloatNumeric operator -(in FloatNumeric l, in FloatNumeric r) =>
        new(l.BasicValue - r.BasicValue, l.Ratio - r.Ratio);
    public static implicit operator FloatNumeric(float value) => new(value);

    public override readonly string ToString() => FormattableString.Invariant($" {BasicValue}");
}
