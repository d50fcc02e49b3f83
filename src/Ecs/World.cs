using System.Runtime.CompilerServices;

namespace Ecs;

/// <summary>
/// All entities of a battle. What the main thread changes here takes effect at once; passes record their changes with a
/// <see cref="Job"/>, and <see cref="Playback"/> carries them out at the end of the frame.
/// </summary>
public sealed class World : IDisposable
{
    const int ReservedAtOnce = 64;
    /// <summary>
    /// Frames between two tidyings: so many that what fights again and again finds its mixtures still there, and doesn't make them
    /// anew.
    /// </summary>
    internal const int FramesBetweenTidying = 1800;
    const int FramesBetweenRests = 10, FramesBetweenClearances = 10 * FramesBetweenTidying;

    readonly Stack<int> free = new();
    readonly Lock reserving = new();
    readonly EntityMap copies = new();
    readonly Commands commands, immediate;
    Location[] locations = new Location[4096];
    int used, frames;

    internal uint Seed { get; }

    public World(int workers = 1, uint seed = 1)
    {
        Workers = new Workers(workers);
        Random = new Rng(Seed = seed);
        Jobs = [.. Enumerable.Range(0, workers).Select(_ => new Job(this))];
        Immediate = [new Job(this)];
        commands = new Commands(this, Jobs);
        immediate = new Commands(this, Immediate);
        Hierarchy = new Hierarchy(this);
    }

    internal Archetypes Archetypes { get; } = new();
    internal Job[] Jobs { get; }
    internal Job[] Immediate { get; }
    internal Workers Workers { get; }
    /// <summary>Counts all passes ever run; orders their commands and tells whether a column has changed since.</summary>
    internal long PassNumber { get; set; } = 1;

    public Rng Random;
    public Hierarchy Hierarchy { get; }
    public int Count { get; private set; }

    public Query Query(IEnumerable<Type> all, IEnumerable<Type>? none = null, IEnumerable<Type>? any = null) =>
        new(Archetypes, new Wanted(all, none ?? [], any ?? []));
    public Query Query<T>(params Type[] none) where T : struct => Query([typeof(T)], none);
    public Query Query<T1, T2>(params Type[] none) where T1 : struct where T2 : struct =>
        Query([typeof(T1), typeof(T2)], none);

    // Entities

    public Entity Create(params ReadOnlySpan<object> components)
    {
        Entity entity = Reserve();
        Archetype archetype = Archetypes.Bare;
        foreach (object component in components)
            archetype = archetype.With(ComponentTypes.Of(component.GetType()).Id, Archetypes);
        Place(entity, archetype);
        foreach (object component in components)
            Find(entity, ComponentTypes.Of(component.GetType()).Id, out int row)!.SetBoxed(row, component);
        return entity;
    }

    public bool Exists(Entity entity)
    {
        Location[] all = locations;
        return (uint)entity.Index < (uint)all.Length && all[entity.Index].Version == entity.Version
            && all[entity.Index].Archetype != null;
    }

    public void Destroy(Entity entity)
    {
        if (!Exists(entity))
            return;
        if (TryGet(entity, out LinkedGroup group))
        {
            foreach (Entity other in group.Others ?? [])
                Remove(other);
        }
        Remove(entity);
    }

    void Remove(Entity entity)
    {
        if (!Exists(entity))
            return;
        ref Location location = ref locations[entity.Index];
        foreach (Column column in location.Archetype!.Columns)
            column.Release(location.Row);
        TakeOut(location.Archetype, location.Row);
        location.Archetype = null;
        location.Version++;
        Count--;
        lock (reserving)
            free.Push(entity.Index);
    }

    /// <summary>A real id that may be stored at once; the entity exists from <see cref="Place"/> on.</summary>
    Entity Reserve()
    {
        lock (reserving)
            return Take();
    }

    internal void Reserve(Stack<Entity> into)
    {
        lock (reserving)
        {
            for (int i = 0; i < ReservedAtOnce; i++)
                into.Push(Take());
        }
    }

    Entity Take()
    {
        if (!free.TryPop(out int index))
        {
            index = used++;
            if (index == locations.Length)
                Array.Resize(ref locations, index * 2);
            locations[index].Version = 1;
        }
        return new Entity(index, locations[index].Version);
    }

    internal void Place(Entity entity, Archetype archetype)
    {
        int row = Archetypes.Append(archetype, entity);
        foreach (Column column in archetype.Columns)
        {
            column.Reset(row);
            column.Version = PassNumber;
        }
        ref Location location = ref locations[entity.Index];
        location.Archetype = archetype;
        location.Row = row;
        Count++;
    }

    void TakeOut(Archetype archetype, int row)
    {
        int last = Archetypes.TakeLast(archetype);
        if (row != last)
        {
            Entity moved = archetype.Entities[last];
            archetype.Entities[row] = moved;
            locations[moved.Index].Row = row;
        }
        foreach (Column column in archetype.Columns)
            column.FillGap(row, last);
    }

    // Components

    public ref T Get<T>(Entity entity) where T : struct
    {
        if (!Exists(entity) || locations[entity.Index].Archetype!.Find(Component<T>.Id) is not Column<T> column)
            throw new InvalidOperationException($"Entity {entity} {(Exists(entity) ? "has no " + typeof(T).Name : "is gone")}.");
        column.Version = PassNumber; // whoever takes the reference may write
        return ref column.Items[locations[entity.Index].Row];
    }

    public bool Has<T>(Entity entity) where T : struct => Has(entity, Component<T>.Type);
    public bool Has(Entity entity, ComponentType type) =>
        Exists(entity) && locations[entity.Index].Archetype!.Has(type.Id);

    public bool TryGet<T>(Entity entity, out T value) where T : struct
    {
        if (Find(entity, Component<T>.Id, out int row) is { } column)
        {
            value = Unsafe.As<Column<T>>(column).Items[row];
            return true;
        }
        value = default;
        return false;
    }

    internal Column? Find(Entity entity, int type, out int row)
    {
        Location[] all = locations;
        row = 0;
        if ((uint)entity.Index >= (uint)all.Length || all[entity.Index].Version != entity.Version)
            return null;
        row = all[entity.Index].Row;
        return all[entity.Index].Archetype?.Find(type);
    }

    /// <summary>Adds a component, or overwrites its value.</summary>
    public void Put<T>(Entity entity, in T value) where T : struct
    {
        if (!Exists(entity))
            return;
        Add(entity, Component<T>.Type);
        Get<T>(entity) = value;
    }

    /// <summary>Adds a component, and keeps its value where it is there already.</summary>
    public void Add<T>(Entity entity) where T : struct => Add(entity, Component<T>.Type);
    public void Add(Entity entity, ComponentType type)
    {
        if (Exists(entity))
            Move(entity, locations[entity.Index].Archetype!.With(type.Id, Archetypes));
    }

    public void Remove<T>(Entity entity) where T : struct => Remove(entity, Component<T>.Type);
    public void Remove(Entity entity, ComponentType type)
    {
        if (Exists(entity))
            Move(entity, locations[entity.Index].Archetype!.Without(type.Id, Archetypes));
    }

    internal Archetype? ArchetypeOf(Entity entity) => Exists(entity) ? locations[entity.Index].Archetype : null;

    internal void Move(Entity entity, Archetype target)
    {
        ref Location location = ref locations[entity.Index];
        Archetype source = location.Archetype!;
        if (source == target)
            return;
        int from = location.Row, to = Archetypes.Append(target, entity);
        ReadOnlySpan<Column> left = source.Columns; // in the order of their types, like those of the target
        foreach (Column column in target.Columns)
        {
            for (; left.Length > 0 && left[0].Type < column.Type; left = left[1..])
                left[0].Release(from);
            if (left.Length > 0 && left[0].Type == column.Type)
            {
                left[0].MoveRow(from, column, to);
                left = left[1..];
            }
            else
                column.Reset(to);
            column.Version = PassNumber;
        }
        foreach (Column column in left)
            column.Release(from);
        TakeOut(source, from);
        location.Archetype = target;
        location.Row = to;
    }

    // Templates

    /// <summary>Turns entities into a template: they rest until copies are made of them.</summary>
    public EntityTemplate MakeTemplate(Entity root, params Entity[] others)
    {
        if (others.Length > 0)
            Put(root, new LinkedGroup { Others = others });
        foreach (Entity entity in (Entity[])[root, .. others])
            Add<Prefab>(entity);
        return new EntityTemplate(root);
    }

    /// <summary>Makes room for crowds of such copies at once, and not while they come.</summary>
    public void Expect(int copies, params ReadOnlySpan<EntityTemplate> crowds)
    {
        var spare = new List<Column>();
        foreach (EntityTemplate crowd in crowds)
        {
            foreach (Column column in ArchetypeOf(crowd.Root)!.Columns)
            {
                for (int rows = copies; rows > 0; rows /= 2) // a crowd grows through all these lengths
                {
                    spare.Add(ComponentTypes.ById(column.Type).CreateColumn());
                    spare[^1].Reserve(rows);
                }
            }
        }
        spare.ForEach(static column => column.Reserve(0));
    }

    public Entity Spawn(EntityTemplate template)
    {
        Entity copy = Reserve();
        Spawn(template, copy);
        return copy;
    }

    internal void Spawn(EntityTemplate template, Entity copy)
    {
        copies.Clear();
        copies.Add(template.Root, copy);
        Entity[] others = TryGet(template.Root, out LinkedGroup group) ? group.Others : [];
        foreach (Entity other in others)
            copies.Add(other, Reserve());
        Copy(template.Root, copy);
        foreach (Entity other in others)
            Copy(other, copies.Of(other));
        if (others.Length > 0)
            Get<LinkedGroup>(copy).Others = Array.ConvertAll(others, copies.Of);
    }

    void Copy(Entity original, Entity copy)
    {
        Archetype source = ArchetypeOf(original)
            ?? throw new InvalidOperationException($"The template {original} is gone, so nothing can be made of it.");
        Archetype target = source.Without(Component<Prefab>.Id, Archetypes);
        Place(copy, target);
        int from = locations[original.Index].Row, to = locations[copy.Index].Row;
        foreach (Column column in target.Columns)
        {
            source.Find(column.Type)!.CopyRow(from, column, to);
            column.Remap(to, copies);
        }
    }

    // Frames

    /// <summary>Carries out what passes have recorded, in the order of pass and place in the query.</summary>
    public void Playback()
    {
        commands.Play();
        if (++frames % FramesBetweenRests == 0)
            Archetypes.RestEmpty();
        if (frames % FramesBetweenTidying == 0)
            Archetypes.DropUnwanted();
        if (frames % FramesBetweenClearances == 0)
            ClearOut();
    }

    /// <summary>Rare rushes take much more room than all the rest of a night.</summary>
    void ClearOut()
    {
        BufPools.Tidy();
        foreach (Job job in Jobs)
            job.ClearOut();
    }

    internal void PlayImmediate() => immediate.Play();

    public void Dispose() => Workers.Dispose();

    struct Location
    {
        public Archetype? Archetype;
        public int Row;
        public int Version;
    }
}
