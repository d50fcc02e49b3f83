using System.Globalization;
using System.Numerics;
using Engine.Data;

namespace Engine.Ui;

/// <summary>A mistake in a layout file, with its place and the way out.</summary>
public sealed class LayoutException(string file, int line, string message) : Exception($"{file}:{line}: {message}")
{
    public string File { get; } = file;
    public int Line { get; } = line;
}

/// <summary>One line of a layout file: a widget, its place and its settings.</summary>
public sealed class LayoutNode(string file, int line, string kind, string name)
{
    public string File { get; } = file;
    public int Line { get; } = line;
    public string Kind { get; } = kind;
    public string Name { get; set; } = name;
    public List<LayoutNode> Children { get; init; } = [];
    public Dictionary<string, string> Settings { get; init; } = [];
    public List<string> Styles { get; init; } = [];
    public List<LayoutState> States { get; } = [];
    /// <summary>What is different in a window with room for two pages side by side: its place, and how it places its children.</summary>
    public LayoutNode? Broad { get; set; }

    public LayoutException Error(string message) => new(File, Line, message);

    /// <summary>Whatever a broad window doesn't change stays as it is. A new anchor has a new place, and "no-" takes a flag away.</summary>
    internal LayoutNode InBroadWindow()
    {
        var broad = new LayoutNode(File, Line, Kind, Name) { Settings = new(Settings) };
        foreach (string place in Broad!.Has("anchor") ? (string[])["at", "margin"] : [])
            broad.Settings.Remove(place);
        foreach ((string key, string value) in Broad.Settings)
        {
            if (!key.StartsWith("no-", StringComparison.Ordinal))
                broad.Settings[key] = value;
            else if (!broad.Settings.Remove(key[3..]))
                throw Error($"{key}: it has no such flag in other windows.");
        }
        return broad;
    }

    public bool Has(string key) => Settings.ContainsKey(key);
    public string? Get(string key) => Settings.GetValueOrDefault(key);

    /// <summary>What follows the language: text=$Help.Title is the key of a text, text="Help|帮助|說明" the text itself.</summary>
    public static string? TextKey(string? text) => text is ['$', .. var key] ? key : text != null && TextTables.IsWritten(text) ? text : null;

    public float Number(string key, float otherwise) => Get(key) is { } text ? Number(key, text) : otherwise;

    float Number(string key, string text) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number)
        ? number : throw Error($"{key}={text} isn't a number.");

    /// <summary>One number for all, or as many as asked for, such as 24,16.</summary>
    public float[]? Numbers(string key, int count)
    {
        if (Get(key) is not { } text)
            return null;
        float[] numbers = [.. text.Split(',').Select(part => Number(key, part))];
        if (numbers.Length == 1)
            return [.. Enumerable.Repeat(numbers[0], count)];
        if (numbers.Length == 2 && count == 4)
            return [numbers[0], numbers[1], numbers[0], numbers[1]]; // at the sides, above and below
        return numbers.Length == count ? numbers
            : throw Error($"{key}={text} needs one number or {count}, such as {key}=24{string.Concat(Enumerable.Repeat(",16", count - 1))}.");
    }

    public Vector2? Pair(string key) => Numbers(key, 2) is [var x, var y] ? new Vector2(x, y) : null;
}

/// <summary>A named animation of a layout: what changes, from where to where, and the signals it gives on its way.</summary>
public sealed class LayoutState(string name, float seconds)
{
    public string Name { get; } = name;
    public float Seconds { get; } = seconds;
    public List<LayoutTrack> Tracks { get; } = [];
    /// <summary>Number and second of each signal.</summary>
    public List<(int Signal, float At)> Signals { get; } = [];
}

/// <summary>One property of one child; an empty path means the object itself.</summary>
public sealed record LayoutTrack(string Path, string Property, float From, float To, Ease Ease, float Start, float End);
