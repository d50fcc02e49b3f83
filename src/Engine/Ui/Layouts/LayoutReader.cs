using System.Globalization;
using System.Text.RegularExpressions;

namespace Engine.Ui;

/// <summary>
/// Reads layout files: one line a widget, indentation is the tree.
/// <c>kind Name anchor [x,y] [WxH] [margin] [#colour] [@style] [key=value] [flag] [| what is different in a broad window]</c>
/// </summary>
public static partial class LayoutReader
{
    static readonly string[] anchors =
        ["tl", "t", "tr", "l", "c", "r", "bl", "b", "br", "fill", "top", "bottom", "left", "right"];

    [GeneratedRegex("""(?:[^\s"]|"[^"]*")+""")]
    private static partial Regex Words { get; }
    [GeneratedRegex(@"^(\d*\.?\d*)x(\d*\.?\d*)$")]
    private static partial Regex Size { get; }
    [GeneratedRegex(@"^-?\d*\.?\d+(,-?\d*\.?\d+)*$")]
    private static partial Regex NumberList { get; }
    [GeneratedRegex(@"^(\d+)\.\.(\d+)$")]
    private static partial Regex Range { get; }

    /// <summary>All widgets without indentation: one for a form, any number for a file of styles.</summary>
    public static List<LayoutNode> Read(string text, string file)
    {
        var roots = new List<LayoutNode>();
        var open = new Stack<(int Depth, LayoutNode Node)>();
        int number = 0;
        foreach (string line in text.Split('\n'))
        {
            number++;
            string content = line.TrimEnd();
            int depth = content.Length - content.TrimStart(' ').Length;
            if (content.Length == depth || content[depth] == '-' || content.AsSpan(depth).StartsWith("//"))
                continue;
            if (content[depth] == '\t')
                throw new LayoutException(file, number, "Indent with spaces: a tab has no fixed width.");
            while (open.Count > 0 && open.Peek().Depth >= depth)
                open.Pop();
            if (depth > 0 && open.Count == 0)
                throw new LayoutException(file, number, "This line is indented, but nothing stands above it. Begin at the left edge.");
            LayoutNode? parent = open.Count > 0 ? open.Peek().Node : null;
            if (content.Count(static c => c == '"') % 2 > 0)
                throw new LayoutException(file, number, "A quote is open: what has spaces stands between two, like text=\"Take it|收下|收下\".");
            string[] words = [.. Words.Matches(content).Select(static word => word.Value)];
            if (words[0] == "anim")
            {
                (parent ?? throw new LayoutException(file, number, "An animation belongs below the widget it moves."))
                    .States.Add(ReadState(words, parent, number));
                continue;
            }
            foreach (LayoutNode node in ReadNodes(words, file, number))
            {
                if (parent == null)
                    roots.Add(node);
                else
                    parent.Children.Add(node);
                open.Push((depth, node));
            }
        }
        return roots;
    }

    /// <summary>Usually one; "rep 0..5 use PartSlot Slot_{0}" gives six.</summary>
    static IEnumerable<LayoutNode> ReadNodes(string[] words, string file, int line)
    {
        if (words[0] != "rep")
            return [ReadNode(words, file, line)];
        if (words.Length < 4 || Range.Match(words[1]) is not { Success: true } range)
            throw new LayoutException(file, line, "Write a repetition like \"rep 0..5 use PartSlot Slot_{0}\".");
        int first = int.Parse(range.Groups[1].Value, CultureInfo.InvariantCulture);
        int last = int.Parse(range.Groups[2].Value, CultureInfo.InvariantCulture);
        return Enumerable.Range(first, last - first + 1).Select(i =>
            ReadNode([.. words[2..].Select(word => word.Replace("{0}", i.ToString(CultureInfo.InvariantCulture)))], file, line));
    }

    static LayoutNode ReadNode(string[] words, string file, int line)
    {
        if (words.Length < 2)
            throw new LayoutException(file, line, $"\"{words[0]}\" needs a name, such as \"{words[0]} Title\".");
        int next = 2;
        string kind = words[0], name = words[1];
        if (kind == "use" && words.Length > 2 && words[2] is var own && char.IsUpper(own[0]))
            (name, next) = (own, 3);
        var node = new LayoutNode(file, line, kind, name);
        if (kind == "use")
            node.Settings["use"] = words[1];
        int bar = Array.IndexOf(words, "|");
        foreach (string word in words[next..(bar < 0 ? words.Length : bar)])
            ReadWord(node, word);
        if (bar < 0)
            return node;
        node.Broad = new LayoutNode(file, line, kind, name);
        foreach (string word in words[(bar + 1)..])
            ReadWord(node.Broad, word);
        return node;
    }

    static void ReadWord(LayoutNode node, string word)
    {
        int equals = word.IndexOf('=');
        if (word[0] == '@')
            node.Styles.Add(word[1..]);
        else if (word[0] == '#')
            node.Settings["color"] = Colors.TryParse(word, out _) ? word : throw node.Error($"{word} isn't a colour. Write #RRGGBB or #RRGGBBAA.");
        else if (equals > 0)
            node.Settings[word[..equals]] = word[(equals + 1)..].Trim('"');
        else if (anchors.Contains(word))
            node.Settings["anchor"] = word;
        else if (Size.Match(word) is { Success: true } size)
            (node.Settings["width"], node.Settings["height"]) = (size.Groups[1].Value, size.Groups[2].Value);
        else if (NumberList.IsMatch(word))
            node.Settings[node.Get("anchor") == "fill" || node.Has("at") || word.Count(static c => c == ',') != 1 ? "margin" : "at"] = word;
        else if (word.All(static c => char.IsLetter(c) || c == '-'))
            node.Settings[word] = "";
        else
            throw node.Error($"\"{word}\" is nothing known. After the name come anchor, x,y, WxH, #colour, @style, key=value or a flag.");
    }

    /// <summary><c>anim Name seconds [Child.property from>to [ease] [a..b]] [signal=0@0.3]</c></summary>
    static LayoutState ReadState(string[] words, LayoutNode owner, int line)
    {
        LayoutException Error(string message) => new(owner.File, line, message);
        float Number(string text) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number)
            ? number : throw Error($"\"{text}\" isn't a number.");

        if (words.Length < 3)
            throw Error("Write an animation like \"anim Open 0.3 Panel.alpha 0>1\".");
        var state = new LayoutState(words[1], Number(words[2]));
        for (int i = 3; i < words.Length; i++)
        {
            string word = words[i];
            if (word.StartsWith("signal=", StringComparison.Ordinal))
            {
                string[] signal = word[7..].Split('@');
                state.Signals.Add(((int)Number(signal[0]), signal.Length > 1 ? Number(signal[1]) : state.Seconds));
                continue;
            }
            int dot = word.LastIndexOf('.');
            string property = word[(dot + 1)..];
            if (!LayoutStates.Properties.ContainsKey(property))
                throw Error($"\"{property}\" can't be animated. Known are {string.Join(", ", LayoutStates.Properties.Keys)}.");
            string[] ends = i + 1 < words.Length ? words[++i].Split('>') : [];
            if (ends.Length != 2)
                throw Error($"After {word} comes from where to where, such as 0>1.");
            var ease = Ease.Out;
            if (i + 1 < words.Length && Enum.TryParse(words[i + 1], ignoreCase: true, out Ease named))
                (ease, i) = (named, i + 1);
            (float start, float end) = (0, state.Seconds);
            if (i + 1 < words.Length && words[i + 1].Split("..") is [var from, var to])
                (start, end, i) = (Number(from), Number(to), i + 1);
            state.Tracks.Add(new LayoutTrack(dot < 0 ? "" : word[..dot], property, Number(ends[0]), Number(ends[1]), ease, start, end));
        }
        return state;
    }
}
