namespace Vornhald.Battle.Director;

/// <summary>Work that may take many frames, done one after the other in the order it came.</summary>
sealed class SerialQueue
{
    readonly Queue<Func<CancellationToken, Task>> waiting = new();
    /// <summary>Whose end is awaited; a cleared queue forgets it.</summary>
    object? running;

    public void Enqueue(Func<CancellationToken, Task> work) => waiting.Enqueue(work);

    /// <summary>Starts the next piece unless one still runs. One that fails is logged and doesn't hold up the others.</summary>
    public void RunNext(CancellationToken cancellation)
    {
        if (running == null && waiting.TryDequeue(out var work))
            Run(work, running = new object(), cancellation).Forget();
    }

    async Task Run(Func<CancellationToken, Task> work, object turn, CancellationToken cancellation)
    {
        try
        {
            await work(cancellation);
        }
        finally
        {
            if (running == turn)
                running = null;
        }
    }

    public void Clear()
    {
        waiting.Clear();
        running = null;
    }
}
