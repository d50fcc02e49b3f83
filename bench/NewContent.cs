using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.RegularExpressions;
using Engine.Data;
using Microsoft.Extensions.Logging.Abstractions;

namespace Bench;

/// <summary>
/// Begins a thing of content as a copy of one that is there, with Guids, texts and a drawing of its own: it works at once, and
/// what makes it itself is written over the copy.
/// </summary>
static class NewContent
{
    public const string Usage = "hero|creature|map|pet lobster [like], part bow.echo [like]";

    static readonly string content = Path.Combine(Tests.Config.UsedContent.FindRoot(), "content");
    static readonly TextTables texts = new(content, NullLogger.Instance);
    static readonly Dictionary<string, (string Folder, string Model)> kinds = new()
    {
        ["hero"] = ("heroes", "captain"), ["creature"] = ("battle/enemies", "gloop"), ["map"] = ("maps", "sunken-garden"), ["pet"] = ("pets", "crab"),
    };

    public static void Write(string[] words)
    {
        if (words is not [string kind, string name, .. { Length: < 2 } like] || kind != "part" && !kinds.ContainsKey(kind))
            throw new WrongWordException($"What kind, and which name?{(words.Length > 0 ? Spelling.Hint(words[0], [.. kinds.Keys, "part"]) : "")}");
        if (!Regex.IsMatch(name, kind == "part" ? "^[a-z]+[.][a-z][a-z-]*$" : "^[a-z][a-z-]*$"))
            throw new WrongWordException($"\"{name}\" should be {(kind == "part" ? "the weapon and the part, like bow.echo" : "small letters, like lobster")}.");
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
            throw new WrongWordException($"There is no {kind} \"{like}\".{Spelling.Hint(like, Directory.GetFiles(folder).Select(Path.GetFileNameWithoutExtension)!)}");
        string text = WithNewGuids(File.ReadAllText(model), [.. ContentValidator.NamedIn(GameContent.Reader.Read(model), content, texts)]);
        text = Rename(text, name, Path.Combine(content, "text", "Config", $"{kind}-{name}.json"));
        text = text.Replace("\n  \"Comment\": ", "\n  \"Comment\": \"\", // "); // what it says is about the model
        text = kind switch
        {
            "map" => NewMap(text, name),
            "hero" => Regex.Replace(text, "(?<=\"HallTemplateName\": \")[^\"]*", Capital(name)),
            _ => text,
        };
        if (kind is "map" or "hero")
            text = Regex.Replace(text, "\n  \"Name\":", "\n  \"Ignore\": true, // until players may meet it$0");
        Save(Path.Combine(folder, name + ".json"), Draw(text, name));
        if (kind == "creature")
            Console.WriteLine($"Waves call it \"{name}.plain\".");
    }

    /// <summary>With a ground and waves of its own, as the next of all maps.</summary>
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
        return Regex.Replace(text, "(?s)\"CompletionReward\": \\{.*?\\n  \\}", "\"CompletionReward\": { \"Easy\": { \"$type\": \"CoinRewardConfig\", \"RewardCoin\": 500 } }");
    }

    static void WritePart(string weapon, string name, string? like)
    {
        WeaponConfig config = Night.Weapon(weapon);
        int model = like == null ? 0
            : config.OverseasPartConfigs.FindIndex(part => part.Name.Key.Split('.')[^2].Equals(like, StringComparison.OrdinalIgnoreCase));
        if (model < 0)
            throw new WrongWordException($"\"{weapon}\" has no part \"{like}\".{Spelling.Hint(like!, config.OverseasPartConfigs.Select(static part => part.Name.Key.Split('.')[^2]))}");
        string file = Database.FileOf(config)!;
        List<string> lines = [.. File.ReadAllLines(file)];
        int Line(int part) => ConfigPlace.LineOf(file, $"OverseasPartConfigs[{part}]") - 1;
        int from = Line(model), to = lines.FindIndex(from, static line => line is "    }," or "    }"), last = lines.FindIndex(Line(config.OverseasPartConfigs.Count - 1), static line => line is "    }," or "    }");
        if (from < 0 || to < 0 || last < 0)
            throw new WrongWordException($"{file} isn't laid out as the others: a part ends in a line of its own.");
        string part = Rename(WithNewGuids(string.Join('\n', lines[from..(to + 1)]).TrimEnd(','), [config.OverseasPartConfigs[model].Guid]), name, Path.Combine(content, "text", "Config", $"{weapon}-{name}.json"));
        lines[last] = lines[last].TrimEnd(',') + ",";
        lines.Insert(last + 1, part);
        File.WriteAllText(file, string.Join('\n', lines) + "\n");
        Console.WriteLine($"{Path.GetRelativePath(Path.GetDirectoryName(content)!, file)}({last + 2})");
    }

    /// <summary>For whatever the text itself names; what it refers to stays.</summary>
    static string WithNewGuids(string text, HashSet<Guid> own)
    {
        var changed = new Dictionary<Guid, Guid>();
        return Regex.Replace(text, "[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}", found =>
        {
            Guid guid = new(found.Value);
            return own.Contains(guid) ? $"{(changed.TryGetValue(guid, out Guid known) ? known : changed[guid] = Guid.NewGuid())}" : found.Value;
        });
    }

    /// <summary>"Hero.Captain.Name" becomes "Hero.Lobster.Name", and says the same until somebody writes it.</summary>
    static string Rename(string text, string name, string textFile)
    {
        string subject = Regex.Match(text, "\"Name\": \"(\\w+(?:\\.\\w+)+)\\.\\w+\"").Groups[1].Value, renamed = $"{subject[..subject.LastIndexOf('.')]}.{Capital(name)}";
        string own = subject.Split('.')[^1];
        var written = new SortedDictionary<string, string[]>(StringComparer.Ordinal);
        text = Regex.Replace(text, $"\"(\\w+(?:\\.\\w+)*)\\.{own}\\.([\\w.]+)\"", found =>
        {
            string key = found.Value.Trim('"'), next = key.Replace($".{own}.", $".{Capital(name)}.");
            if (!texts.All.TryGetValue("Config/" + key, out string[]? languages))
                return found.Value;
            written[next] = languages;
            return $"\"{next}\"";
        });
        var plain = new JsonSerializerOptions { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
        Save(textFile, "{\n" + string.Join(",\n", written.Select(entry =>
            $"  \"{entry.Key}\": [{string.Join(", ", entry.Value.Select(one => JsonSerializer.Serialize(one, plain)))}]")) + "\n}\n");
        return text;
    }

    /// <summary>A drawing of its own, as far as the model has one.</summary>
    static string Draw(string text, string name) => Regex.Replace(text, "\"((?:battle|scenes)/[\\w/-]*?)([\\w-]+)((?:@[\\d.]+)?)\"", found =>
    {
        (string folder, string drawing, string size) = (found.Groups[1].Value, found.Groups[2].Value, found.Groups[3].Value);
        string art = Path.Combine(content, "art"), to = Path.Combine(art, folder + name + ".svg");
        if (!File.Exists(Path.Combine(art, folder + drawing + ".svg")))
            return found.Value;
        if (!File.Exists(to))
            Save(to, File.ReadAllText(Path.Combine(art, folder + drawing + ".svg")));
        return $"\"{folder}{name}{size}\"";
    });

    static string Capital(string name) => string.Concat(name.Split('-').Select(static word => char.ToUpperInvariant(word[0]) + word[1..]));

    static void Save(string file, string text)
    {
        if (File.Exists(file))
            throw new WrongWordException($"{file} is there already.");
        File.WriteAllText(file, text);
        Console.WriteLine(Path.GetRelativePath(Path.GetDirectoryName(content)!, file));
    }
}
