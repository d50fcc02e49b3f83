namespace Vornhald.Config;

/// <summary>Two whole numbers of a configuration; most are a range with both ends included.</summary>
public record struct Int2(int X, int Y)
{
    public readonly bool Contains(int value) => X <= value && value <= Y;
    public readonly int Random() => Vornhald.Battle.Core.Luck.Dice.Next(X, Y + 1);
    public override readonly string ToString() => X == Y ? $"{X}" : $"{X}~{Y}";
}
