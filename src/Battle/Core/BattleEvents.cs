namespace Vornhald.Battle.Core;

/// <summary>
/// Carries events from passes to their handlers. What is raised in one tick is handled in the next, in the order of
/// pass and entity, whatever thread raised it.
/// </summary>
public sealed class BattleEvents(BattleContext battle)
{
    /// <summary>All handlers there are, and the event of each.</summary>
    static readonly (Type Handler, Type Event)[] known = [.. from type in typeof(BattleEvents).Assembly.GetTypes()
        where !type.IsAbstract let battleEvent = EventOf(type) where battleEvent != null select (type, battleEvent)];

    readonly List<(JobOrder Order, int Number, IRaised Event)> raised = [], handled = [];
    readonly Dictionary<Type, object> handlers = [];
    /// <summary>Boxes that have carried an event and will carry the next one of its kind: some are raised in every tick.</summary>
    readonly Dictionary<Type, Stack<IRaised>> free = [];

    public void Raise<T>(Job job, in T battleEvent) where T : struct
    {
        lock (raised)
        {
            Raised<T> carrier = free.TryGetValue(typeof(Raised<T>), out Stack<IRaised>? used) && used.TryPop(out IRaised? last) ? (Raised<T>)last : new();
            carrier.Event = battleEvent;
            raised.Add((job.Order, raised.Count, carrier));
        }
    }

    /// <summary>Raises an event from the main thread. It is handled within the call.</summary>
    public void Raise<T>(in T battleEvent) where T : struct
    {
        if (handlers.TryGetValue(typeof(T), out object? handler))
            ((BaseEcsEventDispatcher<T>)handler).Handle(battleEvent);
    }

    /// <summary>Finds the one handler of each type of event by its base class.</summary>
    internal void FindHandlers()
    {
        foreach ((Type type, Type battleEvent) in known)
        {
            var handler = (BaseEcsEventDispatcher)Activator.CreateInstance(type)!;
            handler.Join(battle);
            if (!handlers.TryAdd(battleEvent, handler))
                throw new InvalidOperationException($"{battleEvent.Name} is handled by {handlers[battleEvent]} and by {type.Name}.");
        }
    }

    static Type? EventOf(Type type)
    {
        for (Type? above = type.BaseType; above != null; above = above.BaseType)
        {
            if (above.IsGenericType && above.GetGenericTypeDefinition() == typeof(BaseEcsEventDispatcher<>))
                return above.GetGenericArguments()[0];
        }
        return null;
    }

    internal void Drain()
    {
        if (raised.Count == 0)
            return;
        handled.AddRange(raised);
        raised.Clear();
        handled.Sort(static (a, b) => (a.Order, a.Number).CompareTo((b.Order, b.Number)));
        foreach ((_, _, IRaised battleEvent) in handled)
        {
            Guard.Run(battleEvent, static (e, events) => e.RaiseOn(events), this, battle.Log);
            if (!free.TryGetValue(battleEvent.GetType(), out Stack<IRaised>? used))
                free[battleEvent.GetType()] = used = [];
            used.Push(battleEvent);
        }
        handled.Clear();
    }

    interface IRaised
    {
        void RaiseOn(BattleEvents events);
    }

    sealed class Raised<T> : IRaised where T : struct
    {
        public T Event;

        public void RaiseOn(BattleEvents events) => events.Raise(Event);
    }
}

public abstract class BaseEcsEventDispatcher
{
    protected BattleContext Battle { get; private set; } = null!;
    internal void Join(BattleContext battle) => Battle = battle;
}

/// <summary>The one handler of a type of battle event.</summary>
public abstract class BaseEcsEventDispatcher<T> : BaseEcsEventDispatcher where T : struct
{
    protected abstract void Invoke(T arg);
    internal void Handle(in T arg) => Invoke(arg);
}
