using Engine;
using Microsoft.Extensions.Logging.Abstractions;
using SkiaSharp;

/// <summary>All drawings of a folder of content/art with their names, large and as small as the game shows them; of a single
/// drawing all its frames.</summary>
static class ContactSheet
{
    const int Columns = 8, ColumnsOfAll = 20;

    public static void Save(string folder, string file)
    {
        using var store = new AssetStore("content", NullLogger.Instance);
        var loader = new SpriteLoader(Path.GetTempPath());
        bool isAll = folder == "all";
        string[] atlases = isAll ? ["battle", "weapons", "items", "ui"] : [folder.Split('/')[0]];
        var all = atlases.SelectMany(atlas => loader.Atlas(atlas, store).Result).ToDictionary();
        bool isDrawing = all.ContainsKey(folder);
        Sprite[] sprites = [.. all.Values.Where(sprite => (isAll || sprite.Address.StartsWith(folder, StringComparison.Ordinal))
            && (isDrawing || !all.ContainsKey(sprite.Address[..sprite.Address.LastIndexOf('/')]) && !sprite.Address.Contains("/sheets/")))];
        int columns = Math.Min(isAll ? ColumnsOfAll : Columns, sprites.Length), rows = (sprites.Length + columns - 1) / columns;
        int cell = sprites.Length == 1 ? 800 : 200;
        using SKSurface surface = SKSurface.Create(new SKImageInfo(columns * cell, rows * (cell + 20)));
        surface.Canvas.Clear(new SKColor(0x16, 0x3B, 0x45));
        using var font = new SKFont(SKTypeface.Default, 11);
        using var ink = new SKPaint { Color = new SKColor(0xF5, 0xEA, 0xD3), IsAntialias = true };
        var smooth = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        for (int i = 0; i < sprites.Length; i++)
        {
            Sprite sprite = sprites[i];
            float x = i % columns * cell, y = i / columns * (cell + 20);
            float large = cell * 0.8f / Math.Max(sprite.Size.X, sprite.Size.Y), small = 40 / Math.Max(sprite.Size.X, sprite.Size.Y);
            surface.Canvas.DrawImage(sprite.Atlas.Image, sprite.Source,
                SKRect.Create(x, y, sprite.Size.X * large, sprite.Size.Y * large), smooth, null);
            surface.Canvas.DrawImage(sprite.Atlas.Image, sprite.Source,
                SKRect.Create(x + cell - 45, y + cell - 82, sprite.Size.X * small, sprite.Size.Y * small), smooth, null);
            surface.Canvas.DrawText(sprite.Address[(sprite.Address.IndexOf('/') + 1)..], x + 4, y + cell - 24, SKTextAlign.Left, font, ink);
        }
        using SKImage image = surface.Snapshot();
        using SKData png = image.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
        Console.WriteLine($"{sprites.Length} pictures in {file}");
    }
}
