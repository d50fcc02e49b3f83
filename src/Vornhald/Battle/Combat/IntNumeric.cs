/*
 * Keeps a whole-number stat as a base with two multipliers and works out its value on demand. The
 * converter reads and writes the base alone, so a stat read from JSON starts with scale and ratio
 * 0.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vornhald.Battle.Combat;

/// <summary>A counted stat: like <see cref="FloatNumeric"/>, cut to whole numbers.</summary>
[JsonConverter(typeof(IntNumericConverter))]
public struct IntNumeric(int basicValue, float ratio = 0) : INumeric
{
    public int BasicValue = basicValue;
    public int BasicScale;
    public float Ratio = ratio;

    /// <summary>
    /// The cut comes last and goes toward zero: base 5 with ratio 0.5 gives 7.5 and so 7.
    /// </summary>
    public readonly int Value => (int)(BasicValue * (1 + BasicScale) * (1 + Ratio));

    public void ModifyBasicValue(float value) => BasicValue = (int)(BasicValue + value);
    public void ModifyRatio(float value) => Ratio += value;
    /// <summary>
    /// Multiplies the factor (1 + BasicScale) by value: scale 1 times 3 gives 3 + 3 - 1 = 5, and 1
    /// + 5 is 2 * 3.
    /// </summary>
    public void ModifyBasicScale(float value) => BasicScale = (int)(BasicScale * value + value - 1);

    public static IntNumeric operator +(in IntNumeric l, in IntNumeric r) =>
        new(l.BasicValue + r.BasicValue, l.Ratio + r.Ratio);
    public static IntNumeric operator -(in IntNumeric l, in IntNumeric r) =>
        new(l.BasicValue - r.BasicValue, l.Ratio - r.Ratio);

    public override readonly string ToString() => FormattableString.Invariant($" {BasicValue}");
}

/// <summary>In files it is a plain number.</summary>
sealed class IntNumericConverter : JsonConverter<IntNumeric>
{
    public override IntNumeric Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => new(reader.GetInt32());
    public override void Write(Utf8JsonWriter writer, IntNumeric value, JsonSerializerOptions options) =>
        writer.WriteNumberValue(value.BasicValue);
}
