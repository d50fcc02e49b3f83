using System.Reflection;
using System.Text.RegularExpressions;
using Engine.Audio;
using Engine.Data;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;
using Vornhald.PlayerData;
using Vornhald.UI;

namespace Tests.Config;

/// <summary>Pictures and sounds are named in code, layouts and content. Here both sides are held against each other.</summary>
/// <param name="root">The folder of the repository.</param>
sealed partial class UsedContent(string root)
{
    readonly string code = Read(root, "src");
    /// <summary>All that may name a picture or a sound.</summary>
    string Naming => field ??= string.Join('\n',
        new[] { "config", "forms", "maps", "render", "text" }.Select(folder => Read(root, Path.Combine("content", folder))).Prepend(code));

    internal static string Read(string root, string folder) => string.Join('\n', FilesIn(root, folder).Select(File.ReadAllText));

    static IEnumerable<string> FilesIn(string root, string folder) => !Directory.Exists(Path.Combine(root, folder)) ? []
        : Directory.EnumerateFiles(Path.Combine(root, folder), "*.*", SearchOption.AllDirectories)
            .Where(static file => Path.GetExtension(file) is ".cs" or ".json" or ".ui" && !file.Contains("/obj/") && !file.Contains("/bin/"))
            .Order(StringComparer.Ordinal);

    /// <summary>The folder in which this was built.</summary>
    public static string FindRoot()
    {
        string folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Vornhald.slnx")))
            folder = Path.GetDirectoryName(folder)!;
        return folder;
    }

    /// <summary>All that the rules below have to say.</summary>
    public IEnumerable<string> All =>
    [
        .. PictureMistakes(), .. SoundMistakes(), .. LayoutMistakes(), .. TextMistakes(), .. NumberMistakes(), .. LanguageMistakes(), .. StyleMistakes(),
        .. WordMistakes(), .. TaskMistakes(),
    ];

    public IEnumerable<string> SoundMistakes()
    {
        var log = new Complaints();
        using var audio = new AudioSystem(Path.Combine(root, "content"), log, withDevice: false);
        string[] asked = [.. Event().Matches(Naming).Select(static found => found.Value).Distinct()];
        string[] whole = [.. asked.Where(static path => !path.EndsWith('{'))], begun = [.. asked.Except(whole).Select(static path => path[..^1])];
        return
        [
            .. whole.Except(audio.Events.Keys).Select(path => $"The sound \"{path}\" is asked for and missing.{Spelling.Hint(path, audio.Events.Keys)}"),
            .. audio.Events.Keys.Except(whole).Where(path => !begun.Any(path.StartsWith)).Select(static path => $"Nobody asks for the sound \"{path}\"."),
            .. audio.Events.Keys.Where(path => audio.Events[path].Snapshot == "" && !IsHeard(path)).Select(static path => $"The sound \"{path}\" is silent."),
            .. log.Told, // also of what was only missed when it was to be heard
        ];

        bool IsHeard(string path)
        {
            SoundInstance sound = audio.Start(path);
            float[] samples = new float[Synth.Rate / 2];
            audio.Mixer.Render(samples);
            sound.Stop(0);
            float[] rest = new float[Synth.Rate / 10];
            audio.Mixer.Render(rest);
            return samples.Max(Math.Abs) > 0.02f;
        }
    }

    public IEnumerable<string> PictureMistakes()
    {
        var words = Word().Matches(Naming).Select(static word => word.Value).ToHashSet();
        string art = Path.Combine(root, "content", "art");
        return Directory.EnumerateFiles(art, "*.svg", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(art, file)[..^".svg".Length]).Where(address => !IsUsed(address)).Order()
            .Select(static address => $"Nobody shows the picture \"{address}\".").Concat(FilesIn(root, "src").SelectMany(InCode));

        // Those of layouts and content are checked where they are read.
        IEnumerable<string> InCode(string file) => Picture().Matches(File.ReadAllText(file)).Select(static found => found.Groups[1].Value).Distinct()
            .Where(address => Directory.Exists(Path.Combine(art, address.Split('/')[0])) && !HasPicture(address))
            .Select(address => $"{file}({ConfigPlace.LineOfText(file, address)}): there is no picture \"{address}\" in content/art.");

        // Layouts leave "ui/" out, texts call icons by their name, buttons a family of parts, and numbers are put together.
        bool IsUsed(string address)
        {
            string name = Path.GetFileName(address);
            return words.Contains(address) || words.Contains("/" + address) || address.StartsWith("ui/") && words.Contains(address["ui/".Length..])
                || address.StartsWith("ui/icons/") && Regex.IsMatch(Naming, $"(<sprite name|icon)={name}\\b")
                || address.StartsWith("ui/parts/") && Naming.Split("look=").Skip(1).Any(look => look.Split(' ')[0].Split(',').Any(name.StartsWith))
                || words.Contains(address[..(address.LastIndexOf('-') + 1)]);
        }
    }

    bool HasPicture(string address)
    {
        string drawing = Path.Combine(root, "content", "art", address.Split('@')[0]);
        return File.Exists(drawing + ".svg") || File.Exists(Path.GetDirectoryName(drawing) + ".svg"); // or a frame of one
    }

    /// <summary>Content is checked where it is read; here are the texts that code and layouts ask for.</summary>
    public IEnumerable<string> TextMistakes() => Asked.Select(static text => (Place: $"{text.File}({text.Line})", text.Table, text.Key))
        .Concat(HallScene.Functions.Where(static place => !place.IsWayOut).Select(static place => (Place: nameof(HallScene.Functions), Table: "Script",
        Key: place.Sign)))
        .Concat(SettingTexts.Select(static text => (Place: text.Setting, Table: "Forms", text.Key)))
        .DistinctBy(static text => TextTables.IsWritten(text.Key) ? text.Key : $"{text.Table}/{text.Key}").Where(text => !tables.Has(text.Table, text.Key))
        .Select(text => $"{text.Place}: {tables.Miss(text.Table, text.Key)}");

    static IEnumerable<(string Setting, string Key)> SettingTexts => GameContent.Types.SelectMany(static type => type.GetProperties())
        .Select(static property => (Setting: $"{property.DeclaringType!.Name}.{property.Name}", Line: property.GetCustomAttribute<SettingAttribute>()))
        .Where(static setting => setting.Line is { Text.Length: > 0 })
        .SelectMany(static setting => ((setting.Line as ChoiceAttribute)?.Values ?? []).Select(ChoiceAttribute.TextOf).OfType<string>()
        .Append(setting.Line!.Text).Select(key => (setting.Setting, key)));

    /// <summary>Tasks count what code reports under the same word. Nobody could ever finish the others.</summary>
    public IEnumerable<string> TaskMistakes()
    {
        // "Kill" as it stands, "Hunter_{creature}" and "UpToLevel{5}" by their beginning.
        string declared = File.ReadAllText(Path.Combine(root, "src", "Tavern", "Account", "Tasks", "StatisticsData.cs")); // which alone counts nothing
        HashSet<string> reported = [.. Reported().Matches(code.Replace(declared, "")).Select(static word => word.Groups[1].Value)];
        foreach (string file in Directory.EnumerateFiles(Path.Combine(root, "content", "config", "tasks"), "*.json"))
        {
            string text = OwnDeed().Replace(File.ReadAllText(file), static deed => deed.Value.Replace("Key", "")); // counted whatever their word
            foreach (string word in TaskWord().Matches(text).Select(static found => found.Groups[1].Value).Distinct())
            {
                if (!reported.Contains(word) && !reported.Contains(word + "_{") && !reported.Contains(Regex.Replace(word, "(?<=_).*|\\d.*", "{")))
                    yield return $"{file}({ConfigPlace.LineOfText(file, word)}): nothing is ever counted as \"{word}\". DeedCount does that after a night.";
            }
        }
    }

    /// <summary>What the sound files' reader has to say.</summary>
    sealed class Complaints : ILogger
    {
        public readonly List<string> Told = [];
        public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;
        public bool IsEnabled(LogLevel level) => level >= LogLevel.Warning;
        public void Log<TState>(LogLevel level, EventId id, TState state, Exception? error, Func<TState, Exception?, string> format)
        {
            if (IsEnabled(level))
                Told.Add(format(state, error));
        }
    }

    /// <summary>Finds the sounds that code names in quotes, or that layouts name.</summary>
    [GeneratedRegex("(?<=\")event:/[^\"{]+\\{?|(?<=:)event:/[^ ,\\s\"]+")]
    private static partial Regex Event();
    [GeneratedRegex("\"([a-z]+/[\\w/-]*\\w(?:@[\\d.]+)?)\"")]
    private static partial Regex Picture();
    [GeneratedRegex("\"(?:DailyTaskWord|AchievementKey|TaskKey|Key)\": \"([^\"]+)\"")]
    private static partial Regex TaskWord();
    [GeneratedRegex("\"Achievement(?:Weapon|Map)Config\"[^}]+?\"AchievementKey\": \"\\w+\"")]
    private static partial Regex OwnDeed();
    [GeneratedRegex("[[(, ]\\$?\"(\\w+\\{?)")]
    private static partial Regex Reported();
    [GeneratedRegex("[\\w/-]+")]
    private static partial Regex Word();
}
