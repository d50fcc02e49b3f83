using System.Globalization;
using System.Text.RegularExpressions;
using Engine.Data;
using Microsoft.Extensions.Logging.Abstractions;
using Tests.Battle.Director;

namespace Bench.Promises;

/// <summary>
/// Tells of each thing what its text promises and what came. What it marks is a question for whoever knows the thing, not yet
/// a fault: some things wait for what hardly ever happens here.
/// </summary>
static partial class PromiseBook
{
    /// <summary>A family is a method that lists its promises, in a file of its own.</summary>
    static readonly OrderedDictionary<string, Func<IEnumerable<Promise>>> families = new()
    {
        ["parts"] = WeaponPromises.Parts,
        ["colours"] = WeaponPromises.Colours,
        ["coloured"] = WeaponPromises.ColouredParts,
        ["offers"] = WeaponPromises.Offers,
        ["blessings"] = HeroPromises.Blessings,
        ["ornaments"] = HeroPromises.Ornaments,
        ["heroes"] = HeroPromises.Heroes,
        ["drinks"] = DrinkPromises.Recipes,
        ["mixes"] = DrinkPromises.Mixes,
        ["cards"] = EndlessPromises.Cards,
        ["curses"] = EndlessPromises.Curses,
        ["goods"] = EndlessPromises.Goods,
        ["rules"] = HousePromises.Rules,
        ["props"] = PropPromises.Props,
        ["pets"] = PetPromises.Pets,
        ["places"] = PlacePromises.Grounds,
        ["bosses"] = BossPromises.Bosses,
    };

    public static string Usage => $"{string.Join('|', families.Keys)} [blade bow.echo] [seconds]";

    const float DefaultSeconds = 20;
    /// <summary>Smaller changes aren't worth a word, and what a text says is hardly ever met better.</summary>
    const double Least = 0.06, Tolerance = 0.15, HarmfulShare = 0.93;
    const string Damage = "damage a second";

    /// <summary>What a text may say in percent, the number that has to change by it, and to what share.</summary>
    static readonly (Regex Words, string Number, Func<double, double> Share)[] sayings =
    [
        (MoreDamage(), "damage of a hit", static percent => 1 + percent),
        (Weaker(), "damage of a hit", static percent => 1 - percent),
        (Sooner(), "attacks a second", static percent => 1 / (1 - percent)),
        (Larger(), "size of shots", static percent => 1 + percent),
        (Longer(), "life of shots", static percent => 1 + percent),
    ];

    static readonly Dictionary<string, string[]> texts = new(new TextTables("content", NullLogger.Instance).All);

    /// <summary>In English.</summary>
    public static string Say(LocalizedString text) => texts.GetValueOrDefault($"Config/{text.Key}")?[0] ?? text.Key;

    public static void Print(string[] words)
    {
        if (words is not [string family, .. string[] rest] || !families.TryGetValue(family, out var list))
            throw new WrongWordException($"Which family of promises? {string.Join(", ", families.Keys)}.");
        float seconds = rest.Select(static word => float.TryParse(word, CultureInfo.InvariantCulture, out float number) ? number : 0).FirstOrDefault(static number => number > 0, DefaultSeconds);
        string[] some = [.. rest.Where(static word => !float.TryParse(word, CultureInfo.InvariantCulture, out _))];
        Promise[] promises = [.. list().Where(promise => some.Length == 0 || some.Any(word => promise.Name.StartsWith(word, StringComparison.OrdinalIgnoreCase)))];
        if (promises.Length == 0)
            throw new WrongWordException($"Nothing there is called \"{string.Join(' ', some)}\".{Spelling.Hint(some[0], list().Select(static promise => promise.Name))}");
        var sights = new Dictionary<Trial, Sight>();
        // Few enough at a time that one sees how it goes.
        foreach (Promise[] few in promises.Chunk(4 * Environment.ProcessorCount))
        {
            Trial[] trials = [.. few.SelectMany(static promise => new[] { promise.Without, promise.With }).Distinct().Where(trial => !sights.ContainsKey(trial))];
            foreach (var (trial, sight) in trials.Zip(Balance.InParallel(trials, trial => trial.Play(seconds))))
                sights[trial] = sight;
            foreach (Promise promise in few)
                Console.WriteLine(Compare(promise, sights[promise.Without], sights[promise.With]));
        }
    }

    static string Compare(Promise promise, Sight without, Sight with)
    {
        string[] names = [.. without.Numbers.Keys.Union(with.Numbers.Keys).Order(StringComparer.Ordinal)];
        List<string> lines = [$"{promise.Name}: {promise.Text}"];
        lines.AddRange(names.Where(name => Math.Abs(with[name] - without[name]) > (with.Certain.Contains(name) ? 0 : Least) * Math.Max(Math.Abs(with[name]), Math.Abs(without[name])))
            .Select(name => $"    {name,-28} {without[name],10:0.###} {with[name],10:0.###} {(without[name] == 0 ? "" : $"{with[name] / without[name] - 1,7:+0%;-0%}")}"));
        if (names.All(name => with[name] == without[name]))
            lines.Add("  ! nothing is changed by it");
        foreach (var (words, number, share) in sayings)
        {
            if (words.Match(promise.Text) is not { Success: true } said || without[number] == 0)
                continue;
            double promised = share(double.Parse(said.Groups[1].Value, CultureInfo.InvariantCulture) / 100), came = with[number] / without[number];
            if (Math.Abs(came - promised) > Tolerance * Math.Abs(promised - 1) + Least / 2)
                lines.Add($"  ! {number}: x{promised:0.00} is promised, x{came:0.00} came");
        }
        if (with[Damage] < HarmfulShare * without[Damage])
            lines.Add($"  ! with it there is less damage: x{with[Damage] / without[Damage]:0.00}");
        lines.AddRange(NightNumbers.Broken(promise.Text, without.Numbers, with.Numbers).Select(static broken => $"  ! {broken}"));
        lines.AddRange(with.Oddities.CountBy(static oddity => oddity).OrderByDescending(static one => one.Value).Take(4).Select(static one => $"  ! {one.Value} times {one.Key}"));
        return string.Join('\n', lines);
    }

    [GeneratedRegex(@"(\d+)%(?:</h>)? more damage")]
    private static partial Regex MoreDamage();
    [GeneratedRegex(@"(?<!hits |\d)(\d+)% (?:weaker|less hard|less damage)")]
    private static partial Regex Weaker();
    [GeneratedRegex(@"(\d+)% sooner")]
    private static partial Regex Sooner();
    [GeneratedRegex(@"(?<!(?:[Cc]reatures|[Ee]nemies|[Ee]lites|[Bb]osses|[Ee]verybody|You|you) (?:are|is) |\d)(\d+)% larger")]
    private static partial Regex Larger();
    [GeneratedRegex(@"(?<!lasts |\d)(\d+)% longer")]
    private static partial Regex Longer();
}
