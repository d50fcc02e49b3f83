using Engine;
using Microsoft.Extensions.Logging.Abstractions;
using SkiaSharp;

namespace Tests.Config;

/// <summary>In a crowd the eye goes to what is bright: first to shots and loot, then to the hero, last to what stands about.</summary>
public sealed class BrightnessTests
{
    [Fact]
    public async Task The_more_a_picture_matters_the_brighter_it_is()
    {
        using var store = new AssetStore(Path.Combine(AppContext.BaseDirectory, "content"), NullLogger.Instance);
        Dictionary<string, Sprite> atlas = await new SpriteLoader(Driver.PictureCache).Atlas("battle", store);
        using var pixels = SKBitmap.FromImage(atlas.Values.First().Atlas.Image);
        var groups = new[] { "shots loot", "heroes", "enemies bosses", "props" }.Select(group => atlas.Values
            .Where(sprite => sprite.Address.Split('/') is [_, string folder, _] && group.Split(' ').Contains(folder))
            .Select(sprite => (sprite.Address, Light: Brightness(pixels, sprite.Source))).ToArray()).ToArray();
        foreach ((var above, var below) in groups.Zip(groups.Skip(1)))
        {
            float limit = above.Average(static picture => picture.Light);
            Assert.All(below, picture => Assert.True(picture.Light < limit, $"{picture.Address} draws more attention than it should: {picture.Light:0.00} of "
                + $"{limit:0.00}"));
        }
    }

    [Fact]
    public async Task No_motion_leaves_its_picture()
    {
        using var store = new AssetStore(Path.Combine(AppContext.BaseDirectory, "content"), NullLogger.Instance);
        Dictionary<string, Sprite> atlas = await new SpriteLoader(Driver.PictureCache).Atlas("battle", store);
        using var pixels = SKBitmap.FromImage(atlas.Values.First().Atlas.Image);
        string[] cut = [.. atlas.Values.Where(static sprite => sprite.Address.Split('/') is [_, "enemies" or "heroes", ..])
            .Where(sprite => EdgeOf(sprite.Source).Count(place => pixels.GetPixel(place.X, place.Y).Alpha > 128) > 2).Select(static sprite => sprite.Address)];
        Assert.True(cut.Length == 0, $"The edge cuts something off, so their viewBox has to be larger: {string.Join(", ", cut)}");
    }

    static IEnumerable<(int X, int Y)> EdgeOf(SKRect area)
    {
        (int left, int top, int right, int bottom) = ((int)area.Left, (int)area.Top, (int)area.Right - 1, (int)area.Bottom - 1);
        for (int x = left; x <= right; x++)
        {
            yield return (x, top);
            yield return (x, bottom);
        }
        for (int y = top; y <= bottom; y++)
        {
            yield return (left, y);
            yield return (right, y);
        }
    }

    /// <summary>The brightness that a picture without colours would show, from 0 to 1.</summary>
    static float Brightness(SKBitmap pixels, SKRect area)
    {
        float light = 0, seen = 0;
        for (int y = (int)area.Top; y < area.Bottom; y++)
        {
            for (int x = (int)area.Left; x < area.Right; x++)
            {
                SKColor pixel = pixels.GetPixel(x, y);
                light += (0.2126f * pixel.Red + 0.7152f * pixel.Green + 0.0722f * pixel.Blue) / 255 * pixel.Alpha;
                seen += pixel.Alpha;
            }
        }
        return light / Math.Max(1, seen);
    }
}
