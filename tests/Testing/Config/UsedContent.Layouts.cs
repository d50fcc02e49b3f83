using System.Globalization;
using System.Text.RegularExpressions;
using Engine.Data;
using Engine.Ui;
using Vornhald.UI;

namespace Tests.Config;

// A misspelt word of a layout would be nothing but a widget that looks or works a little wrong.
sealed partial class UsedContent
{
    const float LeastButton = 52, LeastText = 26;

    public IEnumerable<string> LayoutMistakes()
    {
        string content = Path.Combine(root, "content"), reader = Read(root, Path.Combine("src", "Engine", "Ui", "Layouts"));
        var library = new LayoutLibrary(content, null!); // only for what is built
        HashSet<string> words = [.. LayoutWord().Matches(reader).Concat(OwnWord().Matches(code)).Select(static word => word.Groups[1].Value)];
        HashSet<string> strings = [.. Quoted().Matches(code).SelectMany(static text => text.Groups[1].Value.Split('/'))];
        string[] fields = [.. Field().Matches(code).Select(static field => field.Groups[1].Value).Distinct()];
        Type[] forms = [.. typeof(UIBase).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(UIFormBase)) && !type.IsAbstract)];
        HashSet<string> screens = [.. forms.Select(static type => type.Name)];
        List<string> mistakes = [.. forms.Select(UIComponent.LayoutOf).Concat(Filled().Matches(code).Select(static cell => cell.Groups[1].Value)).Distinct()
            .Where(name => !File.Exists(Path.Combine(content, "forms", name + ".ui")))
            .Select(static name => $"content/forms/{name}.ui is missing for the class {name}.")];
        foreach (string file in Directory.EnumerateFiles(Path.Combine(content, "forms"), "*.ui").Order(StringComparer.Ordinal))
        {
            string name = Path.GetFileNameWithoutExtension(file), address = $"content/forms/{name}.ui";
            try
            {
                foreach (LayoutNode node in LayoutReader.Read(File.ReadAllText(file), address))
                    Check(node, isWhole: true);
                if (name != "styles")
                    library.Get(name);
            }
            catch (Exception error) when (error is LayoutException or IOException or InvalidOperationException)
            {
                mistakes.Add(error.Message);
            }
        }
        return mistakes;

        void Check(LayoutNode node, bool isWhole = false)
        {
            foreach ((string key, string value) in node.Settings.Concat(node.Broad?.Settings ?? []))
            {
                string word = key[(key.LastIndexOf('.') + 1)..];
                if (word.StartsWith("no-", StringComparison.Ordinal))
                    word = word[3..];
                if (!words.Contains(word))
                    Add($"nobody understands \"{word}\".{Spelling.Hint(word, words)}");
                foreach (string picture in PicturesOf(word, value).Where(picture => !HasPicture(picture)))
                    Add($"there is no picture \"{picture}\" in content/art.");
                if (word is "text" or "placeholder" && value != "Debug" && value.Any(char.IsLetter) && !value.StartsWith('#')
                    && LayoutNode.TextKey(value) == null)
                    Add($"{key}={value} says the same in every language. Write all three: \"{value}|简体|繁體\".");
                if (word == "size" && float.TryParse(value, CultureInfo.InvariantCulture, out float letters) && letters < LeastText)
                    Add($"{key}={value} is too small to read: at least {LeastText}.");
                if (word == "opens" && !screens.Contains(value))
                    Add($"there is no screen {value}.{Spelling.Hint(value, screens)}");
            }
            if (node.Kind is "btn" or "tgl" && node.Get("height") is { Length: > 0 } && node.Number("height", 0) is > 0 and < LeastButton and var height)
                Add($"{node.Name} is {height} high, too small to press: at least {LeastButton}.");
            if (node.Kind == "btn" && !isWhole && !node.Has("opens") && !IsMinded(node.Name)) // a whole one is a style, or a cell that is a button
                Add($"nobody minds the button {node.Name}. Give its class a field m_{node.Name}Button, or the button a screen that it opens=.");
            foreach (LayoutNode child in node.Children)
                Check(child);

            void Add(string mistake) => mistakes.Add($"{node.File}({node.Line}): {mistake}");
        }

        // A button is minded by a field, or by its name; "Slot_3" is one of "Slot_{0}".
        bool IsMinded(string button) => strings.Contains(button) || strings.Contains(Number().Replace(button, "{0}"))
            || fields.Any(field => field.StartsWith(Number().Replace(button, ""), StringComparison.Ordinal));
    }

    static IEnumerable<string> PicturesOf(string word, string value) => word switch
    {
        "icon" => [LayoutLibrary.SpriteAddress("icons/" + value)],
        "sprite" or "sprites" or "drawing" when value != "" => value.Split(',').Select(LayoutLibrary.SpriteAddress),
        _ => [],
    };

    [GeneratedRegex("\"([a-z]+)\"")]
    private static partial Regex LayoutWord();
    [GeneratedRegex("\\.Extras\\[\"(\\w+)\"\\]")]
    private static partial Regex OwnWord();
    [GeneratedRegex("\"([^\"\\n]*)\"")]
    private static partial Regex Quoted();
    [GeneratedRegex("\\bm_(\\w+)")]
    private static partial Regex Field();
    [GeneratedRegex("\\b(?!Cells|Array)([A-Z]\\w+)\\.Fill\\(")]
    private static partial Regex Filled();
    [GeneratedRegex("\\d+$")]
    private static partial Regex Number();
}
