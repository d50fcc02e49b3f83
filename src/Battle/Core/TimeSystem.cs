namespace Vornhald.Battle.Core;

/// <summary>The clock of the current battle, for code on the main thread. Without a battle time stands still.</summary>
public static class TimeSystem
{
    const string PauseSound = "event:/Snapshot/BattlePause-Snapshot";

    static BattleContext? Battle => BattleContext.Current;

    public static float DeltaTime => Battle?.Clock.Delta ?? 0;
    public static float GameTimeScale => Battle?.Clock.GameTimeScale ?? 0;
    public static float TimeScale => Battle?.Clock.TimeScale ?? 1;

    /// <summary>Stops battle time. There is no counter: one <see cref="Resume"/> ends any number of pauses.</summary>
    public static void Pause()
    {
        if (Battle is not { } battle)
            return;
        battle.Clock.GoesOnWhenFree = false;
        if (battle.Clock.IsPaused)
            return;
        battle.Clock.TimeScale = 0;
        battle.PauseSound = battle.Services.AudioEvent.StartEvent(PauseSound, autoRelease: false);
    }

    public static void Resume()
    {
        if (Battle is not { } battle)
            return;
        (battle.Clock.TimeScale, battle.Clock.GoesOnWhenFree) = (1, false);
        battle.PauseSound?.Stop();
        battle.PauseSound = null;
    }

    /// <summary>
    /// Ends the pause of whoever is done. The battle goes on, or does so once nothing else lies over it, in whatever order that closes.
    /// </summary>
    public static void TryResume()
    {
        Battle?.Clock.GoesOnWhenFree = true;
        GoOnIfFree();
    }

    /// <summary>
    /// Ends a pause as soon as nothing lies over the battle. It is called in every frame, as a form may still be closing when its pause
    /// ends.
    /// </summary>
    internal static void GoOnIfFree()
    {
        if (Battle is { Clock: { GoesOnWhenFree: true, Shows: 0 } } battle && battle.Services.CenterControlComponent.GetOpeningFormCount() <= 1)
            Resume();
    }

    /// <summary>The battle rests while something else has the player's attention.</summary>
    public static async Task PauseFor(Func<Task> work)
    {
        BattleContext battle = Battle!;
        Pause();
        battle.Clock.Shows++;
        try
        {
            await work();
        }
        finally
        {
            battle.Clock.Shows--;
            if (battle == Battle)
                TryResume();
        }
    }

    /// <summary>Ends with the battle, too, so nothing waits into the next one.</summary>
    public static Task WaitResume(CancellationToken cancellation = default)
    {
        BattleContext battle = BattleContext.Current
            ?? throw new InvalidOperationException("There is no battle whose pause could end.");
        return Wait.Until(() => !battle.Clock.IsPaused, cancellation.CanBeCanceled ? cancellation : battle.Ended);
    }
}
