namespace Ecs;

/// <summary>Threads that wait to share one pass after the other. The calling thread works along.</summary>
sealed class Workers : IDisposable
{
    readonly Thread[] threads;
    readonly SemaphoreSlim start = new(0);
    Action<int>? work;
    volatile int busy;
    volatile bool ended;

    public Workers(int count)
    {
        threads = new Thread[count - 1];
        for (int i = 0; i < threads.Length; i++)
        {
            int number = i + 1;
            threads[i] = new Thread(() => Serve(number)) { IsBackground = true, Name = $"Battle {number}" };
            threads[i].Start();
        }
    }

    /// <summary>Calls the work once for each worker, with its number, and returns when all are done.</summary>
    public void Run(Action<int> shared)
    {
        work = shared;
        busy = threads.Length;
        start.Release(threads.Length);
        shared(0);
        var patience = new SpinWait();
        while (busy > 0)
            patience.SpinOnce(sleep1Threshold: -1);
    }

    void Serve(int number)
    {
        while (true)
        {
            start.Wait();
            if (ended)
                return;
            work!(number);
            Interlocked.Decrement(ref busy);
        }
    }

    public void Dispose()
    {
        ended = true;
        if (threads.Length > 0)
            start.Release(threads.Length);
        foreach (Thread thread in threads)
            thread.Join();
        start.Dispose();
    }
}
