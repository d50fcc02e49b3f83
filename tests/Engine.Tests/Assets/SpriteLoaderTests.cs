using Engine;
using Microsoft.Extensions.Logging.Abstractions;
using SkiaSharp;

namespace Tests;

public sealed class SpriteLoaderTests : IDisposable
{
    const string Figure = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 20" data-pivot="0.5 0" data-slice="4 5 6 7">
          <g id="body" data-pivot="10 10"><rect width="20" height="20" fill="#FF0000"/></g>
        </svg>
        """;

    readonly string folder = Directory.CreateTempSubdirectory("vornhald-").FullName;
    readonly AssetStore store;
    readonly SpriteLoader loader;

    public SpriteLoaderTests()
    {
        store = new AssetStore(folder, NullLogger.Instance);
        loader = new SpriteLoader(Path.Combine(folder, "cache"));
        store.Register(loader);
        Write("art/motions.json", """{ "crowd": { "walk": [ { "body": [20] }, {} ] } }""");
        Write("art/crowd/gloop.svg", Figure);
        Write("art/crowd/torn.svg", "<svg");
    }

    [Fact]
    public async Task A_drawing_becomes_a_sprite_and_a_sprite_for_each_frame()
    {
        Sprite still = (await store.Load<Sprite>("crowd/gloop").Loaded)!;
        Assert.Equal((40, 20, 0.5f, 0), (still.Size.X, still.Size.Y, still.Pivot.X, still.Pivot.Y));
        Assert.Equal(7, still.Slice.Bottom / still.Source.Height * 20, 3);
        Assert.Equal((SKColors.Red, SKColors.Empty), Halves(still));

        Sprite step = (await store.Load<Sprite>("crowd/gloop/walk1").Loaded)!;
        Assert.Equal((SKColors.Red, SKColors.Red), Halves(step)); // without the empty half
        Assert.InRange(step.Part.X, 0.1f, 0.3f);
        Assert.InRange(step.Part.Z, 0.35f, 0.5f);
        Assert.Equal((50, 22.5f, 0.5f, 0), (step.Size.X, step.Size.Y, step.Pivot.X, step.Pivot.Y)); // with room for what swings out
        Assert.Same(still.Atlas, step.Atlas);
    }

    [Fact]
    public async Task A_frame_may_dye_a_group_and_stays_as_large_then()
    {
        Write("art/motions.json", """{ "cards": { "blue": [ { "body": [0, 0, 0, 1, 1, 240] } ] } }""");
        Write("art/cards/bow.svg", Figure);
        Sprite dyed = (await store.Load<Sprite>("cards/bow/blue1").Loaded)!;
        Assert.Equal((SKColors.Blue, SKColors.Empty), Halves(dyed));
        Assert.Equal((40, 20), (dyed.Size.X, dyed.Size.Y));
    }

    [Theory]
    [InlineData("crowd/nobody")]
    [InlineData("crowd/torn")]
    [InlineData("nowhere/gloop")]
    [InlineData("crowd/nobody@2")]
    public async Task A_missing_or_broken_picture_shows_a_stand_in(string address) =>
        Assert.Same(loader.StandIn, await store.Load<Sprite>(address).Loaded);

    [Fact]
    public async Task A_large_one_is_drawn_apart_in_its_own_resolution()
    {
        using AssetHandle<Sprite> large = store.Load<Sprite>("crowd/gloop@10");
        Sprite sprite = (await large.Loaded)!;
        Assert.Equal((400, 40), (sprite.Atlas.Image.Width, sprite.Size.X));
    }

    /// <summary>Several games of a process need the same figures: all threads wait for who draws them, and he can't wait for any.</summary>
    [Fact]
    public async Task Who_draws_for_many_needs_no_second_thread()
    {
        string arms = string.Concat(Enumerable.Repeat("""<g id="arm"><path d="M0 0h9v9z"/></g>""", 16));
        Write("art/crowd/many.svg", Figure.Replace("</svg>", arms + "</svg>"));
        SpriteLoader[] games = [.. Enumerable.Range(0, 8 * Environment.ProcessorCount).Select(_ => new SpriteLoader(Path.Combine(folder, "cache")))];
        string[] figures = [.. Enumerable.Range(2, 20).Select(static size => $"crowd/many@{size}")];
        await Task.WhenAll(figures.SelectMany(figure => games.Select(game => game.Parts(figure, store)))).WaitAsync(TimeSpan.FromMinutes(5));
    }

    [Fact]
    public async Task An_atlas_that_would_be_too_large_has_smaller_pictures()
    {
        loader.MaxTextureSize = 96;
        Sprite still = (await store.Load<Sprite>("crowd/gloop").Loaded)!;
        Assert.InRange(Math.Max(still.Atlas.Image.Width, still.Atlas.Image.Height), 1, 96);
        Assert.Equal((40, SKColors.Red), (still.Size.X, Halves(still).Left));
    }

    [Fact]
    public async Task The_cache_follows_the_drawings_and_may_be_damaged()
    {
        Write("art/crowd/torn.svg", Figure); // an atlas with a broken drawing isn't kept
        await store.Load<Sprite>("crowd/gloop").Loaded;
        string kept = Assert.Single(Directory.GetFiles(Path.Combine(folder, "cache"), "*.rgba"));

        var cache = new AtlasCache(Path.Combine(folder, "cache"));
        string hash = Path.GetFileNameWithoutExtension(kept)["crowd.".Length..];
        Assert.Equal(6, cache.Read("crowd", hash)!.Entries.Length);
        File.WriteAllText(kept, "cut short");
        Assert.Null(cache.Read("crowd", hash));

        Write("art/crowd/torn.svg", Figure.Replace("FF0000", "00FF00"));
        var later = new AssetStore(folder, NullLogger.Instance);
        later.Register(new SpriteLoader(Path.Combine(folder, "cache")));
        Assert.Equal(SKColors.Lime, Halves((await later.Load<Sprite>("crowd/torn").Loaded)!).Left);
    }

    static (SKColor Left, SKColor Right) Halves(Sprite sprite)
    {
        using SKBitmap bitmap = SKBitmap.FromImage(sprite.Atlas.Image);
        int middle = (int)sprite.Source.MidY;
        return (bitmap.GetPixel((int)sprite.Source.Left + 12, middle), bitmap.GetPixel((int)sprite.Source.Right - 12, middle));
    }

    void Write(string file, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, file))!);
        File.WriteAllText(Path.Combine(folder, file), text);
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);
}
