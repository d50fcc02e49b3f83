using System.Text.Json;
using System.Text.RegularExpressions;
using Engine.Data;
using Engine.Ui;
using Microsoft.Extensions.Logging.Abstractions;

namespace Tests.Config;

// A text may stand where it is used, or in a table under the key that stands there. All rules are the same for both.
sealed partial class UsedContent
{
    readonly TextTables tables = new(Path.Combine(root, "content"), NullLogger.Instance);
    /// <summary>Where a text stands that is in no table.</summary>
    readonly Dictionary<string, string> places = [];

    /// <summary>All texts in all languages. One that stands where it is used has a key like those of its kind.</summary>
    public IReadOnlyDictionary<string, string[]> Texts => field ??= Collect();

    Dictionary<string, string[]> Collect()
    {
        var all = new Dictionary<string, string[]>(tables.All);
        foreach ((string file, int line, string table, string text) in Asked)
            Add($"{table}/{IdOf(file, line)}", file, line, table, text);
        (string File, string Path, LocalizedString Text)[] named = [.. ConfigFiles.SelectMany(static file => Strings(file.Json, "")
            .Select(found => (file.File, found.Path, LocalizedString.Parse(found.Text))))];
        ILookup<string, (string File, string Key)> kin = named.Where(one => tables.All.ContainsKey($"{one.Text}")).ToLookup(static one => one.Path,
            static one => (one.File, $"{one.Text}"));
        foreach ((string file, string path, LocalizedString text) in named.Where(static one => TextTables.IsWritten(one.Text.Key)))
        {
            int line = ConfigPlace.LineOfText(file, text.Key);
            string like = kin[path].OrderByDescending(other => other.File.Zip(file).TakeWhile(static pair => pair.First == pair.Second).Count())
                .FirstOrDefault().Key
                ?? $"Config/{Path.GetFileName(Path.GetDirectoryName(file))}.Any.{path.Split('.')[^1]}";
            Add(OwnName().Replace(like, IdOf(file, line), 1), file, line, text.Table, text.Key);
        }
        return all;

        void Add(string key, string file, int line, string table, string text)
        {
            if (!TextTables.IsWritten(text) || tables.Find(table, text) is not { } languages)
                return;
            while (!all.TryAdd(key, languages))
                key = OwnName().Replace(key, "$0_", 1);
            places[key] = $"{file}({line})";
        }

        static string IdOf(string file, int line) => $"{NoWord().Replace(Path.GetFileNameWithoutExtension(file), "_")}_{line}";
    }

    /// <summary>Names a text with its place, if that isn't a table.</summary>
    string Named(string key) => places.TryGetValue(key, out string? place) ? $"{place}: the text" : $"The text \"{key}\"";

    /// <summary>The texts that code and layouts ask for, by their keys or as they stand there.</summary>
    IEnumerable<(string File, int Line, string Table, string Key)> Asked => field ??=
    [
        .. FilesIn(root, "src").SelectMany(static file => File.ReadAllText(file) is var code && !code.Contains("Ls(\"") && !code.Contains('|') ? [] :
            ScriptText().Matches(code).Concat(WrittenText().Matches(code)).DistinctBy(static found => found.Groups[1].Index)
                .Select(found => (file, 1 + code.AsSpan(0, found.Index).Count('\n'), "Script", found.Groups[1].Value))),
        .. FilesIn(root, Path.Combine("content", "forms")).SelectMany(file => InLayout(file)),
    ];

    static IEnumerable<(string, int, string, string)> InLayout(string file)
    {
        try
        {
            return [.. LayoutReader.Read(File.ReadAllText(file), file).SelectMany(All).SelectMany(node => node.Settings.Values
                .Select(LayoutNode.TextKey).OfType<string>().Select(key => (file, node.Line, "Forms", key)))];
        }
        catch (LayoutException)
        {
            return []; // the layouts' own rules tell it
        }

        static IEnumerable<LayoutNode> All(LayoutNode node) => node.Children.SelectMany(All).Prepend(node);
    }

    IEnumerable<(string File, JsonElement Json)> ConfigFiles => field ??=
    [
        .. FilesIn(root, Path.Combine("content", "config")).Select(static file => (file, JsonDocument.Parse(File.ReadAllText(file), new JsonDocumentOptions
        {
            CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true,
        }).RootElement)),
    ];

    /// <summary>All strings with the way to them, without the numbers in lists.</summary>
    static IEnumerable<(string Path, string Text)> Strings(JsonElement thing, string path) => thing.ValueKind switch
    {
        JsonValueKind.Object => thing.EnumerateObject().SelectMany(field => Strings(field.Value, $"{path}.{field.Name}")),
        JsonValueKind.Array => thing.EnumerateArray().SelectMany(item => Strings(item, path + "[]")),
        JsonValueKind.String => [(path, thing.GetString()!)],
        _ => [],
    };

    /// <summary>"Captain" in "Config/Hero.Captain.Name", "Marlo.Skill" as well.</summary>
    [GeneratedRegex(@"[^./]+(?=(\.[A-Za-z]\w*|\.\w+\.\d+)?$)")]
    private static partial Regex OwnName();
    [GeneratedRegex(@"\W")]
    private static partial Regex NoWord();
    [GeneratedRegex("\\bLs\\(\"([^\"]+[^.\"])\"[,)]")]
    private static partial Regex ScriptText();
    /// <summary>Wherever it stands in code, as the Chinese in it tells.</summary>
    [GeneratedRegex("\"([^\"|\\n]*\\|[^\"\\n]*\\p{IsCJKUnifiedIdeographs}[^\"\\n]*)\"")]
    private static partial Regex WrittenText();
}
