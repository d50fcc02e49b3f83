using System.Diagnostics;
using System.Globalization;
using Engine;
using Microsoft.Extensions.Logging.Abstractions;
using Tests;
using Vornhald.PlayerData;
using Vornhald.UI;

namespace Bench;

/// <summary>The time from the command to a title that can be pressed, for a new player and for one who was here before.</summary>
static class StartFigures
{
    const double Patience = 30_000;

    public static IEnumerable<Figure> All()
    {
        string game = Path.Combine(AppContext.BaseDirectory, "Vornhald.dll");
        DirectoryInfo known = Directory.CreateTempSubdirectory("start-");
        yield return new Figure("start.cold", "from the command to the title, the first time", "ms", 3000, () =>
        {
            DirectoryInfo fresh = Directory.CreateTempSubdirectory("start-");
            double spent = Start(game, fresh);
            fresh.Delete(recursive: true);
            return spent;
        }, Runs: 3);
        Start(game, known);
        yield return new Figure("start.warm", "the same at each later start", "ms", 1500, () => Start(game, known), Runs: 5);
        known.Delete(recursive: true);

        DirectoryInfo drawn = Directory.CreateTempSubdirectory("atlas-");
        yield return new Figure("atlas.drawn", "draws all pictures of a battle", "ms", 3000,
            () => LoadAtlas(drawn), Runs: 1); // later runs would find them drawn
        yield return new Figure("atlas.cached", "loads them as they were kept", "ms", 200, () => LoadAtlas(drawn));
        drawn.Delete(recursive: true);
        yield return new Figure("start.battle", "from the map to the first battle after a start", "ms", 1000, LoadBattle, Runs: 1);
        double[] first = FirstNight();
        yield return new Figure("first.hall", "from the title to the hall, the first time", "ms", 4000, () => first[0], Runs: 1);
        yield return new Figure("first.out", "from the hall to the first step of a night, the first time", "ms", 3000, () => first[1], Runs: 1);
        yield return new Figure("first.memory", "that the game takes then", "MB", 400, () => first[2], Runs: 1);
    }

    /// <summary>Measures the first night in a process of its own, which has seen nothing of the game before.</summary>
    static double[] FirstNight()
    {
        var start = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Bench.dll"), "first-night"]) { RedirectStandardOutput = true };
        using Process process = Process.Start(start)!;
        string told = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        return [.. told.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static figure => double.Parse(figure, CultureInfo.InvariantCulture))];
    }

    /// <summary>
    /// Tells the milliseconds from the title to the first hall and from its door to the first step of a night, and the
    /// memory then, in megabytes. No picture has been drawn before.
    /// </summary>
    public static void TellFirstNight()
    {
        DirectoryInfo pictures = Directory.CreateTempSubdirectory("night-");
        Driver.PictureCache = pictures.FullName;
        using (var game = new GameDriver { Haste = 100 }) // nobody waits for what only moves
        {
            game.OldPlayer(); // a newcomer would be taken to his lessons
            game.Game.Start();
            game.Press("Agreement");
            game.WaitFor<TitleUIForm>();
            double hall = Spent(() =>
            {
                game.Press("StartGame");
                game.WaitFor<HallUIForm>();
            });
            game.Haste = 1;
            game.Steer(-Vector2.UnitY, 0.3); // to the door
            game.Haste = 100;
            double night = Spent(() =>
            {
                game.Press("Function");
                game.Press("btnChoose");
                game.WaitFor("first step", static () => BattleContext.Current is { Clock.IsPaused: false } battle && battle.Clock.Ticks > 0);
            });
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{hall:0} {night:0} {Environment.WorkingSet >> 20}"));
        }
        pictures.Delete(recursive: true);
    }

    static double Spent(Action work) => Figure.Milliseconds(1, work);

    /// <summary>Measures the way from the map's button to the hero on his ground, without the bar that fills at its own pace.</summary>
    static double LoadBattle()
    {
        using var game = new GameDriver { Haste = 100 };
        game.NewPlayer();
        game.Finish(game.Game.PrepareBattle()); // as it does behind the title
        var clock = Stopwatch.StartNew();
        game.Finish(game.Game.EnterBattle(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        return clock.Elapsed.TotalMilliseconds;
    }

    /// <summary>All pictures of a battle, from their drawings or as they were kept.</summary>
    static double LoadAtlas(DirectoryInfo home)
    {
        string content = Path.Combine(AppContext.BaseDirectory, "content");
        using var app = new App(new AppOptions(content, home.FullName, NullLogger.Instance), new PictureDisplay(9, 16));
        var clock = Stopwatch.StartNew();
        for (Task loading = SpriteData.Load(app); !loading.IsCompleted; Thread.Yield())
            app.Frame(1 / 60.0);
        return clock.Elapsed.TotalMilliseconds;
    }

    static double Start(string game, DirectoryInfo home)
    {
        string view = Path.Combine(home.FullName, "view.json");
        File.Delete(view);
        var start = new ProcessStartInfo("dotnet", [game, "--private", Path.Combine(home.FullName, "private"), "--drive", home.FullName])
        {
            Environment = { ["SDL_VIDEO_DRIVER"] = "offscreen", ["SDL_AUDIO_DRIVER"] = "dummy" },
            RedirectStandardOutput = true, RedirectStandardError = true,
        };
        var clock = Stopwatch.StartNew();
        using Process process = Process.Start(start)!;
        while (!(File.Exists(view) && File.ReadAllText(view).Contains("Agreement")) && clock.ElapsedMilliseconds < Patience)
            Thread.Sleep(5);
        double spent = clock.Elapsed.TotalMilliseconds;
        process.Kill();
        process.WaitForExit();
        return spent;
    }
}
