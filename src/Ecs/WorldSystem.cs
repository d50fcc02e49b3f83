using System.Collections.Concurrent;
using System.Reflection;

namespace Ecs;

/// <summary>
/// A rule of the world, run once a frame. Its passes are its instance methods whose parameters describe components, in
/// the order they are written; helpers are static or virtual. It is left out while none of its passes would find anybody.
/// </summary>
public abstract class WorldSystem
{
    /// <summary>The passes of each system, as its methods describe them.</summary>
    static readonly ConcurrentDictionary<Type, PassPlan[]> plans = new();

    readonly List<Pass> passes = [];
    Rng random;
    bool isRunning;
    int idleUntil = -1;

    public World World { get; private set; } = null!;
    public bool Enabled { get; set; } = true;
    internal long LastRun { get; private set; }

    /// <summary>Binds the system to its world. A method that looks like a pass but can't be one is an error here.</summary>
    public void Join(World world)
    {
        World = world;
        random = new Rng(Luck(world.Seed));
        passes.AddRange(plans.GetOrAdd(GetType(), _ => [.. Plan()]).Select(plan => new Pass(this, plan)));
        OnCreate();
    }

    IEnumerable<PassPlan> Plan()
    {
        foreach (MethodInfo method in Methods())
        {
            if (PassPlan.Fits(method))
                yield return new PassPlan(GetType(), method);
            else if (PassPlan.IsFiltered(method))
                throw new InvalidOperationException(
                    $"{GetType().Name}.{method.Name} can't be a pass. Its parameters may be ref or in components, Job and Entity.");
        }
    }

    /// <summary>The seed of the system's own luck. It is the same whoever else is there, so a new system changes nothing for the others.</summary>
    uint Luck(uint seed) => GetType().ToString().Aggregate(seed, static (hash, letter) => (hash ^ letter) * 16777619) | 1;

    /// <summary>
    /// The passes of this class in their order. Who is written in several files must say it, as the compiler takes files by
    /// name; all others run as they are written.
    /// </summary>
    protected virtual string[]? PassOrder => null;

    /// <summary>Base classes first, but what is marked to come after, last.</summary>
    IEnumerable<MethodInfo> Methods()
    {
        var levels = new Stack<Type>();
        for (Type? type = GetType(); type != null && type != typeof(WorldSystem); type = type.BaseType)
            levels.Push(type);
        const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        return levels.SelectMany(level => InOrder(level.GetMethods(Own).OrderBy(static method => method.MetadataToken)))
            .OrderBy(static method => method.IsDefined(typeof(AfterAttribute)));
    }

    IEnumerable<MethodInfo> InOrder(IEnumerable<MethodInfo> methods)
    {
        if (PassOrder is not { } order || methods.FirstOrDefault()?.DeclaringType != GetType())
            return methods;
        MethodInfo[] own = [.. methods.Where(PassPlan.Fits)];
        string[] forgotten = [.. own.Select(static pass => pass.Name).Except(order)], unknown = [.. order.Except(own.Select(static pass => pass.Name))];
        if (forgotten.Length + unknown.Length > 0)
        {
            throw new InvalidOperationException(
                $"{GetType().Name}.{nameof(PassOrder)} must name each pass once. Missing: {string.Join(", ", forgotten)}; no pass: "
                + $"{string.Join(", ", unknown)}.");
        }
        return methods.OrderBy(method => Array.IndexOf(order, method.Name)); // what is no pass is only looked at
    }

    /// <summary>Called once, when the world has all its services.</summary>
    protected virtual void OnCreate() { }
    /// <summary>Called before the passes of a frame. False leaves them out.</summary>
    protected virtual bool Begin() => true;
    /// <summary>Called after the last frame in which the system found somebody.</summary>
    protected virtual void OnStop() { }

    /// <summary>Runs all passes. Override it to decide which, or to do something in between.</summary>
    protected virtual void Update()
    {
        foreach (Pass pass in passes)
            Run(pass);
    }

    public void Tick()
    {
        bool finds = Enabled && FindsSomebody();
        if (finds && Begin())
            Update();
        if (isRunning && !finds)
            OnStop();
        isRunning = finds;
        LastRun = World.PassNumber++; // whatever is written from now on is newer
    }

    /// <summary>
    /// Whether a pass would find somebody. Most rules are about things that this battle hasn't seen. They cost a single look, until
    /// something new comes up.
    /// </summary>
    bool FindsSomebody()
    {
        if (passes.Count == 0)
            return true;
        if (idleUntil == World.Archetypes.Known)
            return false;
        bool mayFind = false;
        foreach (Pass pass in passes)
        {
            if (!pass.IsEmpty)
                return true;
            mayFind |= pass.MayFind;
        }
        if (!mayFind)
            idleUntil = World.Archetypes.Known;
        return false;
    }

    protected void Run(string pass) => Run(Find(pass));

    /// <summary>How many entities a pass would visit now.</summary>
    protected int Count(string pass) => Find(pass).Count;

    /// <summary>Runs a pass on the main thread, and carries out what it records at once.</summary>
    public void RunNow(string pass)
    {
        Find(pass).Run(World.Immediate, random.NextUInt());
        World.PlayImmediate();
    }

    void Run(Pass pass) => pass.Run(World.Jobs, random.NextUInt());

    Pass Find(string name)
    {
        foreach (Pass pass in passes)
        {
            if (pass.Name == name)
                return pass;
        }
        throw new ArgumentException($"{GetType().Name} has no pass {name}.");
    }

    public override string ToString() => GetType().Name;
}
