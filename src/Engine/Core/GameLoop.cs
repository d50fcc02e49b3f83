using System.Diagnostics;

namespace Engine;

/// <summary>Lets frames pass in real time until the application quits.</summary>
public static class GameLoop
{
    const double ShortestFrame = 1 / 250.0; // where the display doesn't wait for its next picture

    public static void Run(App app)
    {
        var clock = Stopwatch.StartNew();
        double last = 0;
        while (!app.IsQuitting)
        {
            double now = clock.Elapsed.TotalSeconds;
            app.Frame(now - last);
            last = now;
            double rest = (app.Input.IsMinimised ? 1 / 20.0 : ShortestFrame) - (clock.Elapsed.TotalSeconds - now);
            if (rest > 0)
                Thread.Sleep(TimeSpan.FromSeconds(rest));
        }
    }
}
