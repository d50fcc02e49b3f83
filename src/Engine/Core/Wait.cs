namespace Engine;

/// <summary>Awaitable moments of the main thread.</summary>
public static class Wait
{
    static MainThread Tasks => App.Current.Tasks;

    public static FrameWait Frame(CancellationToken cancellation = default) => new(Tasks, cancellation);
    public static Task Frames(int count, CancellationToken cancellation = default) =>
        Tasks.Add(_ => --count <= 0, cancellation);
    public static Task EndOfFrame() => Tasks.EndOfFrame();
    public static Task Until(Func<bool> condition, CancellationToken cancellation = default) =>
        Tasks.Add(_ => condition(), cancellation);

    /// <summary>Scaled time; even 0 lets a frame pass.</summary>
    public static Task Seconds(double seconds, CancellationToken cancellation = default) =>
        Tasks.Add(clock => (seconds -= clock.Delta) <= 0, cancellation);

    public static Task RealSeconds(double seconds, CancellationToken cancellation = default) =>
        Tasks.Add(clock => (seconds -= clock.UnscaledDelta) <= 0, cancellation);

    /// <summary>Continues on the main thread: at once when already there, else in the next frame.</summary>
    public static MainThreadSwitch MainThread(App app) => new(app.Tasks);
}
