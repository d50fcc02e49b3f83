using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Security.Cryptography;
using System.Text;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Sprites from the drawings in content/art. Every top folder there is one atlas, made when the first of its pictures is
/// asked for. "battle/heroes/captain@4" is a picture of its own with four pixels a unit, for places that show it large.
/// </summary>
public sealed class SpriteLoader(string cacheFolder) : IAssetLoader<Sprite>
{
    const string Root = "art";
    const float PixelsPerUnit = 1.5f;
    static readonly ConcurrentDictionary<string, Lazy<AtlasContent>> made = []; // for all applications of the process

    readonly Dictionary<string, Task<Dictionary<string, Sprite>>> atlases = [];
    readonly Dictionary<string, string> broken = [];
    Sprite? standIn;

    public Sprite StandIn => standIn ??= DrawStandIn();

    public async Task<Sprite?> Load(string address, AssetStore store)
    {
        if (address.IndexOf('@') is > 0 and int at)
            return await Task.Run(() => DrawAlone(address, address[..at], address[(at + 1)..], store));
        string atlas = address.Split('/')[0];
        Dictionary<string, Sprite> sprites = await Atlas(atlas, store);
        if (broken.TryGetValue(address, out string? reason))
            throw new FormatException(reason);
        return sprites.GetValueOrDefault(address);
    }

    /// <summary>All sprites of one top folder by address. What is missing or broken is absent.</summary>
    public Task<Dictionary<string, Sprite>> Atlas(string name, AssetStore store)
    {
        if (!atlases.TryGetValue(name, out Task<Dictionary<string, Sprite>>? loading))
            atlases[name] = loading = Make(name, store);
        return loading;
    }

    public void Unload(Sprite asset)
    {
        if (asset.Address.Contains('@')) // all others share an atlas that stays
            asset.Atlas.Dispose();
    }

    async Task<Dictionary<string, Sprite>> Make(string name, AssetStore store)
    {
        AtlasContent content = await Task.Run(() => Content(name, store));
        foreach ((string address, string reason) in content.Broken)
            broken[address] = reason;
        if (content.Entries.Length == 0)
            return [];
        var info = new SKImageInfo(
            content.Width, content.Height, SKColorType.Rgba8888, SKAlphaType.Premul, SKColorSpace.CreateSrgb());
        var atlas = new SpriteAtlas(SKImage.FromPixels(info, content.Pixels, info.RowBytes));
        return content.Entries.ToDictionary(entry => entry.Address, entry => new Sprite(
            entry.Address, atlas, SKRect.Create(entry.X, entry.Y, entry.Width, entry.Height), new Vector2(entry.SizeX, entry.SizeY),
            new Vector2(entry.PivotX, entry.PivotY), new SKRect(entry.Slice[0], entry.Slice[1], entry.Slice[2], entry.Slice[3])));
    }

    AtlasContent Content(string name, AssetStore store)
    {
        (string Address, string File)[] files = [.. store.List($"{Root}/{name}", ".svg")
            .Select(file => (file[(Root.Length + 1)..], Path.Combine(store.ContentFolder, file + ".svg")))];
        string motions = ReadMotions(store);
        string hash = Hash(files, motions);
        return made.GetOrAdd(hash, _ => new Lazy<AtlasContent>(() =>
        {
            var cache = new AtlasCache(cacheFolder);
            if (cache.Read(name, hash) is { } known)
                return known;
            AtlasContent built = AtlasBuilder.Build(files, Motions.Parse(motions), PixelsPerUnit);
            if (built.Broken.Count == 0) // else the next start reports it again
                cache.Write(name, hash, built);
            return built;
        })).Value;
    }

    static string ReadMotions(AssetStore store)
    {
        string file = Path.Combine(store.ContentFolder, Root, Motions.FileName);
        return File.Exists(file) ? File.ReadAllText(file) : "{}";
    }

    static string Hash((string Address, string File)[] files, string motions)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes($"1 {PixelsPerUnit} {motions}"));
        foreach ((string address, string file) in files)
        {
            hash.AppendData(Encoding.UTF8.GetBytes(address));
            hash.AppendData(File.ReadAllBytes(file));
        }
        return Convert.ToHexStringLower(hash.GetHashAndReset().AsSpan(0, 8));
    }

    static Sprite? DrawAlone(string address, string source, string pixelsPerUnit, AssetStore store)
    {
        string file = Path.Combine(store.ContentFolder, Root, source + ".svg");
        if (!File.Exists(file))
            return null;
        float scale = float.Parse(pixelsPerUnit, CultureInfo.InvariantCulture);
        Drawing drawing = Drawing.Read(source, File.ReadAllText(file), Motions.Parse("{}")).First();
        return Draw(address, drawing.Size, scale, canvas => drawing.Draw(canvas, scale)) with { Pivot = drawing.Pivot };
    }

    /// <summary>A question mark on a card, in the colour that no other picture has.</summary>
    static Sprite DrawStandIn() => Draw("", new Vector2(64), PixelsPerUnit, canvas =>
    {
        canvas.Scale(PixelsPerUnit);
        using var card = new SKPaint { Color = new SKColor(0xFF, 0x2F, 0xD0) };
        using var sign = new SKPaint { Color = SKColors.White, IsStroke = true, StrokeWidth = 7, IsAntialias = true };
        canvas.DrawRect(4, 4, 56, 56, card);
        using SKPath path = SKPath.ParseSvgPathData("M22 24Q22 14 32 14T42 24Q42 30 32 34V42M32 47V53");
        canvas.DrawPath(path, sign);
    });

    static Sprite Draw(string address, Vector2 size, float scale, Action<SKCanvas> draw)
    {
        var info = new SKImageInfo((int)MathF.Ceiling(size.X * scale), (int)MathF.Ceiling(size.Y * scale),
            SKColorType.Rgba8888, SKAlphaType.Premul, SKColorSpace.CreateSrgb());
        using SKSurface surface = SKSurface.Create(info);
        draw(surface.Canvas);
        var atlas = new SpriteAtlas(surface.Snapshot());
        return new Sprite(address, atlas, SKRect.Create(info.Width, info.Height), size, new Vector2(0.5f), SKRect.Empty);
    }
}
