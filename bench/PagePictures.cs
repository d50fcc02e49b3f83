using Engine;
using Engine.Data;
using SkiaSharp;
using Tests;
using Vornhald.PlayerData;
using Vornhald.UI;

namespace Bench;

/// <summary>Every page of the tavern in windows of several shapes, as a newcomer and as a rich player sees it.</summary>
static class PagePictures
{
    public const string Usage = "folder [Store Map] [zh-Hans] [1920x1080]";

    static readonly (int Width, int Height)[] shapes = [(1920, 1080), (2560, 1080), (1280, 720), (608, 1080)];
    /// <summary>Pictures beside each other on a sheet, and how high they are there.</summary>
    const int Columns = 6, Height = 405, Caption = 24;

    public static void Save(string[] words)
    {
        if (words is not [string folder, .. string[] rest])
            throw new WrongWordException("Where to?");
        string locale = rest.FirstOrDefault(TextTables.Locales.Contains) ?? TextTables.Locales[0];
        (int Width, int Height)[] windows = [.. shapes.Where(shape => rest.Contains($"{shape.Width}x{shape.Height}"))];
        string[] names = [.. rest.Where(word => word != locale && !char.IsDigit(word[0]))];
        Parallel.ForEach([false, true], isRich => Draw(Path.Combine(folder, isRich ? "month" : "new"), names, locale, isRich, windows is [] ? shapes : windows));
    }

    static void Draw(string folder, string[] names, string locale, bool isRich, (int Width, int Height)[] windows)
    {
        using var game = new GameDriver(locale: locale);
        Account account = FullHouse.Prepare(game, isRich);
        var drawn = new List<string>();
        if (IsWanted("Hall"))
            Photograph("Hall");
        foreach ((Type page, object? data) in FullHouse.Pages(account).Concat(FullHouse.Windows()).Concat(FullHouse.Boards(game, account)).DistinctBy(static page => page.Page))
        {
            if (!IsWanted(page.Name))
                continue;
            FullHouse.Open(game, page, data);
            game.Pass(1);
            for (int news = 0; news < 5; news++)
            {
                FullHouse.Uncover(game, page);
                game.Pass(0.5);
            }
            Photograph(page.Name);
            FullHouse.Leave(game);
        }
        game.Game.UnloadHall();
        if (IsWanted(nameof(TitleUIForm)))
        {
            game.Open<TitleUIForm>();
            game.Pass(1);
            Photograph(nameof(TitleUIForm));
            FullHouse.Leave(game);
        }
        bool isNightWanted = names.Length == 0 || drawn.Count < names.Length;
        foreach ((Type screen, object? data) in isNightWanted ? FullHouse.OfNight().Where(night => IsWanted(night.Page.Name)) : [])
        {
            FullHouse.Open(game, screen, data);
            game.Pass(1);
            Photograph(screen.Name);
            TimeSystem.Pause();
        }
        if (drawn.Count == 0)
            throw new WrongWordException($"No page is called \"{string.Join(' ', names)}\".");
        foreach ((int width, int height) in windows)
            SaveSheet(folder, drawn, $"{width}x{height}");

        bool IsWanted(string name) => names.Length == 0 || names.Any(part => name.StartsWith(part, StringComparison.OrdinalIgnoreCase));

        void Photograph(string name)
        {
            drawn.Add(name);
            foreach ((int width, int height) in windows)
            {
                game.Display.Resize(width, height);
                game.Pass(0.5);
                Write(Path.Combine(folder, $"{width}x{height}", name + ".png"), game.Display.Capture());
            }
        }
    }

    static void SaveSheet(string folder, List<string> names, string window)
    {
        SKImage[] pictures = [.. names.Select(name => SKImage.FromEncodedData(Path.Combine(folder, window, name + ".png")))];
        int width = Height * pictures[0].Width / pictures[0].Height, columns = Math.Min(pictures.Length, Columns * 720 / width + 1);
        using SKSurface sheet = SKSurface.Create(new SKImageInfo(columns * (width + 8), (pictures.Length + columns - 1) / columns * (Height + Caption)));
        using var font = new SKFont(SKTypeface.Default, 16);
        using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
        foreach ((int i, SKImage picture) in pictures.Index())
        {
            int x = i % columns * (width + 8), y = i / columns * (Height + Caption);
            sheet.Canvas.DrawText(names[i], x + 4, y + 18, SKTextAlign.Left, font, ink);
            sheet.Canvas.DrawImage(picture, SKRect.Create(x, y + Caption, width, Height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            picture.Dispose();
        }
        Write(Path.Combine(folder, window + ".png"), sheet.Snapshot());
    }

    static void Write(string file, SKImage picture)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using (picture)
        using (SKData png = picture.Encode(SKEncodedImageFormat.Png, 90))
            File.WriteAllBytes(file, png.ToArray());
    }
}
