using Engine;
using Engine.Data;
using Engine.Ui;
using SkiaSharp;
using Tests;
using Vornhald.PlayerData;
using Vornhald.UI;

namespace Bench;

/// <summary>Every page of the tavern in windows of several shapes, as a newcomer and as a rich player sees it.</summary>
static class PagePictures
{
    public const string Usage = "folder [Store Map] [zh-Hans] [1920x1080]";

    readonly record struct Window(int Width, int Height)
    {
        public override string ToString() => $"{Width}x{Height}";
    }

    static readonly Window[] shapes = [new(1920, 1080), new(2560, 1080), new(1280, 720), new(608, 1080)];
    /// <summary>Pictures beside each other on a sheet, and how high they are there.</summary>
    const int Columns = 6, Height = 405, Caption = 24;

    public static void Save(string[] words)
    {
        if (words is not [string folder, .. string[] rest])
            throw new WrongWordException("Where to?");
        string locale = rest.FirstOrDefault(TextTables.Locales.Contains) ?? TextTables.Locales[0];
        Window[] wanted = [.. shapes.Where(shape => rest.Contains(shape.ToString()))];
        string[] names = [.. rest.Where(word => word != locale && !char.IsDigit(word[0]))];
        bool isAnyDrawn = false;
        Parallel.ForEach([false, true], isRich =>
        {
            using var game = new GameDriver(locale: locale);
            string own = Path.Combine(folder, isRich ? "month" : "new");
            var drawn = new List<string>();
            foreach ((string name, Window window) in Visit(game, isRich, names, wanted is [] ? shapes : wanted))
            {
                Write(Path.Combine(own, window.ToString(), name + ".png"), game.Display.Capture());
                if (!drawn.Contains(name))
                    drawn.Add(name);
            }
            foreach (string error in game.Errors)
                Console.Error.WriteLine(error);
            if (drawn.Count == 0)
                return;
            isAnyDrawn = true;
            foreach (Window window in wanted is [] ? shapes : wanted)
                SaveSheet(own, drawn, window.ToString());
        });
        if (!isAnyDrawn)
            throw new WrongWordException($"No page is called \"{string.Join(' ', names)}\".");
    }

    /// <summary>Stops wherever there is something to see.</summary>
    static IEnumerable<(string Name, Window Window)> Visit(GameDriver game, bool isRich, string[] names, Window[] windows)
    {
        var found = new HashSet<string>();
        Account account = FullHouse.Prepare(game, isRich);
        if (IsWanted("Hall"))
        {
            foreach (Window window in In(windows))
                yield return ("Hall", window);
        }
        foreach ((Type page, object? data) in FullHouse.Pages(account).Concat(FullHouse.Windows()).Concat(FullHouse.Boards(game, account))
            .DistinctBy(static page => page.Page).Where(page => IsWanted(page.Page.Name)))
        {
            foreach (IGrouping<bool, Window> alike in windows.GroupBy(static window => window.Width > window.Height)) // each opens as it is
            {
                game.Display.Resize(alike.First().Width, alike.First().Height);
                game.Frames(2); // what was there before shows through behind windows
                UIFormBase opened = FullHouse.Open(game, page, data) ?? throw new InvalidOperationException($"{page.Name} doesn't stay.");
                for (int news = 0; news < 5; news++)
                {
                    game.Pass(0.5);
                    FullHouse.Uncover(game, page);
                }
                if (FullHouse.Find(game, page) == null) // it has gone by itself, as whoever reads it needs no longer
                    opened = FullHouse.Open(game, page, data)!;
                foreach (Window window in In(alike))
                    yield return (page.Name, window);
                foreach (Toggle tab in FullHouse.Tabs(opened).Where(static tab => tab.IsAlive() && !tab.IsOn))
                {
                    tab.IsOn = true;
                    game.Pass(0.4);
                    FullHouse.Uncover(game, page);
                    foreach (Window window in In(alike))
                        yield return ($"{page.Name}-{tab.Object.Name}", window);
                }
                FullHouse.Leave(game);
            }
        }
        game.Game.UnloadHall();
        if (IsWanted(nameof(TitleUIForm)))
        {
            game.Open<TitleUIForm>();
            foreach (Window window in In(windows))
                yield return (nameof(TitleUIForm), window);
            FullHouse.Leave(game);
        }
        if (names.Length > 0 && names.Length == found.Count)
            yield break; // nothing of a night is wanted
        FullHouse.SetOut(game, account, isCrowded: isRich);
        foreach ((Type screen, object? data) in FullHouse.OfNight().Where(night => IsWanted(night.Page.Name)))
        {
            UIFormBase opened = FullHouse.Open(game, screen, data)!;
            game.Pass(1);
            foreach (Window window in In(windows))
                yield return (screen.Name, window);
            if (opened is not BattleInfoUIForm)
                game.Forms.Close(opened);
            TimeSystem.Pause();
            game.Frames(2); // else it shows through behind the next one
        }

        bool IsWanted(string name) => names.Length == 0
            || Array.Find(names, part => name.StartsWith(part, StringComparison.OrdinalIgnoreCase)) is { } part && (found.Add(part) || true);

        IEnumerable<Window> In(IEnumerable<Window> some)
        {
            foreach (Window window in some)
            {
                game.Display.Resize(window.Width, window.Height);
                game.Pass(0.5);
                yield return window;
            }
            game.Display.Resize(some.First().Width, some.First().Height);
        }
    }

    static void SaveSheet(string folder, List<string> drawn, string window)
    {
        string[] names = [.. drawn.Where(name => File.Exists(Path.Combine(folder, window, name + ".png")))]; // some tabs are only in some windows
        SKImage[] pictures = [.. names.Select(name => SKImage.FromEncodedData(Path.Combine(folder, window, name + ".png")))];
        int width = Height * pictures[0].Width / pictures[0].Height, columns = Math.Min(pictures.Length, Columns * 720 / width + 1);
        using SKSurface sheet = SKSurface.Create(new SKImageInfo(columns * (width + 8), (pictures.Length + columns - 1) / columns * (Height + Caption)));
        sheet.Canvas.Clear(SKColors.Black);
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
