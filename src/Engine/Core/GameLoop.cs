using System.Diagnostics;

namespace Engine;

/// <summary>Lets frames pass in real time until the application quits.</summary>
public static class GameLoop
{
    public static void Run(App app)
    {
        var clock = Stopwatch.StartNew();
        double last = 0;
        while (!app.IsQuitting)
        {
            double now = clock.Elapsed.TotalSeconds;
            app.Frame(now - last);
            last = now;
            double rest = (1.0 / (app.Input.IsMinimised ? 20 : app.Clock.FrameRate)) - (clock.Elapsed.TotalSeconds - now);
            if (rest > 0)
                Thread.Sleep(TimeSpan.FromSeconds(rest));
        }
    }
}
