using System.Diagnostics;

namespace Ecs;

/// <summary>A method of a system that is called once for each entity of its world that <see cref="PassPlan"/> describes.</summary>
sealed class Pass
{
    const int LongestRange = 256, ShortestRange = 32, RunsBetweenTrials = 64;
    static readonly double ticksWorthForking = Stopwatch.Frequency * 50e-6;

    readonly WorldSystem system;
    readonly PassPlan plan;
    readonly Query query;
    readonly Action<int> share;
    Job[] jobs = [];
    double alone, shared; // time for a row
    int rows, range, next, runs;
    Exception? failure;

    public Pass(WorldSystem system, PassPlan plan)
    {
        (this.system, this.plan) = (system, plan);
        query = new Query(system.World.Archetypes, plan.Wanted);
        share = Share;
    }

    public string Name => plan.Name;
    public bool IsEmpty => query.IsEmpty;
    /// <summary>Somebody could be found, even if nobody is there now.</summary>
    public bool MayFind => query.HasMatches;
    public int Count => query.Count;

    /// <summary>Shares the rows between the workers while that is faster; now and then it tries the other way.</summary>
    public void Run(Job[] workers, uint seed)
    {
        World world = system.World;
        long number = ++world.PassNumber;
        rows = query.Count;
        if (rows == 0)
            return;
        jobs = workers;
        foreach (Job job in workers)
        {
            job.Pass = number;
            job.Seed = seed;
        }
        if (plan.MayFork && workers.Length > 1)
            RunMeasured();
        else
            Visit(0, rows, workers[0]);
        MarkWritten(number);
    }

    void RunMeasured()
    {
        long started = Stopwatch.GetTimestamp();
        bool tries = ++runs % RunsBetweenTrials == 0;
        bool forks = rows > ShortestRange && alone * rows > ticksWorthForking && shared < alone != tries;
        if (forks)
            Fork();
        else
            Visit(0, rows, jobs[0]);
        Note(ref forks ? ref shared : ref alone, (Stopwatch.GetTimestamp() - started) / (double)rows);
    }

    void Fork()
    {
        next = 0;
        range = Math.Clamp(rows / (jobs.Length * 4), ShortestRange, LongestRange);
        system.World.Workers.Run(share);
        if (failure is { } error)
        {
            failure = null;
            throw new InvalidOperationException($"{Name}: {error.Message}", error);
        }
    }

    /// <summary>Believes in short times at once and in long ones slowly: other programs may have been in the way.</summary>
    static void Note(ref double known, double time) => known = known == 0 || time < known ? time : known + (time - known) * 0.05;

    void MarkWritten(long number)
    {
        foreach (Archetype archetype in query.Inhabited)
        {
            foreach (int type in plan.Written)
                archetype.Find(type)!.Version = number;
        }
    }

    void Share(int worker)
    {
        try
        {
            while (Interlocked.Add(ref next, range) - range is var from && from < rows)
                Visit(from, Math.Min(from + range, rows), jobs[worker]);
        }
        catch (Exception error)
        {
            failure = error;
        }
    }

    void Visit(int from, int to, Job job)
    {
        int start = 0;
        foreach (Archetype archetype in query.Inhabited)
        {
            int end = start + archetype.Count;
            if (end > from && start < to && HasChanged(archetype))
            {
                int first = Math.Max(from, start);
                plan.Loop(system, archetype, first - start, Math.Min(to, end) - start, first, job);
            }
            if (end >= to)
                break;
            start = end;
        }
    }

    bool HasChanged(Archetype archetype)
    {
        foreach (int type in plan.Changed)
        {
            if (archetype.Find(type)!.Version > system.LastRun)
                return true;
        }
        return plan.Changed.Length == 0;
    }
}
