using System.Collections.Concurrent;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.RegularExpressions;
using Microsoft.Extensions.Logging;

namespace Engine.Data;

/// <summary>
/// All texts of the game in its languages. content/text has a folder for each table, whose files give for each key one
/// text a language, in the order of <see cref="Locales"/>. A text that only one place uses may stand there in place of its
/// key, written "Tips|小费|小費".
/// </summary>
public sealed partial class TextTables
{
    public static readonly IReadOnlyList<string> Locales = ["en", "zh-Hans", "zh-Hant"];

    static readonly ConfigReader reader = new(typeof(TextTables).Assembly);

    readonly Dictionary<string, string[]> texts = [];
    readonly ConcurrentDictionary<string, string[]?> written = [];
    readonly HashSet<string> missing = [];
    readonly List<string> mistakes = [];
    readonly ILogger log;
    int locale;

    public TextTables(string contentFolder, ILogger log)
    {
        this.log = log;
        string root = Path.Combine(contentFolder, "text");
        if (!Directory.Exists(root))
            return;
        foreach (string file in Directory.EnumerateFiles(root, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            Read(file, Path.GetRelativePath(root, file).Split(Path.DirectorySeparatorChar)[0]);
    }

    /// <summary>Raised after another language was chosen; whoever shows texts asks for them anew.</summary>
    public event Action? Changed;

    /// <summary>What every text may name without being given it.</summary>
    public Dictionary<string, Func<string>> Known { get; } = [];

    public IReadOnlyDictionary<string, string[]> All => texts;

    /// <summary>What is wrong with the files, each with its place.</summary>
    public IReadOnlyList<string> Mistakes => mistakes;

    public string Locale
    {
        get => Locales[locale];
        set
        {
            int chosen = Locales.ToList().IndexOf(value);
            if (chosen < 0 || chosen == locale)
                return;
            locale = chosen;
            Changed?.Invoke();
        }
    }

    public CultureInfo Culture => CultureInfo.GetCultureInfo(Locale);

    void Read(string file, string table)
    {
        try
        {
            foreach ((string key, string[] languages) in reader.Read<Dictionary<string, string[]>>(file))
            {
                if (languages.Length != Locales.Count || languages.Any(string.IsNullOrWhiteSpace))
                    Tell($"\"{key}\" needs {Locales.Count} texts: {string.Join(", ", Locales)}.");
                if (!texts.TryAdd($"{table}/{key}", [.. Locales.Select((_, place) => languages.ElementAtOrDefault(place) ?? key)]))
                    Tell($"The table {table} has a text \"{key}\" already.");

                void Tell(string mistake) => Add(new ConfigException(file, ConfigPlace.LineOfText(file, key), mistake));
            }
        }
        catch (ConfigException error)
        {
            Add(error);
        }

        void Add(ConfigException mistake)
        {
            log.LogError("{Cause}", mistake.Message);
            mistakes.Add(mistake.Message);
        }
    }

    /// <summary>
    /// Whether this is no key, but a text in several languages. Inside of {0|coin|coins} the same sign means something else.
    /// </summary>
    public static bool IsWritten(string key) => key.Contains('|') && Between().IsMatch(key);

    /// <summary>A text in all languages. Null when there is none, or when one of them is missing.</summary>
    public string[]? Find(string table, string key) => !key.Contains('|') ? texts.GetValueOrDefault($"{table}/{key}")
        : written.GetOrAdd(key, static key => Between().Split(key) is var languages && languages.Length == Locales.Count
        && !languages.Any(string.IsNullOrWhiteSpace) ? languages : null);

    public bool Has(string table, string key) => Find(table, key) != null;

    /// <summary>Why <see cref="Find"/> finds nothing, and the way out.</summary>
    public string Miss(string table, string key)
    {
        if (IsWritten(key))
            return $"\"{key}\" needs {Locales.Count} texts with | between them: {string.Join(", ", Locales)}.";
        string hint = Spelling.Hint(key, texts.Keys.Where(known => known.StartsWith(table + "/", StringComparison.Ordinal))
            .Select(known => known[(table.Length + 1)..]));
        return $"there is no text \"{key}\" in content/text/{table}.{hint}{(hint == "" ? " It may stand here itself: \"English|简体|繁體\"." : "")}";
    }

    /// <summary>A missing text is logged once and shows its key.</summary>
    public string Get(string table, string key, params ReadOnlySpan<object?> arguments)
    {
        if (Find(table, key) is { } languages)
            return Fill(languages[locale], arguments);
        if (missing.Add($"{table}/{key}"))
            log.LogWarning("No text \"{Key}\" in table {Table}", key, table);
        return key;
    }

    /// <summary>
    /// Puts arguments in: {0}, {0:N0}, and by name {count} when one is given as (name, value) or in a dictionary.
    /// {0|coin|coins} chooses by number, {0|yes|no} by truth.
    /// </summary>
    string Fill(string text, ReadOnlySpan<object?> arguments)
    {
        if (!text.Contains('{'))
            return text;
        var filled = new StringBuilder();
        int end = 0;
        foreach (ValueMatch place in Place().EnumerateMatches(text))
        {
            filled.Append(text, end, place.Index - end);
            end = place.Index + place.Length;
            filled.Append(Value(text.AsSpan(place.Index + 1, place.Length - 2).ToString(), arguments));
        }
        return filled.Append(text, end, text.Length - end).ToString();
    }

    string Value(string place, ReadOnlySpan<object?> arguments)
    {
        string[] choices = place.Split('|');
        string[] parts = choices[0].Split(':', 2);
        object? value = Find(parts[0], arguments) ?? Known.GetValueOrDefault(parts[0])?.Invoke();
        if (choices.Length > 1)
        {
            bool first = value is bool truth ? truth : value is IConvertible number && number.ToDouble(CultureInfo.InvariantCulture) == 1;
            return choices[first ? 1 : ^1];
        }
        return value is IFormattable formattable ? formattable.ToString(parts.Length > 1 ? parts[1] : null, Culture) : TextOrder.SetApart($"{value}");
    }

    static object? Find(string name, ReadOnlySpan<object?> arguments)
    {
        if (int.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out int index))
            return index < arguments.Length ? arguments[index] : null;
        foreach (object? argument in arguments)
        {
            if (argument is ITuple { Length: 2 } pair && name.Equals(pair[0])) // the value may be of any type
                return pair[1];
            if (argument is IReadOnlyDictionary<string, object> named && named.TryGetValue(name, out object? value))
                return value;
        }
        return null;
    }

    [GeneratedRegex(@"\|(?![^{}]*\})")]
    private static partial Regex Between();
    [GeneratedRegex(@"\{\w+(:[^{}|]+)?(\|[^{}|]*)*\}")]
    private static partial Regex Place();
}
