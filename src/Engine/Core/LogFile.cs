using System.Globalization;
using Microsoft.Extensions.Logging;

namespace Engine;

/// <summary>Writes the log to a file, and to the console as well. The log of the start before is kept beside it.</summary>
public sealed class LogFile : ILogger, IDisposable
{
    /// <summary>Paths in errors lead through it, and it has the name of whoever uses the computer.</summary>
    static readonly string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile).TrimEnd(Path.DirectorySeparatorChar)
        + Path.DirectorySeparatorChar;

    readonly StreamWriter? file;
    readonly Lock access = new();

    public LogFile(string path)
    {
        try
        {
            if (File.Exists(path))
                File.Move(path, Path.ChangeExtension(path, ".old.log"), overwrite: true);
            file = new StreamWriter(path) { AutoFlush = true };
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            this.LogWarning("There is no log file: {Cause}", error.Message);
        }
    }

    public void Log<TState>(LogLevel level, EventId id, TState state, Exception? error, Func<TState, Exception?, string> text)
    {
        string time = DateTime.Now.ToString("HH:mm:ss.fff", CultureInfo.InvariantCulture);
        string line = WithoutHome($"{time} {level,-11} {text(state, error)}{(error != null ? "\n" + error : "")}");
        lock (access)
        {
            foreach (TextWriter? writer in (TextWriter?[])[Console.Error, file])
            {
                try
                {
                    writer?.WriteLine(line);
                }
                catch (IOException)
                {
                    // A full disk or a closed terminal doesn't end the game; the other one still has the line.
                }
            }
        }
    }

    static string WithoutHome(string line) =>
        home.Length > 1 ? line.Replace(home, "~" + Path.DirectorySeparatorChar, StringComparison.OrdinalIgnoreCase) : line;

    public bool IsEnabled(LogLevel logLevel) => logLevel >= LogLevel.Information;
    public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;
    public void Dispose() => file?.Dispose();
}
