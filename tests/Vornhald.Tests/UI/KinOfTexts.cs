using System.Text.RegularExpressions;
using Engine.Data;
using Tests.Config;

namespace Tests.UI;

/// <summary>
/// Where one weapon is described, others will be: all texts of the same kind are tried in the place of each that a screen
/// shows, in all languages.
/// </summary>
sealed partial class KinOfTexts(GameDriver game)
{
    const string Talk = "Talk";
    /// <summary>Guests, prizes and rooms that share only their kind of name with what stands in those places.</summary>
    static readonly string[] strangers = ["The Mayor's Widow?", "Season ticket and 10 lamps", "Burning Timetable", "They fall from the sky"];

    static readonly IReadOnlyDictionary<string, string[]> texts = new UsedContent(UsedContent.FindRoot()).Texts;
    readonly Dictionary<string, string> kinds = texts.Where(static text => text.Key.StartsWith("Config/", StringComparison.Ordinal) || KindOf(text.Key) == Talk)
        .GroupBy(static text => RichText.WithoutMarks(text.Value[0]), static text => text.Key).ToDictionary(static same => same.Key,
        static same => KindOf(same.First()));
    readonly ILookup<string, string[]> kin = texts.Where(static text => !strangers.Contains(text.Value[0])).ToLookup(static text => KindOf(text.Key),
        static text => text.Value);
    readonly HashSet<(string, string)> seen = [];

    /// <summary>"Weapon.Bow.Red.Desc" is a "Weapon...Desc".</summary>
    static string KindOf(string key) => key.StartsWith("Talk/", StringComparison.Ordinal) ? Talk : Middle().Replace(key, "*");

    public IEnumerable<string> Crammed(SceneObject screen)
    {
        foreach (RichText label in screen.GetAll<RichText>().Where(static label => label.Object.ActiveInTree).ToArray())
        {
            if (!kinds.TryGetValue(label.PlainText, out string? kind) || kind == Talk && label.PlainText.Length < 20
                || !seen.Add((Place().Replace(label.Object.Path, ""), kind)))
                continue;
            string before = label.Text;
            for (int language = 0; language < TextTables.Locales.Count; language++)
            {
                foreach (string[] other in kin[kind])
                {
                    label.Text = Gap().Replace(other[language], "88");
                    if (ScreenFaults.Crammed(label) != null)
                        game.Frames(2); // its place may grow
                    if (ScreenFaults.Crammed(label) is { } fault)
                        yield return $"{kind}: {fault}";
                }
            }
            label.Text = before;
        }
    }

    [GeneratedRegex(@"(?<=^\w+/\w+\.).+(?=(\.[A-Za-z]\w*|\.\w+\.\d+)$)")]
    private static partial Regex Middle();
    [GeneratedRegex(@"\{[^}]*\}")]
    private static partial Regex Gap();
    [GeneratedRegex(@"_?\d+")]
    private static partial Regex Place();
}
