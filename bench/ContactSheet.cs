using Engine;
using Microsoft.Extensions.Logging.Abstractions;
using SkiaSharp;

/// <summary>All drawings of a folder of content/art with their names, large and as small as the game shows them; of a single
/// drawing all its frames.</summary>
static class ContactSheet
{
    const int Columns = 8, ColumnsOfAll = 20, Cell = 200, CellOfOne = 800, Caption = 20;

    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    public static void Save(string folder, string file)
    {
        bool isAll = folder == "all";
        Dictionary<string, Sprite> all = Read(isAll ? ["battle", "weapons", "items", "ui", "ground", "scenes"] : [folder.Split('/')[0]]);
        bool isDrawing = all.ContainsKey(folder);
        Sprite[] sprites = [.. all.Values.Where(sprite => (isAll || sprite.Address.StartsWith(folder, StringComparison.Ordinal))
            && (isDrawing || !IsPartOfOther(sprite, all)))];
        int columns = Math.Min(isAll ? ColumnsOfAll : Columns, sprites.Length), rows = (sprites.Length + columns - 1) / columns;
        int cell = sprites.Length == 1 ? CellOfOne : Cell;
        Save(file, columns * cell, rows * (cell + Caption), (canvas, font, ink) =>
        {
            for (int i = 0; i < sprites.Length; i++)
            {
                Sprite sprite = sprites[i];
                float x = i % columns * cell, y = i / columns * (cell + Caption);
                float large = cell * 0.8f / Math.Max(sprite.Size.X, sprite.Size.Y), small = 40 / Math.Max(sprite.Size.X, sprite.Size.Y);
                Draw(canvas, sprite, x, y, large);
                Draw(canvas, sprite, x + cell - 45, y + cell - 82, small);
                canvas.DrawText(sprite.Address[(sprite.Address.IndexOf('/') + 1)..], x + 4, y + cell - 24, SKTextAlign.Left, font, ink);
            }
        });
        Console.WriteLine($"{sprites.Length} pictures in {file}");
    }

    /// <summary>A row for each drawing that moves, its frames on one line as they follow each other: what jerks is seen.</summary>
    public static void SaveFrames(string folder, string file)
    {
        Dictionary<string, Sprite> all = Read([folder.Split('/')[0]]);
        IGrouping<string, Sprite>[] rows = [.. all.Values
            .Where(sprite => sprite.Address.StartsWith(folder, StringComparison.Ordinal) && IsPartOfOther(sprite, all) && !IsSheet(sprite))
            .GroupBy(static sprite => FolderOf(sprite.Address))];
        Save(file, rows.Max(static row => row.Count()) * Cell, rows.Length * (Cell + Caption), (canvas, font, ink) =>
        {
            for (int row = 0; row < rows.Length; row++)
            {
                Sprite still = all[rows[row].Key];
                float scale = Cell * 0.75f / still.Size.Y, feet = row * (Cell + Caption) + Cell * (1 - still.Pivot.Y * 0.75f), x = Cell / 2;
                foreach (Sprite frame in rows[row])
                {
                    Draw(canvas, frame, x - frame.Pivot.X * frame.Size.X * scale, feet - (1 - frame.Pivot.Y) * frame.Size.Y * scale, scale);
                    canvas.DrawText(frame.Address[(folder.Split('/')[0].Length + 1)..], x, (row + 1) * (Cell + Caption) - 6, SKTextAlign.Center, font, ink);
                    x += Cell;
                }
            }
        });
        Console.WriteLine($"{rows.Length} moving drawings in {file}");
    }

    static Dictionary<string, Sprite> Read(string[] atlases)
    {
        using var store = new AssetStore("content", NullLogger.Instance);
        var loader = new SpriteLoader(Path.GetTempPath());
        return atlases.SelectMany(atlas => loader.Atlas(atlas, store).Result).ToDictionary();
    }

    static string FolderOf(string address) => address[..address.LastIndexOf('/')];

    static bool IsSheet(Sprite sprite) => sprite.Address.Contains("/sheets/");

    static bool IsPartOfOther(Sprite sprite, Dictionary<string, Sprite> all) => IsSheet(sprite) || all.ContainsKey(FolderOf(sprite.Address));

    static void Draw(SKCanvas canvas, Sprite sprite, float x, float y, float scale) => canvas.DrawImage(
        sprite.Atlas.Image, sprite.Source, SKRect.Create(x, y, sprite.Size.X * scale, sprite.Size.Y * scale), smooth, null);

    static void Save(string file, int width, int height, Action<SKCanvas, SKFont, SKPaint> draw)
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(width, height));
        surface.Canvas.Clear(new SKColor(0x16, 0x3B, 0x45));
        using var font = new SKFont(SKTypeface.Default, 11);
        using var ink = new SKPaint { Color = new SKColor(0xF5, 0xEA, 0xD3), IsAntialias = true };
        draw(surface.Canvas, font, ink);
        using SKImage image = surface.Snapshot();
        using SKData png = image.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
    }
}
