using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Security.Cryptography;
using System.Text;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Sprites from the drawings in content/art. Every top folder there is one atlas, made when the first of its pictures
/// is asked for. Two kinds stand alone instead: the drawings in "scenes", as large as the screen, and whatever is asked
/// for in a resolution of its own, such as "battle/heroes/captain@4" with four pixels a unit.
/// </summary>
public sealed class SpriteLoader(string cacheFolder) : IAssetLoader<Sprite>
{
    /// <summary>The folder of content that a published game brings along, with what is seen first.</summary>
    public const string Drawn = "drawn";
    const string Root = "art", Scenes = "scenes/", Battle = "battle";
    static readonly ConcurrentDictionary<string, Lazy<AtlasContent>> made = []; // for all applications of the process

    public const int LargestTexture = 8192;
    /// <summary>The limits of a drawing's scale. More would take more memory than a picture is worth, whoever asks for it.</summary>
    const float SmallestScale = 0.1f, LargestScale = 10;
    /// <summary>The scale of battle pictures, as large as a screen of 2,000 lines shows them.</summary>
    const float BattleScale = 0.6f;

    /// <summary>No side of an atlas is longer; rather its pictures are smaller. The battle's is made anew when it changes.</summary>
    public int MaxTextureSize
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            atlases.Remove(Battle);
        }
    } = LargestTexture;

    readonly Dictionary<string, Task<Dictionary<string, Sprite>>> atlases = [];
    readonly Dictionary<string, string> broken = [];
    Sprite? standIn;

    public Sprite StandIn => standIn ??= DrawStandIn();

    public async Task<Sprite?> Load(string address, AssetStore store)
    {
        bool isAlone = IsAlone(address);
        Dictionary<string, Sprite> sprites = isAlone ? await Make(address, store) : await Atlas(address.Split('/')[0], store);
        if (broken.TryGetValue(address, out string? reason))
            throw new FormatException(reason);
        return isAlone ? sprites.Values.FirstOrDefault() : sprites.GetValueOrDefault(address);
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
        if (IsAlone(asset.Address)) // all others share an atlas that stays
            asset.Atlas.Dispose();
    }

    static bool IsAlone(string address) => address.Contains('@') || address.StartsWith(Scenes, StringComparison.Ordinal);

    /// <summary>The sheets of a single drawing by their names, from the lowest to the highest.</summary>
    internal async Task<IReadOnlyList<Sprite>> Parts(string address, AssetStore store)
    {
        Dictionary<string, Sprite> parts = await Make(address, store, inParts: true);
        if (broken.TryGetValue(address, out string? reason))
            throw new FormatException(reason);
        return [.. parts.OrderBy(static part => part.Key, StringComparer.Ordinal).Select(static part => part.Value)];
    }

    async Task<Dictionary<string, Sprite>> Make(string name, AssetStore store, bool inParts = false)
    {
        AtlasContent content = await Task.Run(() => Content(name, store, inParts));
        foreach ((string address, string reason) in content.Broken)
            broken[address] = reason;
        if (content.Entries.Length == 0)
            return [];
        var info = new SKImageInfo(
            content.Width, content.Height, SKColorType.Rgba8888, SKAlphaType.Premul, SKColorSpace.CreateSrgb());
        var atlas = new SpriteAtlas(SKImage.FromPixels(info, content.Pixels, info.RowBytes));
        return content.Entries.ToDictionary(entry => entry.Address, entry => new Sprite(
            entry.Address, atlas, SKRect.Create(entry.X, entry.Y, entry.Width, entry.Height), new Vector2(entry.SizeX, entry.SizeY),
            new Vector2(entry.PivotX, entry.PivotY), new SKRect(entry.Slice[0], entry.Slice[1], entry.Slice[2], entry.Slice[3]))
        {
            Scale = entry.Scale, Part = new Vector4(entry.Part),
        });
    }

    AtlasContent Content(string name, AssetStore store, bool inParts)
    {
        bool isAlone = IsAlone(name);
        string[] parts = name.Split('@');
        // The battle shows its drawings smaller than the interface does.
        float scale = parts.Length > 1 ? Math.Clamp(float.Parse(parts[1], CultureInfo.InvariantCulture), SmallestScale, LargestScale)
            : isAlone ? 1 : name == Battle ? BattleScale : 1.5f;
        (string Address, string File)[] files = isAlone
            ? [(name, FileOf(parts[0], store))]
            : [.. store.List($"{Root}/{name}", ".svg").Select(file => file[(Root.Length + 1)..])
                .Select(file => (file, FileOf(file, store)))];
        files = Array.FindAll(files, static file => File.Exists(file.File));
        string motionsFile = Path.Combine(store.ContentFolder, Root, Motions.FileName);
        string motions = isAlone || !File.Exists(motionsFile) ? "{}" : File.ReadAllText(motionsFile);
        int largest = isAlone ? LargestTexture : MaxTextureSize;
        string hash = Hash(files, FormattableString.Invariant(
            $"{AtlasBuilder.Version} {scale} {inParts} {(largest == LargestTexture ? "" : largest)}{motions}"));
        return made.GetOrAdd(hash, _ => new Lazy<AtlasContent>(() =>
        {
            var cache = new AtlasCache(cacheFolder);
            string file = inParts ? name + "-parts" : name;
            if (cache.Read(file, hash) is { } known)
                return known;
            AtlasContent built = new AtlasCache(Path.Combine(store.ContentFolder, Drawn)).Unpack(file, hash)
                ?? AtlasBuilder.Build(files, Motions.Parse(motions), scale, isAlone, inParts, largest);
            if (built.Broken.Count > 0)
                return built; // and the next start reports it again
            cache.Write(file, hash, built);
            if (cache.Read(file, hash) is not { } kept)
                return built;
            built.Pixels.Dispose(); // what lies on the disk takes no memory
            return kept;
        })).Value;
    }

    static string FileOf(string address, AssetStore store) => Path.Combine(store.ContentFolder, Root, address + ".svg");

    static string Hash((string Address, string File)[] files, string rest)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes(rest));
        foreach ((string address, string file) in files)
        {
            hash.AppendData(Encoding.UTF8.GetBytes(address));
            hash.AppendData(File.ReadAllBytes(file));
        }
        return Convert.ToHexStringLower(hash.GetHashAndReset().AsSpan(0, 8));
    }

    /// <summary>A question mark on a card, in a colour that no other picture has.</summary>
    static Sprite DrawStandIn()
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(64, 64, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var card = new SKPaint { Color = new SKColor(0xFF, 0x2F, 0xD0) };
        using var sign = new SKPaint { Color = SKColors.White, IsStroke = true, StrokeWidth = 7, IsAntialias = true };
        surface.Canvas.DrawRect(4, 4, 56, 56, card);
        using SKPath path = SKPath.ParseSvgPathData("M22 24Q22 14 32 14T42 24Q42 30 32 34V42M32 47V53");
        surface.Canvas.DrawPath(path, sign);
        return new Sprite("", new SpriteAtlas(surface.Snapshot()), SKRect.Create(64, 64), new Vector2(64),
            new Vector2(0.5f), SKRect.Empty);
    }
}
