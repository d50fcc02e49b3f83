using System.Diagnostics;

namespace Bench;

/// <summary>From the command to a title that can be pressed, for a new player and for one who was here before.</summary>
static class StartFigures
{
    const double Patience = 30_000;

    public static IEnumerable<Figure> All()
    {
        string game = Path.Combine(AppContext.BaseDirectory, "Vornhald.dll");
        DirectoryInfo known = Directory.CreateTempSubdirectory("start-");
        yield return new Figure("start.cold", "ms", 3000, () =>
        {
            DirectoryInfo fresh = Directory.CreateTempSubdirectory("start-");
            double spent = Start(game, fresh);
            fresh.Delete(recursive: true);
            return spent;
        }, Runs: 3);
        Start(game, known);
        yield return new Figure("start.warm", "ms", 1500, () => Start(game, known), Runs: 5);
        known.Delete(recursive: true);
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
