using System.Numerics;

namespace Ecs;

/// <summary>
/// All entities with the same set of components, one row each. New sets come up all night, and most are empty most of the
/// time, so they have columns only while somebody is there, and what the world has dropped is used for the next new one.
/// </summary>
sealed class Archetype(int number)
{
    const int FewestRows = 4;

    Word[] words = [];
    Column[] columns = [];
    int types;

    /// <summary>Its number in the world, which stays when it stands for another set of components.</summary>
    public int Number => number;
    /// <summary>Its place among the sets of its world, in the order they came up.</summary>
    public int Place { get; private set; }
    /// <summary>The hash of its component types, which is equal for equal sets.</summary>
    public int Hash { get; private set; }
    /// <summary>
    /// Its columns, one for each type while somebody is here, in the types' order. They are lent to others when nobody has been for a
    /// while.
    /// </summary>
    public ReadOnlySpan<Column> Columns => columns.AsSpan(0, Math.Min(types, columns.Length));
    public Entity[] Entities = [];
    public int Count;
    /// <summary>Whether somebody asked for it since the world last looked.</summary>
    public bool IsWanted;
    /// <summary>Whether its world has dropped it: nothing may be put here until it becomes another one.</summary>
    public bool IsDropped;

    /// <summary>Stands for another set from now on.</summary>
    public void Become(Neighbour set, int place)
    {
        (Place, Hash, IsDropped) = (place, set.Hash, false);
        if (words.Length < set.Words)
            words = new Word[set.Words];
        types = 0;
        for (int i = 0; i < words.Length; i++)
        {
            words[i] = new Word { Marks = set.Marks(i), Before = types };
            types += BitOperations.PopCount(words[i].Marks);
        }
    }

    public int Words => words.Length;
    public ulong Marks(int word) => word < words.Length ? words[word].Marks : 0;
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

    public Column? Find(int type) => Has(type) ? columns[ColumnOf(type)] : null;
    public Column<T> Column<T>() where T : struct => (Column<T>)columns[ColumnOf(Component<T>.Id)];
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
        BufPool<Column>.Resize(ref columns, types);
        for (int i = 0, next = 0; i < words.Length; i++)
        {
            for (ulong left = words[i].Marks; left != 0; left &= left - 1)
                columns[next++] = store.Take(i * 64 + BitOperations.TrailingZeroCount(left));
        }
    }

    void Reserve(int rows)
    {
        BufPool<Entity>.Resize(ref Entities, rows);
        foreach (Column column in Columns)
            column.Reserve(rows);
    }

    /// <summary>Gives the columns to others while nobody is here.</summary>
    public void Rest(ColumnStore store)
    {
        if (Entities.Length == 0)
            return;
        Reserve(0);
        foreach (Column column in Columns)
            store.Return(column);
        BufPool<Column>.Resize(ref columns, 0);
    }

    public Archetype With(int type, Archetypes all) => Has(type) ? this : all.Of(new Neighbour(this, type));
    public Archetype Without(int type, Archetypes all) => Has(type) ? all.Of(new Neighbour(this, type)) : this;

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

    public void Return(Column column)
    {
        if (!free.TryGetValue(column.Type, out Stack<Column>? columns))
            free[column.Type] = columns = new Stack<Column>();
        columns.Push(column);
    }
}

/// <summary>The set of types that an archetype has with one more, or one less.</summary>
readonly record struct Neighbour(Archetype Of, int Type)
{
    public int Hash => Of.Hash ^ HashCode.Combine(Type);
    public int Words => Math.Max(Of.Words, Type / 64 + 1);
    public ulong Marks(int word) => Of.Marks(word) ^ (word == Type / 64 ? 1UL << Type : 0);

    public bool Is(Archetype archetype)
    {
        for (int i = Math.Max(Words, archetype.Words) - 1; i >= 0; i--)
        {
            if (Marks(i) != archetype.Marks(i))
                return false;
        }
        return true;
    }
}

/// <summary>Finds an archetype from its neighbours.</summary>
sealed class SameTypes : IEqualityComparer<Archetype>, IAlternateEqualityComparer<Neighbour, Archetype>
{
    public bool Equals(Archetype? x, Archetype? y) => x == y; // there is one for each set
    public int GetHashCode(Archetype archetype) => archetype.Hash;

    public bool Equals(Neighbour wanted, Archetype archetype) => wanted.Is(archetype);
    public int GetHashCode(Neighbour wanted) => wanted.Hash;
    public Archetype Create(Neighbour wanted) => throw new NotSupportedException("Only a world makes archetypes.");
}
