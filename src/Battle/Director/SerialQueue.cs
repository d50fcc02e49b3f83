namespace Vornhald.Battle.Director;

/// <summary>
/// Work that may take many frames, done one after the other in the order it came. It comes with a number, as the same work
/// is there for each gem and each coin.
/// </summary>
sealed class SerialQueue
{
    readonly Queue<(Func<float, CancellationToken, Task> Work, float Amount)> waiting = new();
    bool isRunning;

    public void Enqueue(Func<float, CancellationToken, Task> work, float amount = 0) => waiting.Enqueue((work, amount));

    /// <summary>Starts the next piece unless one still runs. One that fails is logged and doesn't hold up the others.</summary>
    public void RunNext(CancellationToken cancellation)
    {
        if (isRunning || !waiting.TryDequeue(out var next))
            return;
        isRunning = true;
        Run(next.Work, next.Amount, cancellation).Forget();
    }

    async Task Run(Func<float, CancellationToken, Task> work, float amount, CancellationToken cancellation)
    {
        try
        {
            await work(amount, cancellation);
        }
        finally
        {
            isRunning = false;
        }
    }
}
