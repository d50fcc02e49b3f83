using System.Globalization;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>How a stretch of text looks where it differs from its label.</summary>
readonly record struct TextStyle(SKColor? Color, float Size, bool? Bold, string? Link, bool Underline, string? Sprite, bool TintSprite = false);

/// <summary>Text with one style; a sprite stands for one character.</summary>
readonly record struct TextSpan(string Text, TextStyle Style);

/// <summary>
/// Reads &lt;color=#FFC23D&gt; (red, green and yellow have names), &lt;size=40&gt;, &lt;b&gt;, &lt;u&gt;, &lt;link=id&gt; and
/// &lt;sprite name=coin&gt;, where "tint" gives the picture the colour of the text.
/// What isn't a known tag is text, so that "a &lt; b" needs no care.
/// </summary>
static class Markup
{
    public const char SpriteMark = '\uFFFC';
    /// <summary>The limits of a size in a text, as shares of the label's own.</summary>
    const float Smallest = 0.1f, Largest = 4;

    public static List<TextSpan> Parse(string text, float labelSize)
    {
        var spans = new List<TextSpan>();
        var style = new TextStyle(null, labelSize, null, null, false, null);
        var open = new Stack<(string Tag, TextStyle Before)>();
        int start = 0;
        for (int at = text.IndexOf('<'); at >= 0; at = text.IndexOf('<', at + 1))
        {
            int end = text.IndexOf('>', at);
            if (end < 0)
                break;
            if (Apply(text[(at + 1)..end], labelSize, open, style) is not { } next)
                continue;
            if (at > start)
                spans.Add(new TextSpan(text[start..at], style));
            if (next.Sprite != null)
                spans.Add(new TextSpan(SpriteMark.ToString(), next));
            style = next with { Sprite = null, TintSprite = false };
            start = end + 1;
            at = end;
        }
        if (start < text.Length)
            spans.Add(new TextSpan(text[start..], style));
        return spans;
    }

    /// <summary>The text as it is read: without tags.</summary>
    public static string Plain(string text) =>
        string.Concat(Parse(text, 1).Select(static span => span.Style.Sprite == null ? span.Text : ""));

    static TextStyle? Apply(string tag, float labelSize, Stack<(string Tag, TextStyle Before)> open, TextStyle style)
    {
        if (tag.StartsWith('/'))
        {
            if (open.Count == 0 || open.Peek().Tag != tag[1..])
                return null;
            return open.Pop().Before;
        }
        int split = tag.AsSpan().IndexOfAny('=', ' ');
        string name = split < 0 ? tag : tag[..split];
        string value = split < 0 ? "" : tag[(split + 1)..].Trim('"', ' ');
        if (name == "sprite")
        {
            string[] parts = value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            return parts.Length > 0 && parts[0].StartsWith("name=", StringComparison.Ordinal)
                ? style with { Sprite = parts[0][5..].Trim('"'), TintSprite = parts.Contains("tint") }
                : null;
        }
        TextStyle? changed = name switch
        {
            "color" when ReadColor(value) is { } color => style with { Color = color },
            "size" when ReadSize(value, labelSize) is { } size => style with { Size = size },
            "b" => style with { Bold = true },
            "u" => style with { Underline = true },
            "link" => style with { Link = value, Underline = true },
            _ => null,
        };
        if (changed != null)
            open.Push((name, style));
        return changed;
    }

    static float? ReadSize(string value, float labelSize)
    {
        bool share = value.EndsWith('%');
        if (!float.TryParse(value.TrimEnd('%'), CultureInfo.InvariantCulture, out float number) || number <= 0)
            return null;
        return Math.Clamp(share ? labelSize * number / 100 : number, labelSize * Smallest, labelSize * Largest);
    }

    static SKColor? ReadColor(string value) => value switch
    {
        "red" => new SKColor(0xFF, 0x6F, 0x59),
        "green" => new SKColor(0xA6, 0xF0, 0x8F),
        "yellow" => new SKColor(0xFF, 0xC2, 0x3D),
        _ => Colors.TryParse(value, out SKColor color) ? color : null,
    };
}

/// <summary>Colours as they are written in layouts and texts: #RRGGBB or #RRGGBBAA.</summary>
public static class Colors
{
    public static bool TryParse(string text, out SKColor color)
    {
        color = default;
        if (text.Length is not (7 or 9) || text[0] != '#'
            || !uint.TryParse(text.AsSpan(1), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out uint value))
        {
            return false;
        }
        color = text.Length == 7 ? new SKColor(value | 0xFF000000) : new SKColor(value >> 8 | value << 24);
        return true;
    }
}
