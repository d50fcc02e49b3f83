using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;
using Engine.Data;
using Microsoft.Extensions.Logging.Abstractions;

namespace Tests.Config;

/// <summary>What players read is true: whoever changes a number of the content is told which text still has the old one.</summary>
public sealed partial class WordsTests
{
    static readonly string content = Path.Combine(AppContext.BaseDirectory, "content");
    static readonly IReadOnlyDictionary<string, string[]> texts = new TextTables(content, NullLogger.Instance).All;

    [Fact]
    public void Numbers_in_a_description_are_those_of_the_thing()
    {
        var lies = new List<string>();
        foreach (string file in Directory.EnumerateFiles(Path.Combine(content, "config"), "*.json", SearchOption.AllDirectories))
        {
            using JsonDocument read = JsonDocument.Parse(File.ReadAllText(file), new JsonDocumentOptions
            {
                CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true,
            });
            foreach (JsonElement thing in Within(read.RootElement).Where(static part => part.ValueKind == JsonValueKind.Object))
            {
                double[] values = [.. Within(thing).Where(static part => part.ValueKind == JsonValueKind.Number).Select(static part => Math.Abs(part.GetDouble()))];
                foreach (JsonProperty field in thing.EnumerateObject().Where(static field => field.Value.ValueKind == JsonValueKind.String))
                {
                    if (texts.TryGetValue($"Config/{field.Value}", out string[]? languages) && !Told(languages[0]).All(number => values.Any(value => IsSame(value, number))))
                        lies.Add($"{Path.GetFileName(file)}: {field.Value} says \"{languages[0]}\"");
                }
            }
        }
        Assert.True(lies.Count == 0, string.Join('\n', lies.Distinct()));

        static bool IsSame(double value, (double Number, bool IsPercent) told) =>
            Math.Abs(value * (told.IsPercent ? 100 : 1) - told.Number) < 0.001;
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

    [Fact]
    public void All_languages_have_the_same_gaps_tags_and_shares()
    {
        string[] different = [.. texts.Where(static text => text.Value.Select(static language => string.Join(' ', Fixed().Matches(language)
            .Select(static found => found.Value.Replace(" ", "")).Order(StringComparer.Ordinal))).Distinct().Count() > 1).Select(static text => text.Key)];
        Assert.True(different.Length == 0, string.Join(", ", different));
    }

    [GeneratedRegex(@"(?<!\{[^}]*|Day |level )\b(\d[\d,]*(?:\.\d+)?) ?(%?)")]
    private static partial Regex Amount();

    [GeneratedRegex(@"\{[^}]*\}|<[^>]*>|\d+(\.\d+)? ?%")]
    private static partial Regex Fixed();
}
