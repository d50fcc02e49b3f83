using System.Numerics;
using System.Runtime.CompilerServices;

namespace Ecs;

/// <summary>
/// What a pass may do besides writing the entity it visits: read others, and record changes that take effect at the end
/// of the frame.
/// </summary>
public sealed class Job
{
    readonly World world;
    readonly Stack<Entity> reserved = new();
    Lane?[] puts = [], appends = [];
    int mostRecorded;

    internal Job(World world) => this.world = world;

    internal readonly List<Command> Recorded = [];
    internal readonly List<EntityTemplate> Templates = [];
    internal long Pass;
    internal uint Seed;

    /// <summary>When this was recorded, compared with what other threads record in the same tick.</summary>
    public JobOrder Order => new(Pass, Index);

    public Entity Self { get; internal set; }
    /// <summary>The entity's place in the query: the same for any number of threads.</summary>
    public int Index { get; internal set; }

    /// <summary>A generator of this entity's own.</summary>
    public Rng Rng() => Ecs.Rng.FromIndex(Seed + (uint)Index);

    public bool Exists(Entity entity) => world.Exists(entity);
    public bool Has<T>(Entity entity) where T : struct => world.Has<T>(entity);
    public bool Has(Entity entity, ComponentType type) => world.Has(entity, type);
    public bool TryGet<T>(Entity entity, out T value) where T : struct => world.TryGet(entity, out value);

    /// <summary>What the <see cref="Translation"/> of an entity must be for it to stand at a place of the world.</summary>
    public Vector2 Beside(Entity entity, Vector2 place) =>
        TryGet(entity, out Parent parent) && TryGet(parent.Value, out LocalToWorld above) && Matrix3x2.Invert(above.Value, out Matrix3x2 back)
            ? Vector2.Transform(place, back) : place;

    /// <summary>A component of the visited entity that isn't among the parameters.</summary>
    public ref T Own<T>() where T : struct => ref world.Get<T>(Self);

    /// <summary>Adds a component, and keeps its value where it is there already.</summary>
    public void Add<T>(Entity entity) where T : struct => Record(CommandKind.Add, entity, Component<T>.Id);

    /// <summary>Adds a component, or overwrites its value.</summary>
    public void Put<T>(Entity entity, in T value) where T : struct =>
        Record(CommandKind.Put, entity, Component<T>.Id, LaneOf<T>(ref puts).Add(value));

    /// <summary>Overwrites a value only where it is still there.</summary>
    public void Set<T>(Entity entity, in T value) where T : struct =>
        Record(CommandKind.Set, entity, Component<T>.Id, LaneOf<T>(ref puts).Add(value));

    public void Remove<T>(Entity entity) where T : struct => Record(CommandKind.Remove, entity, Component<T>.Id);
    public void Remove(Entity entity, ComponentType type) => Record(CommandKind.Remove, entity, type.Id);

    /// <summary>Adds to a list that the entity must have.</summary>
    public void Append<T>(Entity entity, in T element) where T : struct
    {
        if (Component<T>.Id >= appends.Length)
            Array.Resize(ref appends, Component<T>.Id + 1);
        var lane = Unsafe.As<AppendLane<T>?>(appends[Component<T>.Id]);
        appends[Component<T>.Id] = lane ??= new AppendLane<T>();
        Record(CommandKind.Append, entity, Component<T>.Id, lane.Add(element));
    }

    public void Kill(Entity entity) => Record(CommandKind.Kill, entity);

    /// <summary>The id is real at once and may be stored; the entity exists from the end of the frame on.</summary>
    public Entity Spawn()
    {
        Entity entity = Reserve();
        Record(CommandKind.Create, entity);
        return entity;
    }

    public Entity Spawn(EntityTemplate template)
    {
        Entity entity = Reserve();
        Templates.Add(template);
        Record(CommandKind.Spawn, entity, slot: Templates.Count - 1);
        return entity;
    }

    Entity Reserve()
    {
        if (reserved.Count == 0)
            world.Reserve(reserved);
        return reserved.Pop();
    }

    Lane<T> LaneOf<T>(ref Lane?[] lanes) where T : struct
    {
        int type = Component<T>.Id;
        if (type >= lanes.Length)
            Array.Resize(ref lanes, type + 1);
        return Unsafe.As<Lane<T>>(lanes[type] ??= new Lane<T>());
    }

    void Record(CommandKind kind, Entity entity, int type = 0, int slot = 0) =>
        Recorded.Add(new Command(Pass, Index, kind, entity, type, slot));

    internal Lane Values(int type) => puts[type]!;
    internal Lane Elements(int type) => appends[type]!;

    internal void Clear()
    {
        mostRecorded = Math.Max(mostRecorded, Recorded.Count);
        Recorded.Clear();
        Templates.Clear();
        foreach (Lane? lane in puts)
            lane?.Clear();
        foreach (Lane? lane in appends)
            lane?.Clear();
    }

    /// <summary>Keeps room for twice as much as came since the last time.</summary>
    internal void ClearOut()
    {
        Recorded.Capacity = Math.Min(Recorded.Capacity, 2 * mostRecorded);
        mostRecorded = 0;
        foreach (Lane? lane in puts)
            lane?.ClearOut();
        foreach (Lane? lane in appends)
            lane?.ClearOut();
    }
}

/// <summary>The place of a recorded change among all of a tick. It is the same for any number of threads.</summary>
public readonly record struct JobOrder(long Pass, int Index) : IComparable<JobOrder>
{
    public int CompareTo(JobOrder other) => Pass != other.Pass ? Pass.CompareTo(other.Pass) : Index.CompareTo(other.Index);
}

enum CommandKind : byte { Create, Spawn, Add, Put, Set, Remove, Append, Kill }

readonly record struct Command(long Pass, int Index, CommandKind Kind, Entity Entity, int Type, int Slot);

/// <summary>Recorded values of one type, waiting for the end of the frame.</summary>
abstract class Lane
{
    /// <summary>The component that takes the values.</summary>
    public abstract int Target { get; }
    public abstract void Write(int slot, Column column, int row);
    public abstract void Clear();
    public abstract void ClearOut();
}

class Lane<T> : Lane where T : struct
{
    protected T[] Values = new T[16];
    int count, most;

    public int Add(in T value)
    {
        if (count == Values.Length)
            Array.Resize(ref Values, count * 2);
        Values[count] = value;
        return count++;
    }

    public override int Target => Component<T>.Id;
    public override void Write(int slot, Column column, int row) =>
        Unsafe.As<Column<T>>(column).Items[row] = Values[slot];

    public override void Clear()
    {
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            Array.Clear(Values, 0, count);
        most = Math.Max(most, count);
        count = 0;
    }

    public override void ClearOut()
    {
        if (Values.Length > 2 * Math.Max(most, 16))
            Values = new T[most + 16];
        most = 0;
    }
}

sealed class AppendLane<T> : Lane<T> where T : struct
{
    public override int Target => Component<Buf<T>>.Id;
    public override void Write(int slot, Column column, int row) =>
        Unsafe.As<Column<Buf<T>>>(column).Items[row].Add(Values[slot]);
}
