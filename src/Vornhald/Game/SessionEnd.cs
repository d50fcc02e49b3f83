using System.Runtime.Versioning;
using Microsoft.Win32;

namespace Vornhald.Game;

/// <summary>
/// Windows shuts down, or its user logs off: a program without a console hears that only by this event, and is gone a few seconds
/// later. Made before the application, whose thread would else be asked to handle it while it waits.
/// </summary>
sealed class SessionEnd : IDisposable
{
    /// <summary>Windows itself waits five seconds.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(4);

    readonly ManualResetEventSlim hasEnded = new();

    public SessionEnd()
    {
        if (OperatingSystem.IsWindows())
            SystemEvents.SessionEnded += End;
    }

    /// <summary>Closes the window, and so saves.</summary>
    public Action? Quit { get; set; }

    [SupportedOSPlatform("windows")]
    void End(object sender, SessionEndedEventArgs reason)
    {
        Quit?.Invoke();
        hasEnded.Wait(patience);
    }

    /// <summary>Lets the system go on with its end: all is saved.</summary>
    public void Dispose()
    {
        hasEnded.Set();
        if (OperatingSystem.IsWindows())
            SystemEvents.SessionEnded -= End;
    }
}
