namespace Vornhald.Battle.Core;

/// <summary>Waits in battle time: it stands still while the battle is paused.</summary>
public static class CustomTask
{
    /// <summary>Waits so many milliseconds. It never ends within the call; 0 ends in the next frame even in a pause.</summary>
    public static Task Delay(int millisecondsDelay, CancellationToken cancellationToken = default) =>
        Delay(TimeSpan.FromMilliseconds(millisecondsDelay), cancellationToken);

    public static Task Delay(TimeSpan delayTimeSpan, CancellationToken cancellationToken = default)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(delayTimeSpan, TimeSpan.Zero);
        double left = delayTimeSpan.TotalSeconds;
        BattleContext? battle = BattleContext.Current;
        return Wait.Until(() => (left -= battle?.PassedInFrame ?? 0) <= 0, cancellationToken);
    }
}
