using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Engine.Ui;

/// <summary>
/// The game's own typeface in two weights, and what stands in for the characters it lacks. Left to itself, the system
/// tends to draw Chinese in its Japanese forms, so the Chinese fonts are named.
/// </summary>
static class Typefaces
{
    static readonly Lock reading = new();
    static readonly Dictionary<(string, bool, bool), SKShaper[]> chains = [];
    static readonly Dictionary<(SKTypeface, float), SKFont> fonts = [];

    /// <summary>Traditional instead of simplified forms where a character has both.</summary>
    public static bool Traditional { get; set; }

    public static SKShaper[] Chain(bool bold)
    {
        string folder = App.IsRunning ? Path.Combine(App.Current.Options.ContentFolder, "fonts") : "";
        lock (reading)
        {
            if (!chains.TryGetValue((folder, bold, Traditional), out SKShaper[]? chain))
                chains[(folder, bold, Traditional)] = chain = Load(folder, bold);
            return chain;
        }
    }

    public static SKFont Font(SKTypeface face, float size)
    {
        if (!fonts.TryGetValue((face, size), out SKFont? font))
            fonts[(face, size)] = font = new SKFont(face, size) { Subpixel = true };
        return font;
    }

    static SKShaper[] Load(string folder, bool bold)
    {
        string own = Path.Combine(folder, bold ? "VornhaldRound-Bold.ttf" : "VornhaldRound-Medium.ttf");
        string[] named = Traditional
            ? ["Noto Sans CJK TC", "Microsoft JhengHei", "PingFang TC", "Noto Sans CJK SC"]
            : ["Noto Sans CJK SC", "Microsoft YaHei", "PingFang SC"];
        IEnumerable<SKTypeface?> faces = named
            .Select(family => SKFontManager.Default.MatchFamily(family, SKFontStyle.Bold))
            .Prepend(File.Exists(own) ? SKTypeface.FromFile(own) : null)
            .Append(SKFontManager.Default.MatchCharacter('中'))
            .Append(SKFontManager.Default.MatchFamily("DejaVu Sans"))
            .Append(SKTypeface.Default);
        return [.. faces.OfType<SKTypeface>().Where(face => face.GlyphCount > 0).Select(face => new SKShaper(face))];
    }
}
