namespace Ecs;

/// <summary>All entities with the same set of components, one row each.</summary>
sealed class Archetype
{
    readonly short[] columnOf; // by component id; -1 where there is none
    readonly Dictionary<int, Archetype> with = [], without = [];

    public Archetype(int[] types, int place)
    {
        Types = types;
        Place = place;
        columnOf = new short[types.Length == 0 ? 0 : types[^1] + 1];
        Array.Fill(columnOf, (short)-1);
        Columns = new Column[types.Length];
        for (int i = 0; i < types.Length; i++)
        {
            columnOf[types[i]] = (short)i;
            Columns[i] = ComponentTypes.ById(types[i]).CreateColumn();
        }
    }

    /// <summary>Component ids in ascending order.</summary>
    public int[] Types { get; }
    /// <summary>Among the archetypes of its world, in the order they came up.</summary>
    public int Place { get; }
    public Column[] Columns { get; }
    public Entity[] Entities = new Entity[4];
    public int Count;
    /// <summary>Somebody asked for it since the world last looked.</summary>
    public bool IsWanted = true;
    /// <summary>Its world has dropped it: nothing may be put here any more.</summary>
    public bool IsForgotten;

    public bool Has(int type) => (uint)type < (uint)columnOf.Length && columnOf[type] >= 0;
    public bool HasAny(int[] types)
    {
        foreach (int type in types)
        {
            if (Has(type))
                return true;
        }
        return false;
    }

    public Column? Find(int type) => Has(type) ? Columns[columnOf[type]] : null;
    public Column<T> Column<T>() where T : struct => (Column<T>)Columns[columnOf[Component<T>.Id]];

    public int Append(Entity entity)
    {
        if (Count == Entities.Length)
        {
            Array.Resize(ref Entities, Count * 2);
            foreach (Column column in Columns)
                column.Resize(Count * 2);
        }
        Entities[Count] = entity;
        return Count++;
    }

    public Archetype With(int type, World world)
    {
        if (Has(type))
            return this;
        if (!with.TryGetValue(type, out Archetype? target))
            with[type] = target = world.ArchetypeOf([.. Types.Append(type).Order()]);
        target.IsWanted = true;
        return target;
    }

    public Archetype Without(int type, World world)
    {
        if (!Has(type))
            return this;
        if (!without.TryGetValue(type, out Archetype? target))
            without[type] = target = world.ArchetypeOf([.. Types.Except([type])]);
        target.IsWanted = true;
        return target;
    }

    /// <summary>Lets go of neighbours that the world has dropped, or all that ever were would stay in memory.</summary>
    public void LeaveForgotten()
    {
        foreach (Dictionary<int, Archetype> neighbours in new[] { with, without })
        {
            foreach ((int type, Archetype neighbour) in neighbours)
            {
                if (neighbour.IsForgotten)
                    neighbours.Remove(type);
            }
        }
    }
}
