using System.Collections.Concurrent;
using System.Diagnostics;
using System.Linq.Expressions;
using System.Reflection;

namespace Ecs;

/// <summary>
/// A method of a system that is called once for each entity its parameters describe: `ref` components are written, `in`
/// components read; <see cref="Job"/> and <see cref="Entity"/> may be asked for, too.
/// </summary>
sealed class Pass
{
    const int LongestRange = 256, ShortestRange = 32, RunsBetweenTrials = 64;
    static readonly double ticksWorthForking = Stopwatch.Frequency * 50e-6;

    delegate void Loop(WorldSystem system, Archetype archetype, int from, int to, int index, Job job);

    /// <summary>Loops that were made for a method, kept so that the next battle needn't make them again.</summary>
    static readonly ConcurrentDictionary<MethodInfo, Loop> compiled = new();

    readonly WorldSystem system;
    readonly Query query;
    readonly Loop loop;
    readonly int[] written, changed;
    readonly Action<int> share;
    readonly bool mayFork;
    Job[] jobs = [];
    double alone, shared; // time for a row
    int rows, range, next, runs;
    Exception? failure;

    public Pass(WorldSystem system, MethodInfo method)
    {
        this.system = system;
        Name = method.Name;
        ParameterInfo[] components = [.. method.GetParameters().Where(static parameter => parameter.ParameterType.IsByRef)];
        Type[] Filter<T>() where T : FilterAttribute => [.. method.GetCustomAttributes<T>().Concat(
            system.GetType().GetCustomAttributes<T>(inherit: true)).SelectMany(static filter => filter.Types)];
        Type[] parameters = [.. components.Select(static parameter => parameter.ParameterType.GetElementType()!)];
        Type[] asked = [.. parameters, .. Filter<AllAttribute>(), .. Filter<ChangedAttribute>()];
        query = system.World.Query(asked, Filter<NoneAttribute>().Except([.. asked, .. Filter<EvenAttribute>()]), Filter<AnyAttribute>());
        changed = [.. Filter<ChangedAttribute>().Select(static type => ComponentTypes.Of(type).Id)];
        written = [.. components.Where(static parameter => !parameter.IsIn)
            .Select(static parameter => ComponentTypes.Of(parameter.ParameterType.GetElementType()!).Id)];
        loop = compiled.GetOrAdd(method, Compile);
        share = Share;
        mayFork = !method.IsDefined(typeof(SingleThreadAttribute));
    }

    public string Name { get; }
    public bool IsEmpty => query.IsEmpty;
    /// <summary>Somebody could be found, even if nobody is there now.</summary>
    public bool MayFind => query.HasMatches;
    public int Count => query.Count;

    public static bool Fits(MethodInfo method) =>
        method is { IsStatic: false, IsVirtual: false, IsGenericMethodDefinition: false }
        && method.ReturnType == typeof(void)
        && (method.GetParameters().Any(static parameter => parameter.ParameterType.IsByRef) || IsFiltered(method))
        && method.GetParameters().All(static parameter => parameter.ParameterType == typeof(Job)
            || parameter.ParameterType == typeof(Entity)
            || parameter is { IsOut: false, ParameterType.IsByRef: true }
                && parameter.ParameterType.GetElementType()!.IsValueType);

    public static bool IsFiltered(MethodInfo method) => method.IsDefined(typeof(FilterAttribute), inherit: false);

    /// <summary>Writes the loop over an archetype's rows as code, with the method's own types.</summary>
    static Loop Compile(MethodInfo method)
    {
        ParameterExpression system = Expression.Parameter(typeof(WorldSystem)), archetype = Expression.Parameter(typeof(Archetype)),
            from = Expression.Parameter(typeof(int)), to = Expression.Parameter(typeof(int)),
            index = Expression.Parameter(typeof(int)), job = Expression.Parameter(typeof(Job)),
            entities = Expression.Variable(typeof(Entity[]));
        var locals = new List<ParameterExpression> { entities };
        var setup = new List<Expression>
        {
            Expression.Assign(entities, Expression.Field(archetype, nameof(Archetype.Entities))),
        };
        var arguments = new List<Expression>();
        foreach (ParameterInfo parameter in method.GetParameters())
        {
            if (parameter.ParameterType == typeof(Job))
            {
                arguments.Add(job);
            }
            else if (parameter.ParameterType == typeof(Entity))
            {
                arguments.Add(Expression.ArrayIndex(entities, from));
            }
            else
            {
                Type type = parameter.ParameterType.GetElementType()!;
                ParameterExpression items = Expression.Variable(type.MakeArrayType());
                locals.Add(items);
                setup.Add(Expression.Assign(items, Expression.Field(
                    Expression.Call(archetype, nameof(Archetype.Column), [type]), nameof(Column<Entity>.Items))));
                arguments.Add(Expression.ArrayAccess(items, from));
            }
        }
        Expression call = Expression.Call(Expression.Convert(system, method.DeclaringType!), method, arguments);
        if (arguments.Contains(job))
        {
            call = Expression.Block(
                Expression.Assign(Expression.Property(job, nameof(Job.Self)), Expression.ArrayIndex(entities, from)),
                Expression.Assign(Expression.Property(job, nameof(Job.Index)), index), call);
        }
        LabelTarget end = Expression.Label();
        Expression body = Expression.Loop(Expression.IfThenElse(Expression.LessThan(from, to),
            Expression.Block(call, Expression.PreIncrementAssign(from), Expression.PreIncrementAssign(index)),
            Expression.Break(end)), end);
        return Expression.Lambda<Loop>(Expression.Block(locals, [.. setup, body]),
            system, archetype, from, to, index, job).Compile();
    }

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
        if (mayFork && workers.Length > 1)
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
            foreach (int type in written)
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
                loop(system, archetype, first - start, Math.Min(to, end) - start, first, job);
            }
            if (end >= to)
                break;
            start = end;
        }
    }

    bool HasChanged(Archetype archetype)
    {
        foreach (int type in changed)
        {
            if (archetype.Find(type)!.Version > system.LastRun)
                return true;
        }
        return changed.Length == 0;
    }
}
