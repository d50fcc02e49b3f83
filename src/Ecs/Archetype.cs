using System.Numerics;

namespace Ecs;

/// <summary>
/// All entities with the same set of components, one row each. New sets come up all night, and most are empty most of the
/// time, so they have columns only while somebody is there.
/// </summary>
sealed class Archetype
{
    const int FewestRows = 4;

    readonly Word[] words;
    /// <summary>By the type in which they differ.</summary>
    readonly Dictionary<int, Archetype> neighbours = [];

    public Archetype(int[] types, int place)
    {
        Types = types;
        Place = place;
        words = new Word[types.Length == 0 ? 0 : types[^1] / 64 + 1];
        foreach (int type in types)
            words[type / 64].Marks |= 1UL << type;
        for (int i = 1; i < words.Length; i++)
            words[i].Before = words[i - 1].Before + BitOperations.PopCount(words[i - 1].Marks);
    }

    /// <summary>Component ids in ascending order.</summary>
    public int[] Types { get; }
    /// <summary>Among the archetypes of its world, in the order they came up.</summary>
    public int Place { get; }
    /// <summary>One for each type. They are lent to others when nobody has been here for a while.</summary>
    public Column[] Columns { get; private set; } = [];
    public Entity[] Entities = [];
    public int Count;
    /// <summary>Somebody asked for it since the world last looked.</summary>
    public bool IsWanted = true;
    /// <summary>Its world has dropped it: nothing may be put here any more.</summary>
    public bool IsForgotten { get; private set; }

    public bool Has(int type) => (uint)(type / 64) < (uint)words.Length && (words[type / 64].Marks & 1UL << type) != 0;
    public bool HasAny(int[] types)
    {
        foreach (int type in types)
        {
            if (Has(type))
                return true;
        }
        return false;
    }

    public Column? Find(int type) => Has(type) ? Columns[ColumnOf(type)] : null;
    public Column<T> Column<T>() where T : struct => (Column<T>)Columns[ColumnOf(Component<T>.Id)];
    int ColumnOf(int type) => words[type / 64].Before + BitOperations.PopCount(words[type / 64].Marks & (1UL << type) - 1);

    public int Append(Entity entity, ColumnStore store)
    {
        if (Entities.Length == 0)
            TakeColumns(store);
        if (Count == Entities.Length)
            Reserve(Math.Max(Count * 2, FewestRows));
        Entities[Count] = entity;
        return Count++;
    }

    void TakeColumns(ColumnStore store)
    {
        if (Columns.Length < Types.Length)
            Columns = new Column[Types.Length];
        for (int i = 0; i < Types.Length; i++)
            Columns[i] = store.Take(Types[i]);
    }

    void Reserve(int rows)
    {
        BufPool<Entity>.Resize(ref Entities, rows);
        foreach (Column column in Columns)
            column.Reserve(rows);
    }

    /// <summary>Nobody is here: others may use the columns.</summary>
    public void Rest(ColumnStore store)
    {
        if (Entities.Length == 0)
            return;
        Reserve(0);
        for (int i = 0; i < Types.Length; i++)
            store.Return(Types[i], Columns[i]);
        Array.Clear(Columns);
    }

    /// <summary>Queries that are seldom asked may know it for a long time yet, so it keeps nothing.</summary>
    public void Forget()
    {
        IsForgotten = true;
        Columns = [];
        neighbours.Clear();
        neighbours.TrimExcess();
    }

    public Archetype With(int type, World world) => Has(type) ? this : Neighbour(type, world);
    public Archetype Without(int type, World world) => Has(type) ? Neighbour(type, world) : this;

    Archetype Neighbour(int type, World world)
    {
        if (!neighbours.TryGetValue(type, out Archetype? target))
            neighbours[type] = target = world.ArchetypeOf(Toggle(type));
        target.IsWanted = true;
        return target;
    }

    int[] Toggle(int type)
    {
        int place = Array.BinarySearch(Types, type);
        return place < 0 ? [.. Types.AsSpan(..~place), type, .. Types.AsSpan(~place..)] : [.. Types.AsSpan(..place), .. Types.AsSpan((place + 1)..)];
    }

    /// <summary>Lets go of neighbours that the world has dropped, or all that ever were would stay in memory.</summary>
    public void LeaveForgotten()
    {
        foreach ((int type, Archetype neighbour) in neighbours)
        {
            if (neighbour.IsForgotten)
                neighbours.Remove(type);
        }
    }

    /// <summary>Which of 64 types it has, and how many of those before them.</summary>
    struct Word
    {
        public ulong Marks;
        public int Before;
    }
}

/// <summary>Columns that no archetype needs now, without rows.</summary>
sealed class ColumnStore
{
    readonly Dictionary<int, Stack<Column>> free = [];

    public Column Take(int type) => free.TryGetValue(type, out Stack<Column>? columns) && columns.TryPop(out Column? column)
        ? column : ComponentTypes.ById(type).CreateColumn();

    public void Return(int type, Column column)
    {
        if (!free.TryGetValue(type, out Stack<Column>? columns))
            free[type] = columns = new Stack<Column>();
        columns.Push(column);
    }
}

/// <summary>Finds an archetype by its types.</summary>
sealed class SameTypes : IEqualityComparer<int[]>
{
    public bool Equals(int[]? x, int[]? y) => x.AsSpan().SequenceEqual(y);

    public int GetHashCode(int[] types)
    {
        var hash = new HashCode();
        foreach (int type in types)
            hash.Add(type);
        return hash.ToHashCode();
    }
}
