namespace Vornhald.Battle.Combat;

/// <summary>A counted stat: like <see cref="FloatNumeric"/>, cut to whole numbers.</summary>
public struct IntNumeric(int basicValue, float ratio = 0) : INumeric
{
    public int BasicValue = basicValue;
    public int BasicScale;
    public float Ratio = ratio;
    bool isOne;

    public readonly int Value => isOne ? 1 : Whole;
    /// <summary>What all modifiers have made of it, also while only one of it counts.</summary>
    public readonly int Whole => (int)(BasicValue * (1 + BasicScale) * (1 + Ratio));
    public void CountAsOne() => isOne = true;

    public void ModifyBasicValue(float value) => BasicValue = (int)(BasicValue + value);
    public void ModifyRatio(float value) => Ratio += value;
    public void ModifyBasicScale(float value) => BasicScale = (int)(BasicScale * value + value - 1);

    public static IntNumeric operator +(in IntNumeric l, in IntNumeric r) =>
        new(l.BasicValue + r.BasicValue, l.Ratio + r.Ratio);
    public static IntNumeric operator -(in IntNumeric l, in IntNumeric r) =>
        new(l.BasicValue - r.BasicValue, l.Ratio - r.Ratio);

    public static implicit operator IntNumeric(float value) => new((int)value);

    public override readonly string ToString() => FormattableString.Invariant($" {BasicValue}");
}
