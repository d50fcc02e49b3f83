using System.Numerics;
using Engine;
using SDL;
using SkiaSharp;

namespace Tests;

/// <summary>The picture in memory stands in for the window in all other tests, so both must show the same.</summary>
public sealed class DisplayTests
{
    static readonly SpriteView view = new(new Vector2(2, 1), 8);

    [Fact]
    public void Window_and_picture_show_the_same()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        using SpriteAtlas atlas = Quarters();
        using var window = new WindowDisplay("Vornhald");
        using var picture = new PictureDisplay(window.Fit.Width, window.Fit.Height);
        using SKBitmap real = Show(window, atlas), drawn = Show(picture, atlas);

        Assert.True(real.Width > real.Height && real.Height > 300, $"{real.Width} x {real.Height}");
        int differing = 0;
        for (int y = 0; y < real.Height; y++)
        {
            for (int x = 0; x < real.Width; x++)
            {
                SKColor a = real.GetPixel(x, y), b = drawn.GetPixel(x, y);
                int distance = Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue);
                differing += distance > 24 ? 1 : 0;
            }
        }
        Assert.True(differing < real.Width * real.Height / 200, $"{differing} pixels differ"); // edges are smoothed differently
    }

    [Fact]
    public void Sprites_lie_where_the_view_says()
    {
        using SpriteAtlas atlas = Quarters();
        using var picture = new PictureDisplay(90, 160); // 10 pixels for a unit
        using SKBitmap shown = Show(picture, atlas);
        Assert.Equal(SKColors.Red, shown.GetPixel(40, 70)); // its left top quarter, and y points up
        Assert.Equal(SKColors.Blue, shown.GetPixel(40, 90));
        Assert.Equal(new SKColor(245, 235, 212), shown.GetPixel(75, 20)); // flashes
        SKColor seeThrough = shown.GetPixel(15, 140); // half red, half the grey behind it
        Assert.InRange(seeThrough.Red, 189, 193);
        Assert.InRange(seeThrough.Green, 62, 66);
    }

    [Fact]
    public void A_picture_of_another_size_is_drawn_anew()
    {
        using var picture = new PictureDisplay(9, 16);
        picture.DrawSpared = () => picture.Canvas.Clear(SKColors.Red);
        picture.Resize(16, 9);
        using SKBitmap shown = SKBitmap.FromImage(picture.Capture());
        Assert.Equal(SKColors.Red, shown.GetPixel(12, 4));
    }

    static SKBitmap Show(IDisplay display, SpriteAtlas atlas)
    {
        var whole = new Vector4(0, 0, 1, 1);
        SpriteInstance[] sprites =
        [
            new() { Matrix = new(4, 0, 0, 4), Position = new(2, 1), Source = whole, Tint = 0xFFFFFFFF },
            new() { Matrix = new(2, 0, 0, 2), Position = new(5, 7), Source = whole, Tint = 0xFFFFFFFF, White = 1 },
            new() { Matrix = new(2, 0, 0, 2), Position = new(-1, -5), Source = new(0, 0, 0.5f, 0.5f), Tint = 0x800000FF },
            new() { Matrix = new(1.4f, 1.4f, -1.4f, 1.4f), Position = new(-0.5f, 5), Source = new(1, 0, 0, 1), Tint = 0xFFFFFFFF },
            new() { Matrix = new(3, 0, 0, 3), Position = new(4, -4.5f), Source = new(0.25f, 0.5f, 2.25f, 2.5f), Tint = 0xFF80FFFF },
        ];
        display.BeginFrame();
        using var paint = new SKPaint { Color = SKColors.Gray };
        display.Canvas.DrawRect(0, 960, 1080, 960, paint);
        display.DrawSprites(atlas, sprites, view);
        display.Canvas.DrawRect(0, 0, 108, 96, paint);
        display.EndFrame();
        using SKImage image = display.Capture();
        return SKBitmap.FromImage(image);
    }

    /// <summary>Red and green above, blue and yellow below.</summary>
    static SpriteAtlas Quarters()
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(64, 64, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear(SKColors.Red);
        foreach ((SKColor color, int x, int y) in new[] { (SKColors.Lime, 32, 0), (SKColors.Blue, 0, 32), (SKColors.Yellow, 32, 32) })
        {
            using var paint = new SKPaint { Color = color };
            surface.Canvas.DrawRect(x, y, 32, 32, paint);
        }
        return new SpriteAtlas(surface.Snapshot());
    }
}
