using Microsoft.Extensions.Logging;

namespace Engine;

/// <summary>The log of this thread's application.</summary>
public static class Log
{
    public static void Info(string message) => App.Current.Log.LogInformation("{Message}", message);
    public static void Warning(string message) => App.Current.Log.LogWarning("{Message}", message);
    public static void Error(string message, Exception? error = null) =>
        App.Current.Log.LogError(error, "{Message}", message);
}
