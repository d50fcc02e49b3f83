using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Microsoft.Extensions.Logging;

namespace Engine;

/// <summary>Brings every continuation back to the main thread, in the order it came, once a frame.</summary>
public sealed class MainThread(ILogger log) : SynchronizationContext
{
    readonly int thread = Environment.CurrentManagedThreadId;
    readonly ConcurrentQueue<(SendOrPostCallback Work, object? State)> posted = new();
    List<Turn> waiters = [], polled = [];
    List<TaskCompletionSource> frameEnds = [], ended = [];

    /// <summary>Tasks that wait for their turn.</summary>
    public int Waiting => waiters.Count + frameEnds.Count + posted.Count;

    public bool IsCurrent => Environment.CurrentManagedThreadId == thread;

    public override void Post(SendOrPostCallback d, object? state) => posted.Enqueue((d, state));

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (!IsCurrent)
            throw new NotSupportedException("Wait for the main thread with await instead of blocking on it.");
        d(state);
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Completes in the first frame whose turn finds the condition true; never within this call.</summary>
    internal Task Add(Func<Clock, bool> isOver, CancellationToken cancellation)
    {
        if (cancellation.IsCancellationRequested)
            return Task.FromCanceled(cancellation);
        var waiter = new Waiter(isOver, cancellation);
        waiters.Add(new Turn(waiter, null));
        return waiter.Done.Task;
    }

    internal void AddFrame(Action continuation) => waiters.Add(new Turn(null, continuation));

    internal Task EndOfFrame()
    {
        var end = new TaskCompletionSource();
        frameEnds.Add(end);
        return end.Task;
    }

    public void RunFrame(Clock clock)
    {
        (polled, waiters) = (waiters, polled);
        foreach (Turn turn in polled)
        {
            if (turn.Waiter is not { } waiter)
                turn.Continuation!();
            else if (waiter.Cancellation.IsCancellationRequested)
                waiter.Done.TrySetCanceled(waiter.Cancellation);
            else if (!IsOver(waiter, clock))
                waiters.Add(turn);
        }
        polled.Clear();
        RunPosted();
    }

    public void RunEndOfFrame()
    {
        (ended, frameEnds) = (frameEnds, ended);
        foreach (TaskCompletionSource end in ended)
            end.TrySetResult();
        ended.Clear();
    }

    /// <summary>Runs what was there at the start of the frame. What continuations post runs in the next one.</summary>
    void RunPosted()
    {
        for (int left = posted.Count; left > 0 && posted.TryDequeue(out var next); left--)
        {
            try
            {
                next.Work(next.State);
            }
            catch (OperationCanceledException)
            {
                // work that nobody awaited, and that ended with what it was for
            }
            catch (Exception error)
            {
                log.LogError(error, "A task of the main thread failed");
            }
        }
    }

    static bool IsOver(Waiter waiter, Clock clock)
    {
        try
        {
            if (!waiter.IsOver(clock))
                return false;
            waiter.Done.TrySetResult();
        }
        catch (Exception error)
        {
            waiter.Done.TrySetException(error);
        }
        return true;
    }

    /// <summary>The turn of somebody who waits for something, or of somebody who only lets a frame pass.</summary>
    readonly record struct Turn(Waiter? Waiter, Action? Continuation);

    sealed record Waiter(Func<Clock, bool> IsOver, CancellationToken Cancellation)
    {
        public readonly TaskCompletionSource Done = new();
    }
}

/// <summary>
/// Awaited to let a frame pass, which begins with the await. What does so again and again, as groups of creatures do while
/// they come, would fill the memory with tasks.
/// </summary>
public readonly struct FrameWait(MainThread tasks, CancellationToken cancellation) : INotifyCompletion
{
    public FrameWait GetAwaiter() => this;
    public bool IsCompleted => cancellation.IsCancellationRequested;
    public void OnCompleted(Action continuation) => tasks.AddFrame(continuation);
    public void GetResult() => cancellation.ThrowIfCancellationRequested();
}

/// <summary>
/// Awaited to get to the main thread. A task wouldn't do: one that completes before it is awaited continues where it is.
/// </summary>
public readonly struct MainThreadSwitch(MainThread tasks) : INotifyCompletion
{
    public MainThreadSwitch GetAwaiter() => this;
    public bool IsCompleted => tasks.IsCurrent;
    public void OnCompleted(Action continuation) => tasks.Post(static work => ((Action)work!)(), continuation);
    public void GetResult() { }
}

public static class TaskExtensions
{
    /// <summary>Lets work go on alone. Its error is logged, never lost; what is cancelled, or ends with the application, ends silently.</summary>
    public static async void Forget(this Task task)
    {
        App app = App.Current;
        try
        {
            await task;
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception error)
        {
            if (!app.IsEnding)
                app.Log.LogError(error, "Work in the background failed");
        }
    }
}
