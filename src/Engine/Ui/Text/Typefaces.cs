using System.Text;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Engine.Ui;

/// <summary>
/// The game's own typeface in two weights, and what stands in for the characters it lacks. Left to itself, the system
/// tends to draw Chinese in its Japanese forms, so the Chinese fonts are named. One thread at a time may ask, as
/// <see cref="TextLayout"/> does.
/// </summary>
static class Typefaces
{
    static readonly Dictionary<(string, bool, bool), SKShaper[]> chains = [];
    static readonly Dictionary<Rune, SKShaper?> others = [];
    static readonly Dictionary<(SKTypeface, float), SKFont> fonts = [];

    public static SKShaper[] Chain(bool bold)
    {
        string folder = App.IsRunning ? Path.Combine(App.Current.Options.ContentFolder, "fonts") : "";
        bool traditional = UiRoot.Exists && UiRoot.Current.IsTraditional;
        if (!chains.TryGetValue((folder, bold, traditional), out SKShaper[]? chain))
            chains[(folder, bold, traditional)] = chain = Load(folder, bold, traditional);
        return chain;
    }

    /// <summary>Whatever the system has for a character that the chain lacks: people write their names in many scripts.</summary>
    public static SKShaper? Other(string text, int at)
    {
        if (!Rune.TryGetRuneAt(text, at, out Rune character))
            return null;
        if (!others.TryGetValue(character, out SKShaper? other) && SKFontManager.Default.MatchCharacter(character.Value) is { } face)
            other = others.Values.FirstOrDefault(known => known?.Typeface == face) ?? new SKShaper(face); // one for all letters of a script
        return others[character] = other;
    }

    public static SKFont Font(SKTypeface face, float size)
    {
        if (!fonts.TryGetValue((face, size), out SKFont? font))
            fonts[(face, size)] = font = new SKFont(face, size) { Subpixel = true, Hinting = SKFontHinting.None };
        return font;
    }

    static SKShaper[] Load(string folder, bool bold, bool traditional)
    {
        string own = Path.Combine(folder, bold ? "VornhaldRound-Bold.ttf" : "VornhaldRound-Medium.ttf");
        string[] named = traditional
            ? ["Noto Sans CJK TC", "Microsoft JhengHei", "PingFang TC", "Noto Sans CJK SC"]
            : ["Noto Sans CJK SC", "Microsoft YaHei", "PingFang SC"];
        IEnumerable<SKTypeface?> faces = named
            .Select(family => SKFontManager.Default.MatchFamily(family, SKFontStyle.Bold))
            .Prepend(File.Exists(own) ? SKTypeface.FromFile(own) : null)
            .Append(SKFontManager.Default.MatchCharacter('中'))
            .Append(SKFontManager.Default.MatchFamily("DejaVu Sans", bold ? SKFontStyle.Bold : SKFontStyle.Normal))
            .Append(SKTypeface.Default);
        return [.. faces.OfType<SKTypeface>().Where(face => face.GlyphCount > 0).Select(face => new SKShaper(face))];
    }
}
