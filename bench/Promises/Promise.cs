namespace Bench.Promises;

/// <summary>What a text says, and the same night with what it speaks of and without it.</summary>
/// <param name="Name">As one asks for it.</param>
/// <param name="Text">In English.</param>
sealed record Promise(string Name, string Text, Trial With, Trial Without)
{
    /// <summary>Whatever the scene.</summary>
    public string Thing { get; private init; } = Name;
    /// <summary>
    /// Nights in which creatures come as they like. Whether a weapon is worth having is seen there, not among those who stand
    /// where they are put. Where that tells nothing, another fight on the field says whether it was chance.
    /// </summary>
    public (Trial With, Trial Without)? Nights { get; init; }
    /// <summary>The promise as its nights tell it. It must have some.</summary>
    public Promise AtNight => this with { With = Nights!.Value.With, Without = Nights.Value.Without };
    /// <summary>The promise with nights that leave less to chance. It must have some.</summary>
    public Promise Closer => this with { Nights = (Nights!.Value.With.Closer, Nights.Value.Without.Closer) };

    /// <summary>Makes a promise that is tried on the field.</summary>
    public static Promise Of(string name, string text, Field with, Func<Field, Field> without) =>
        new(with.Scene.Name == "" ? name : $"{name} ({with.Scene.Name})", text, with, without(with)) { Thing = name };
    /// <summary>Makes the same promise once more for another scene.</summary>
    public Promise Also(string scene) => this with { Name = $"{Name} ({scene})" };
}

/// <summary>A night in which somebody looks. Trials that are equal are played once for all promises that need them.</summary>
abstract record Trial
{
    /// <summary>Looks until so much time is over.</summary>
    public abstract Sight Play(float seconds);
    /// <summary>The same trial with less luck in it, or at least with other luck.</summary>
    public virtual Trial Closer => this;
}

/// <summary>What was to be seen, in numbers.</summary>
sealed class Sight
{
    public SortedDictionary<string, double> Numbers { get; } = new(StringComparer.Ordinal);
    /// <summary>Numbers that don't depend on chance, so that the smallest change of them counts.</summary>
    public HashSet<string> Certain { get; } = [];
    /// <summary>The share by which chance alone may change the damage, as nights differ from each other.</summary>
    public double Doubt { get; set; }
    /// <summary>What is odd whatever it is compared with.</summary>
    public List<string> Oddities { get; } = [];

    public const string AtNight = "at night: ";

    /// <summary>Adds what was seen in whole nights.</summary>
    public Sight At(Sight nights)
    {
        var both = new Sight();
        both.Doubt = nights.Doubt;
        both.Certain.UnionWith(Certain);
        both.Oddities.AddRange(Oddities);
        foreach (var (name, number) in Numbers)
            both[name] = number;
        foreach (var (name, number) in nights.Numbers)
            both[AtNight + name] = number;
        return both;
    }

    public double this[string name]
    {
        get => Numbers.GetValueOrDefault(name);
        set => Numbers[name] = value;
    }
}
