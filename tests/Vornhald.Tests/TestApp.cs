using System.Diagnostics;
using Engine;
using Microsoft.Extensions.Logging;

namespace Tests;

/// <summary>An application without a window on the test's own thread, whose frames pass as the test asks.</summary>
sealed class TestApp : IDisposable, ILogger
{
    public TestApp(int width = 9, int height = 16) =>
        App = new App(new AppOptions("content", Folder, this) { PictureCache = Engine.Testing.Driver.PictureCache }, new PictureDisplay(width, height));

    public App App { get; }
    public string Folder { get; } = Directory.CreateTempSubdirectory("vornhald-").FullName;
    public List<string> Logged { get; } = [];

    /// <summary>Lets frames pass until the work is done.</summary>
    public T Finish<T>(Task<T> work)
    {
        var clock = Stopwatch.StartNew();
        while (!work.IsCompleted)
        {
            if (clock.Elapsed.TotalSeconds > 120) // the first run draws all pictures
                throw new TimeoutException("The work doesn't end. Logged: " + string.Join('\n', Logged));
            App.Frame(1 / 60.0);
            Thread.Sleep(1);
        }
        return work.GetAwaiter().GetResult();
    }

    public void Dispose()
    {
        App.Dispose();
        Directory.Delete(Folder, recursive: true);
    }

    void ILogger.Log<TState>(LogLevel level, EventId id, TState state, Exception? error, Func<TState, Exception?, string> text)
    {
        lock (Logged)
            Logged.Add($"{level}: {text(state, error)}");
    }

    bool ILogger.IsEnabled(LogLevel logLevel) => true;
    IDisposable? ILogger.BeginScope<TState>(TState state) => null;
}
