using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.RegularExpressions;
using Engine.Data;
using Microsoft.Extensions.Logging.Abstractions;

namespace Bench;

/// <summary>
/// Begins a thing of content as a copy of one that is there, with Guids and texts of its own: it works at once, and what makes it
/// itself is written over the copy.
/// </summary>
static class NewContent
{
    public const string Usage = "hero|creature|map|pet lobster [like], part bow.echo [like]";

    static readonly string content = Path.Combine(Tests.Config.UsedContent.FindRoot(), "content");
    static readonly TextTables texts = new(content, NullLogger.Instance);
    static readonly JsonSerializerOptions readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    static readonly Dictionary<string, (string Folder, string Model)> kinds = new()
    {
        ["hero"] = ("heroes", "captain"), ["creature"] = ("battle/enemies", "pianist"), ["map"] = ("maps", "sunken-garden"), ["pet"] = ("pets", "crab"),
    };

    public static void Write(string[] words)
    {
        if (words is not [string kind, ..] || kind != "part" && !kinds.ContainsKey(kind))
            throw new WrongWordException($"What is it?{Spelling.Hint(words.FirstOrDefault(""), [.. kinds.Keys, "part"])}");
        if (words is not [_, string name, .. { Length: < 2 } like])
            throw new WrongWordException($"What is the new {kind} called? One word is its name, a second one that of the {kind} to copy.");
        if (!Regex.IsMatch(name, kind == "part" ? "^[a-z]+[.][a-z][a-z-]*$" : "^[a-z][a-z-]*$"))
            throw new WrongWordException($"\"{name}\" should be "
                + $"{(kind == "part" ? "the weapon and the part, like bow.echo" : "small letters, like lobster")}.");
        if (kind == "part")
            WritePart(name.Split('.')[0], name.Split('.')[1], like.FirstOrDefault());
        else
            WriteFile(kind, name, like.FirstOrDefault(kinds[kind].Model));
        Console.WriteLine("It is a copy so far. Write over it what makes it itself, then ask -- content.");
    }

    static void WriteFile(string kind, string name, string like)
    {
        string folder = Path.Combine(content, "config", kinds[kind].Folder), model = Path.Combine(folder, like + ".json");
        if (!File.Exists(model))
            throw new WrongWordException($"There is no {kind} "
                + $"\"{like}\".{Spelling.Hint(like, Directory.GetFiles(folder).Select(Path.GetFileNameWithoutExtension)!)}");
        string text = WithNewGuids(File.ReadAllText(model), [.. ContentValidator.NamedIn(GameContent.Reader.Read(model), content, texts)]);
        text = WithOwnTexts(text, name, Path.Combine(content, "text", "Config", $"{kind}-{name}.json"));
        text = Regex.Replace(text, "\n  \"Comment\": .*", ""); // what it says is about the model
        text = kind switch
        {
            "map" => NewMap(text, name),
            "creature" => Regex.Replace(Regex.Replace(text, "\n  \"Place\": .*", ""), "\n  \"SpriteReference\":",
                $"\n  \"Place\": {Database.Get<EnemyDatabase>().Values.Max(static kind => kind.Place) + 1},$0"),
            "hero" => Regex.Replace(text, "(?<=\"HallTemplateName\": \")[^\"]*", Capital(name)),
            _ => text,
        };
        if (kind is "map" or "hero")
            text = Regex.Replace(text, "\n  \"Name\":", "\n  \"Ignore\": true, // until players may meet it$0");
        Save(Path.Combine(folder, name + ".json"), text);
        TellLooks(text, name, like);
        if (kind == "creature")
            Console.WriteLine($"Waves call it \"{name}.plain\".");
    }

    /// <summary>Whose drawings it has so far.</summary>
    static void TellLooks(string text, string name, string like)
    {
        foreach (string drawing in Regex.Matches(text, "(?<=\")(?:battle|scenes)/[\\w/-]+").Select(static found => found.Value)
            .Where(static drawing => File.Exists(Path.Combine(content, "art", drawing + ".svg"))).Distinct())
            Console.WriteLine($"It looks like {drawing} until you draw "
                + $"content/art/{Path.GetDirectoryName(drawing)}/{(drawing.Contains(like) ? Path.GetFileName(drawing).Replace(like, name) : name)}.svg and "
                + "write that name there.");
    }

    /// <summary>Writes a map with a ground and waves of its own, as the next of all maps.</summary>
    static string NewMap(string text, string name)
    {
        string scene = Regex.Match(text, "\"Scene\": \"([^\"]*)").Groups[1].Value;
        Save(Path.Combine(content, "maps", name + ".json"), File.ReadAllText(Path.Combine(content, "maps", scene + ".json")));
        foreach (string waves in Regex.Matches(text, $"EnemyGroupConfigAsset\": \"({scene}-[^\"]*)").Select(static found => found.Groups[1].Value).Distinct())
        {
            string folder = Path.Combine(content, "config", "battle", "waves");
            Save(Path.Combine(folder, waves.Replace(scene, name) + ".json"), File.ReadAllText(Path.Combine(folder, waves + ".json")));
        }
        text = text.Replace($"\"{scene}\"", $"\"{name}\"").Replace($"\"{scene}-", $"\"{name}-");
        text = Regex.Replace(text, "(?<=\"MapIndex\": )\\d+", $"{Database.Get<MapDatabase>().Values.Max(static map => map.MapIndex) + 1}");
        string guid = Regex.Match(text, "\"Guid\": \"([^\"]*)").Groups[1].Value;
        Console.WriteLine($$"""A victory elsewhere opens it, in a CompletionReward: { "$type": "MapRewardConfig", "MapGuid": "{{guid}}" }""");
        return Regex.Replace(text, "(?s)\"CompletionReward\": \\{.*?\\n  \\}",
            "\"CompletionReward\": { \"Easy\": { \"$type\": \"CoinRewardConfig\", \"RewardCoin\": 500 } }");
    }

    static void WritePart(string weapon, string name, string? like)
    {
        WeaponConfig config = Night.Weapon(weapon);
        int model = like == null ? 0
            : config.OverseasPartConfigs.FindIndex(part => part.Name.Subject.Equals(like, StringComparison.OrdinalIgnoreCase));
        if (model < 0)
            throw new WrongWordException($"\"{weapon}\" has no part "
                + $"\"{like}\".{Spelling.Hint(like!, config.OverseasPartConfigs.Select(static part => part.Name.Subject))}");
        string file = Database.FileOf(config)!;
        List<string> lines = [.. File.ReadAllLines(file)];
        int Line(int part) => ConfigPlace.LineOf(file, $"OverseasPartConfigs[{part}]") - 1;
        int from = Line(model), to = lines.FindIndex(from, static line => line is "    }," or "    }"),
            last = lines.FindIndex(Line(config.OverseasPartConfigs.Count - 1), static line => line is "    }," or "    }");
        if (from < 0 || to < 0 || last < 0)
            throw new WrongWordException($"{file} isn't laid out as the others: a part ends in a line of its own.");
        string part = WithOwnTexts(WithNewGuids(string.Join('\n', lines[from..(to + 1)]).TrimEnd(','), [config.OverseasPartConfigs[model].Guid]), name,
            Path.Combine(content, "text", "Config", $"{weapon}-{name}.json"));
        lines[last] = lines[last].TrimEnd(',') + ",";
        lines.Insert(last + 1, part);
        File.WriteAllText(file, string.Join('\n', lines) + "\n");
        Console.WriteLine($"{Path.GetRelativePath(Path.GetDirectoryName(content)!, file)}({last + 2})");
        TellLooks(part, name, like: config.OverseasPartConfigs[model].Name.Subject);
        string called = new LocalizedString("Config", Regex.Match(part, "\"Name\": \"([^\"]*)").Groups[1].Value).Subject;
        Console.WriteLine($"It is called like its text: \"{weapon}.{called}\", as its model, until you write another name.");
    }

    /// <summary>Gives new Guids to whatever the text itself names; what it refers to stays.</summary>
    static string WithNewGuids(string text, HashSet<Guid> own)
    {
        var changed = new Dictionary<Guid, Guid>();
        return Regex.Replace(text, "[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}", found =>
        {
            Guid guid = new(found.Value);
            return own.Contains(guid) ? $"{(changed.TryGetValue(guid, out Guid known) ? known : changed[guid] = Guid.NewGuid())}" : found.Value;
        });
    }

    /// <summary>
    /// They say the same as the model's until somebody writes them. Each stands where it is used; only when one is used twice, they
    /// have a table, where "Hero.Captain.Name" becomes "Hero.Lobster.Name".
    /// </summary>
    static string WithOwnTexts(string text, string name, string table)
    {
        string own = Regex.Match(text, "\"Name\": \"\\w+(?:\\.\\w+)*\\.(\\w+)\\.\\w+\"").Groups[1].Value;
        var key = new Regex($"(?<=\")\\w+(?:\\.\\w+)*\\.{own}\\.[\\w.]+(?=\")");
        string[] keys = [.. key.Matches(text).Select(static found => found.Value).Where(static key => texts.Has("Config", key))];
        if (own == "" || keys.Length == 0)
            return text; // they stand in the model
        if (keys.Distinct().Count() == keys.Length)
            return key.Replace(text, static found => texts.Find("Config", found.Value) is { } languages
                ? InJson(string.Join('|', languages))[1..^1] : found.Value);
        string Renamed(string key) => key.Replace($".{own}.", $".{Capital(name)}.");
        Save(table, "{\n" + string.Join(",\n", keys.Distinct().Order(StringComparer.Ordinal)
            .Select(key => $"  \"{Renamed(key)}\": [{string.Join(", ", texts.Find("Config", key)!.Select(InJson))}]")) + "\n}\n");
        return key.Replace(text, found => keys.Contains(found.Value) ? Renamed(found.Value) : found.Value);
    }

    static string InJson(string text) => JsonSerializer.Serialize(text, readable);

    static string Capital(string name) => string.Concat(name.Split('-').Select(static word => char.ToUpperInvariant(word[0]) + word[1..]));

    static void Save(string file, string text)
    {
        if (File.Exists(file))
            throw new WrongWordException($"{file} is there already.");
        File.WriteAllText(file, text);
        Console.WriteLine(Path.GetRelativePath(Path.GetDirectoryName(content)!, file));
    }
}
