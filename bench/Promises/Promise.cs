namespace Bench.Promises;

/// <summary>What a text says, and the same night with what it speaks of and without it.</summary>
/// <param name="Name">As one asks for it.</param>
/// <param name="Text">In English.</param>
sealed record Promise(string Name, string Text, Trial With, Trial Without)
{
    /// <summary>On the field.</summary>
    public static Promise Of(string name, string text, Field with, Func<Field, Field> without) =>
        new(with.Scene.Name == "" ? name : $"{name} ({with.Scene.Name})", text, with, without(with));
}

/// <summary>A night in which somebody looks. Trials that are equal are played once for all promises that need them.</summary>
abstract record Trial
{
    /// <summary>Looks until so much time is over.</summary>
    public abstract Sight Play(float seconds);
}

/// <summary>What was to be seen, in numbers.</summary>
sealed class Sight
{
    public SortedDictionary<string, double> Numbers { get; } = new(StringComparer.Ordinal);
    /// <summary>Numbers that don't depend on chance, so that the smallest change of them counts.</summary>
    public HashSet<string> Certain { get; } = [];
    /// <summary>What is odd whatever it is compared with.</summary>
    public List<string> Oddities { get; } = [];

    public double this[string name]
    {
        get => Numbers.GetValueOrDefault(name);
        set => Numbers[name] = value;
    }
}
