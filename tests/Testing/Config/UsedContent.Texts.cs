using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;
using Engine.Data;

namespace Tests.Config;

// What players read is true: whoever changes a number of the content is told which text still has the old one.
sealed partial class UsedContent
{
    public IEnumerable<string> NumberMistakes()
    {
        foreach ((string file, JsonElement whole) in ConfigFiles)
        {
            var told = new HashSet<string>();
            foreach (JsonElement thing in Within(whole).Where(static part => part.ValueKind == JsonValueKind.Object))
            {
                double[] values = [.. Within(thing).Where(static part => part.ValueKind == JsonValueKind.Number)
                    .Select(static part => Math.Abs(part.GetDouble()))];
                foreach (string key in thing.EnumerateObject().Where(static field => field.Value.ValueKind == JsonValueKind.String)
                    .Select(static field => field.Value.GetString()!))
                {
                    if (tables.Find("Config", key) is { } languages
                        && Told(languages[0]).FirstOrDefault(number => !values.Any(value => IsSame(value, number))) is { Number: not 0 } wrong && told.Add(key))
                        yield return $"{file}({ConfigPlace.LineOfText(file, key)}): the text \"{key}\" says {wrong.Number}{(wrong.IsPercent ? "%" : "")}, but "
                            + $"nothing here is that: \"{languages[0]}\"";
                }
            }
        }

        // "60% more" may stand there as 0.6, and as 1.6 times, and "25% less" as 0.75 times.
        static bool IsSame(double value, (double Number, bool IsPercent) told) =>
            Math.Abs(value * (told.IsPercent ? 100 : 1) - told.Number) < 0.001 || told.IsPercent && Math.Abs(Math.Abs(value * 100 - 100) - told.Number) < 0.001;
    }

    /// <summary>Gaps, tags and shares are the same in all languages, and none tells another number. Only some need {0|coin|coins}.</summary>
    public IEnumerable<string> LanguageMistakes() => Texts
        .Where(static text => text.Value.Select(static language => string.Join(' ', Fixed().Matches(language).Where(static found => !found.Value.Contains('|'))
            .Select(static found => found.Value.Replace(" ", "")).Order(StringComparer.Ordinal))).Distinct().Count() > 1)
        .Select(text => $"{Named(text.Key)} has other gaps, tags or percentages in one of its languages: {string.Join(" / ", text.Value)}")
        .Concat(Texts.Where(static text => text.Value.Skip(1).Any(language => Figures(text.Value[0]) is var english && Figures(language) is var other
            && english.Except(other).Any() && other.Except(english).Any())) // one may write a number as a word
        .Select(text => $"{Named(text.Key)} has another number in one of its languages: {string.Join(" / ", text.Value)}"));

    static double[] Figures(string text) => [.. Figure().Matches(Fixed().Replace(text, ""))
        .Select(static found => double.Parse(found.Groups[1].Value, NumberStyles.Number, CultureInfo.InvariantCulture) * (found.Groups[2].Success
        ? 10_000 : 1))];

    /// <summary>What the guide for texts asks for and can be counted. One person or thing may stand in several lists.</summary>
    public IEnumerable<string> StyleMistakes()
    {
        foreach ((string key, string[] languages) in Texts.Where(static text => SpacedShare().IsMatch(text.Value[0])))
            yield return $"{Named(key)} has a space before %: {languages[0]}";
        foreach ((string key, string[] languages) in Texts)
        {
            int most = Evolution().IsMatch(key) ? 88 : Part().IsMatch(key) ? 78 : int.MaxValue;
            if (Tag().Replace(languages[0], "").Length > most)
                yield return $"{Named(key)} is longer than {most} letters, so the workshop shrinks it: {languages[0]}";
        }
        var names = Texts.Where(static text => text.Key.StartsWith("Config/") && text.Key.EndsWith(".Name") && !SameThing().IsMatch(text.Key)).ToList();
        for (int language = 0; language < 3; language++)
        {
            foreach (IGrouping<string, string> same in names.GroupBy(text => text.Value[language], static text => text.Key, StringComparer.OrdinalIgnoreCase)
                .Where(static same => same.Count() > 1))
                yield return $"\"{same.Key}\" is the name of {string.Join(" and ", same.Select(key => places.GetValueOrDefault(key, key)))}. Names are unique "
                    + "in every language.";
        }
    }

    /// <summary>The guide's first table has the house's words, its last list those that nobody says.</summary>
    public IEnumerable<string> WordMistakes()
    {
        string[] guide = File.ReadAllLines(Path.Combine(root, "content", "text", "README.md"));
        string[][] rows = [.. guide.SkipWhile(static line => !line.StartsWith("|---")).Skip(1).TakeWhile(static line => line.StartsWith('|'))
            .Select(static line => line.Trim('|', ' ').Split('|'))];
        var words = rows.SelectMany(static row => Remark().Replace(row[0], "").Split(", ").Zip(row[1].Split('、'), row[2].Split('、')))
            .Select(static word => (English: new Regex($@"\b{Regex.Escape(word.First.Trim())}s?\b", RegexOptions.IgnoreCase),
            Chinese: new[] { word.Second.Trim(), word.Third.Trim() })).ToArray();
        string[] unsaid = guide.Single(static line => line.StartsWith("Nobody says: "))["Nobody says: ".Length..].TrimEnd('.').Split(", ");
        foreach ((string key, string[] languages) in Texts.Where(static text => !IsFree().IsMatch(text.Key)))
        {
            foreach ((Regex english, string[] chinese) in words)
            {
                for (int i = 0; i < chinese.Length; i++)
                {
                    if (english.IsMatch(languages[0]) && !languages[i + 1].Contains(chinese[i]))
                        yield return $"{Named(key)} should say {chinese[i]}, as the house does: {languages[0]} / {languages[i + 1]}";
                }
            }
            string[] others = Array.FindAll(unsaid,
                word => languages.Any(language => Regex.IsMatch(language, char.IsAscii(word[0]) ? $@"\b{word}s?\b" : word)));
            if (others.Length > 0)
                yield return $"{Named(key)} says \"{string.Join("\", \"", others)}\". The words of the house stand in content/text/README.md: "
                    + string.Join(" / ", languages);
        }
    }

    /// <summary>All parts of a thing, and the thing itself.</summary>
    static IEnumerable<JsonElement> Within(JsonElement thing) => thing.ValueKind switch
    {
        JsonValueKind.Object => thing.EnumerateObject().SelectMany(static field => Within(field.Value)).Prepend(thing),
        JsonValueKind.Array => thing.EnumerateArray().SelectMany(Within),
        _ => [thing],
    };

    /// <summary>All numbers but those that only count days and levels.</summary>
    static IEnumerable<(double Number, bool IsPercent)> Told(string text) => Amount().Matches(text)
        .Select(static found => (double.Parse(found.Groups[1].Value, NumberStyles.Number, CultureInfo.InvariantCulture), found.Groups[2].Value == "%"));

    [GeneratedRegex(@"(?<!\{[^}]*|Day |level |\((?=\d\)))\b(\d[\d,]*(?:\.\d+)?) ?(%?)")]
    private static partial Regex Amount();
    [GeneratedRegex(@"\{[^}]*\}|<[^>]*>|\d+(\.\d+)? ?%")]
    private static partial Regex Fixed();
    [GeneratedRegex(@"(\d[\d,]*(?:\.\d+)?)( ?[万萬])?")]
    private static partial Regex Figure();
    [GeneratedRegex(@"\d %")]
    private static partial Regex SpacedShare();
    [GeneratedRegex(@"^Config/Weapon\.\w+\.\w+\.Desc$")]
    private static partial Regex Evolution();
    [GeneratedRegex(@"^Config/Part\.\w+\.\w+\.Desc$")]
    private static partial Regex Part();
    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Tag();
    [GeneratedRegex(@" \([^)]*\)")]
    private static partial Regex Remark();
    [GeneratedRegex(@"^Talk/|\.(Name|Title|Skill|Skin|SkinDesc|Secret\.\d+)$")]
    private static partial Regex IsFree();
    [GeneratedRegex("/(Guest|Store|Sender|Story)[.]")]
    private static partial Regex SameThing();
}
