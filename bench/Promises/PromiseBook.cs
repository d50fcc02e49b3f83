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
        ["boosts"] = WeaponPromises.Boosts,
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
    /// <summary>How much longer whatever seems broken is looked at, as chance says much in a short fight.</summary>
    const float Closer = 4;
    /// <summary>Smaller changes aren't worth a word, and what a text says is hardly ever met better.</summary>
    const double Least = 0.06, Tolerance = 0.15, HarmfulShare = 0.93, HardlyAnything = 0.1;
    const string Damage = "damage a second", Lost = "health lost a second", Mark = "  ! ";

    /// <summary>What a text may say in percent, the number that has to change by it, and to what share.</summary>
    static readonly (Regex Words, string Number, Func<double, double> Share)[] sayings =
    [
        (MoreDamage(), "damage of a hit", static percent => 1 + percent),
        (Weaker(), "damage of a hit", static percent => 1 - percent),
        (Weakened(), "weakest blow", static percent => 1 - percent),
        (DashSooner(), "pause after a dash", static percent => 1 - percent),
        (DashFaster(), "pace of a dash", static percent => 1 + percent),
        (FrenzySooner(), "pause after a frenzy", static percent => 1 - percent),
        (Sooner(), "attacks a second", static percent => 1 / (1 - percent)),
        (Larger(), "size of shots", static percent => 1 + percent),
        (Longer(), "life of shots", static percent => 1 + percent),
    ];
    /// <summary>What is said of some shots only shows in the greatest of them, and what grows from hit to hit in the first.</summary>
    static readonly Dictionary<string, string> greatest = new() { ["damage of a hit"] = "hardest hit", ["size of shots"] = "largest shot" };

    static readonly TextTables texts = new("content", NullLogger.Instance);

    /// <summary>Writes a text in English.</summary>
    public static string Say(LocalizedString text) => texts.Find("Config", text.Key)?[0] ?? text.Key;

    /// <summary>Gives how many it has marked.</summary>
    public static int Print(string[] words)
    {
        if (words is not [string family, .. string[] rest] || !families.TryGetValue(family, out var list))
            throw new WrongWordException($"Which family of promises? {string.Join(", ", families.Keys)}.");
        float seconds = rest.Select(static word => float.TryParse(word, CultureInfo.InvariantCulture, out float number) ? number : 0)
            .FirstOrDefault(static number => number > 0, DefaultSeconds);
        string[] some = [.. rest.Where(static word => !float.TryParse(word, CultureInfo.InvariantCulture, out _))];
        Promise[] promises = [.. list()
            .Where(promise => some.Length == 0 || some.Any(word => promise.Name.StartsWith(word, StringComparison.OrdinalIgnoreCase)))];
        if (promises.Length == 0)
            throw new WrongWordException("Nothing there is called "
                + $"\"{string.Join(' ', some)}\".{Spelling.Hint(some[0], list().Select(static promise => promise.Name))}");
        Dictionary<Trial, Sight> sights = [], closer = [], nights = [];
        // Waves tell about damage only, and texts that promise nothing keep their word.
        var idle = new HashSet<string>(
            promises.Where(static promise => promise.With is not Waves && !promise.Text.StartsWith("Does nothing", StringComparison.Ordinal))
                .Select(static promise => promise.Thing));
        int marked = 0;
        // Few enough at a time that one sees how it goes.
        foreach (Promise[] few in promises.Chunk(12 * Environment.ProcessorCount))
        {
            Look(few, sights, seconds);
            Look([.. few.Where(promise => promise.With is not Waves && Compare(promise, sights[promise.Without], sights[promise.With]).Contains(Mark))], closer,
                Closer * seconds);
            // What seems to do harm is looked at in many nights.
            Look([.. few.Where(promise => promise.Nights != null && closer.GetValueOrDefault(promise.With, sights[promise.With]) is var with
                    && IsSuspicious(promise, closer.GetValueOrDefault(promise.Without, sights[promise.Without]), with))
                .Select(static promise => promise.AtNight)], nights, seconds);
            // Among so many things chance harms some in as many nights, so harm has to be there in more of them.
            Promise[] harmful = [.. few.Where(promise => promise.Nights != null && Best(promise) is var (before, after) && IsHarmful(promise, before, after))];
            foreach (Promise promise in harmful)
                few[Array.IndexOf(few, promise)] = promise.Closer;
            Look([.. harmful.Select(static promise => promise.Closer.AtNight)], nights, seconds);
            foreach (Promise promise in few)
            {
                (Sight without, Sight with) = Best(promise);
                string report = Compare(promise, without, with);
                marked += report.Contains(Mark) ? 1 : 0;
                Console.WriteLine(report);
                if (Names(without, with).Any(name => with[name] != without[name]))
                    idle.Remove(promise.Thing);
            }
        }
        foreach (string thing in idle)
            Console.WriteLine($"{thing}\n{Mark}nothing is changed by it");
        marked += idle.Count;
        Console.WriteLine($"{marked} of {promises.Length} are marked with \"{Mark.Trim()}\".");
        return marked;

        (Sight Without, Sight With) Best(Promise promise)
        {
            // A trial may have been looked at again for another promise only.
            var best = closer.ContainsKey(promise.With) && closer.ContainsKey(promise.Without) ? closer : sights;
            (Sight without, Sight with) = (best[promise.Without], best[promise.With]);
            return promise.Nights is var (withIt, withoutIt) && nights.TryGetValue(withIt, out Sight? seen) && nights.TryGetValue(withoutIt, out Sight? before)
                ? (without.At(before), with.At(seen)) : (without, with);
        }
    }

    /// <summary>Plays each of them once.</summary>
    public static Dictionary<Trial, Sight> Look(IEnumerable<Trial> some, float seconds)
    {
        Trial[] trials = [.. some.Distinct()];
        return trials.Zip(Balance.InParallel(trials, trial => trial.Play(seconds))).ToDictionary(static one => one.First, static one => one.Second);
    }

    static void Look(Promise[] promises, Dictionary<Trial, Sight> sights, float seconds)
    {
        foreach (var (trial, sight) in Look(promises.SelectMany(static promise => new[] { promise.Without, promise.With })
            .Where(trial => !sights.ContainsKey(trial)), seconds))
            sights[trial] = sight;
    }

    /// <summary>Whether there is less damage, and not because it keeps off those who would hurt him.</summary>
    static bool IsSuspicious(Promise promise, Sight without, Sight with) => Share(without, with) < HarmfulShare
        && !(KeepsOff().IsMatch(promise.Text) && with[Seen(with) + Lost] <= without[Seen(with) + Lost] + HardlyAnything);

    /// <summary>Chance doesn't explain it.</summary>
    static bool IsHarmful(Promise promise, Sight without, Sight with) => IsSuspicious(promise, without, with)
        && Share(without, with) + 2 * Math.Sqrt(without.Doubt * without.Doubt + with.Doubt * with.Doubt) < 1;

    static string Seen(Sight with) => with.Numbers.ContainsKey(Sight.AtNight + Damage) ? Sight.AtNight : "";
    static double Share(Sight without, Sight with) => without[Seen(with) + Damage] is > 0 and var damage ? with[Seen(with) + Damage] / damage : 1;

    static string[] Names(Sight without, Sight with) => [.. without.Numbers.Keys.Union(with.Numbers.Keys).Order(StringComparer.Ordinal)];

    static string Compare(Promise promise, Sight without, Sight with)
    {
        string[] names = Names(without, with);
        List<string> lines = [$"{promise.Name}: {promise.Text}"];
        lines.AddRange(names.Where(name => Math.Abs(with[name] - without[name]) > (with.Certain.Contains(name)
            ? 0 : Least) * Math.Max(Math.Abs(with[name]), Math.Abs(without[name])))
            .Select(name => $"    {name,-28} {without[name],10:0.###} {with[name],10:0.###} "
            + $"{(without[name] == 0 ? "" : $"{with[name] / without[name] - 1,7:+0%;-0%}")}"));
        foreach (var (words, of, share) in sayings)
        {
            string number = OfSome().IsMatch(promise.Text) ? greatest.GetValueOrDefault(of, of)
                : FromHitToHit().IsMatch(promise.Text) && of == "damage of a hit" ? "usual first hit" : of;
            if (words.Match(promise.Text) is not { Success: true } said || without[number] == 0)
                continue;
            double promised = share(double.Parse(said.Groups[1].Value, CultureInfo.InvariantCulture) / 100), came = with[number] / without[number];
            bool IsKept(string number) => Math.Abs(with[number] / without[number] - promised) <= Tolerance * Math.Abs(promised - 1) + Least / 2;
            // What some colours throw besides does the damage that their own text names, whatever is on the weapon.
            bool IsDiluted(string number) => number == "damage of a hit" && IsKept("usual first hit") && (came - 1) / (promised - 1) > 0.6;
            // Where hits of several kinds come in another mixture, all are as promised if the softest and the hardest are. What
            // comes of a shot begins with all that this has gained, so there only the softest is a first one. The hardest may be luck.
            if (!IsKept(number) && !IsDiluted(number) && !(number == "damage of a hit" && IsKept("softest hit") && IsKept("hardest hit"))
                && !(number == "usual first hit" && IsKept("softest hit")) && !(number == "hardest hit" && IsKept("usual first hit")))
                lines.Add($"{Mark}{number}: x{promised:0.00} is promised, x{came:0.00} came");
        }
        if (IsHarmful(promise, without, with))
            lines.Add($"{Mark}with it there is less damage");
        lines.AddRange(NightNumbers.Broken(promise.Text, without.Numbers, with.Numbers).Select(static broken => $"{Mark}{broken}"));
        lines.AddRange(with.Oddities.CountBy(static oddity => oddity).OrderByDescending(static one => one.Value).Take(4)
            .Select(static one => $"{Mark}{one.Value} times {one.Key}"));
        return string.Join('\n', lines);
    }

    [GeneratedRegex(@"^(?:Turn round|The last|When you)|cross it|from his beam")]
    private static partial Regex OfSome();
    [GeneratedRegex(@"slower|freez|stun|push|locks|wave|drunk|reels")]
    private static partial Regex KeepsOff();
    [GeneratedRegex(@"every one .* fiercer")]
    private static partial Regex FromHitToHit();
    [GeneratedRegex(@"(?<!takes? |\d)(\d+)%(?:</h>)? more damage")]
    private static partial Regex MoreDamage();
    [GeneratedRegex(@"(?<!hits |does |\d)(\d+)% (?:weaker|less hard|less damage)")]
    private static partial Regex Weaker();
    [GeneratedRegex(@"Whoever .* does (\d+)% less damage")]
    private static partial Regex Weakened();
    [GeneratedRegex(@"[Dd]ash.* (\d+)% sooner")]
    private static partial Regex DashSooner();
    [GeneratedRegex(@"[Dd]ash.* (\d+)% faster")]
    private static partial Regex DashFaster();
    [GeneratedRegex(@"frenzy.* (\d+)% sooner")]
    private static partial Regex FrenzySooner();
    [GeneratedRegex(@"^(?!.*(?:[Dd]ash|frenzy)).*?(\d+)% sooner")]
    private static partial Regex Sooner();
    [GeneratedRegex(@"(?<!(?:[Cc]reatures|[Ee]nemies|[Ee]lites|[Bb]osses|[Ee]verybody|You|you) (?:are|is) |\d)(\d+)% larger")]
    private static partial Regex Larger();
    [GeneratedRegex(@"(?<!lasts |\d)(\d+)% longer")]
    private static partial Regex Longer();
}
