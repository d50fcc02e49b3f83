namespace Vornhald.Battle.Combat;

/// <summary>A linear modifier: constant + base x (1 + ratio).</summary>
public struct FixValue(float ratio, float constant) : IEquatable<FixValue>
{
    public float Ratio = ratio;
    public float Constant = constant;

    public static FixValue operator +(FixValue l, FixValue r) => new(l.Ratio + r.Ratio, l.Constant + r.Constant);
    public static FixValue operator -(FixValue l, FixValue r) => new(l.Ratio - r.Ratio, l.Constant - r.Constant);
    public static bool operator ==(FixValue l, FixValue r) => l.Equals(r);
    public static bool operator !=(FixValue l, FixValue r) => !l.Equals(r);

    public readonly bool Equals(FixValue other) => Ratio == other.Ratio && Constant == other.Constant;
    public override readonly bool Equals(object? obj) => obj is FixValue other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(Ratio, Constant);
}
