using System.Runtime.CompilerServices;
using Microsoft.Extensions.Logging;

namespace Engine;

/// <summary>Runs parts of a frame so that one that fails is logged, once for each cause, and the others go on.</summary>
public static class Guard
{
    static readonly ConditionalWeakTable<ILogger, HashSet<string>> reported = [];

    public static void Run<T, TArgument>(T part, Action<T, TArgument> action, TArgument argument, ILogger log)
        where T : notnull
    {
        try
        {
            action(part, argument);
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
            Report(part.ToString() ?? part.GetType().Name, error, log);
        }
    }

    public static void Each(Action? actions, ILogger log)
    {
        if (actions == null)
            return;
        foreach (Action action in Delegate.EnumerateInvocationList(actions))
            Run(action, static (a, _) => a(), 0, log);
    }

    public static void Report(string part, Exception error, ILogger log)
    {
        string cause = $"{part}: {error.GetType().Name} at {error.StackTrace?.Split('\n', 2)[0].Trim()}";
        HashSet<string> known = reported.GetOrCreateValue(log);
        lock (known)
        {
            if (!known.Add(cause))
                return;
        }
        log.LogError(error, "{Part} failed", part);
    }
}
