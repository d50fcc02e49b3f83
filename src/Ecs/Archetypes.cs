namespace Ecs;

/// <summary>All sets of components that the entities of a world have or had, and where somebody is now.</summary>
sealed class Archetypes
{
    readonly HashSet<Archetype> bySet = new(new SameTypes());
    readonly HashSet<Archetype>.AlternateLookup<Neighbour> neighbours;
    readonly List<Archetype> all = [], inhabited = [];
    /// <summary>Archetypes without a set, to be used for the next sets that come up.</summary>
    readonly Stack<Archetype> dropped = new();
    readonly ColumnStore columns = new();
    Bits inUse = new(), occupied = new();

    public Archetypes()
    {
        neighbours = bySet.GetAlternateLookup<Neighbour>();
        Bare = Keep(new Archetype(0));
    }

    /// <summary>All archetypes, in the order their sets came up.</summary>
    public List<Archetype> All => all;
    /// <summary>Sets that some entity has now.</summary>
    public List<Archetype> Inhabited => inhabited;
    /// <summary>The numbers of those that haven't been dropped.</summary>
    public ref readonly Bits InUse => ref inUse;
    /// <summary>The numbers of sets that some entity has now.</summary>
    public ref readonly Bits Occupied => ref occupied;
    /// <summary>How many sets ever came up.</summary>
    public int Known { get; private set; }
    /// <summary>How often an archetype got its first entity or lost its last one.</summary>
    public long Moves { get; private set; }
    /// <summary>The archetype of entities without any component.</summary>
    public Archetype Bare { get; }

    public Archetype Of(Neighbour set)
    {
        if (!neighbours.TryGetValue(set, out Archetype? archetype))
        {
            if (!dropped.TryPop(out archetype))
                archetype = new Archetype(all.Count);
            archetype.Become(set, Known);
            Keep(archetype);
        }
        archetype.IsWanted = true;
        return archetype;
    }

    Archetype Keep(Archetype archetype)
    {
        all.Add(archetype);
        bySet.Add(archetype);
        inUse[archetype.Number] = true;
        Known++;
        return archetype;
    }

    /// <summary>Puts an entity into the archetype, and tells its row.</summary>
    public int Append(Archetype archetype, Entity entity)
    {
        int row = archetype.Append(entity, columns);
        if (row == 0)
        {
            Moves++;
            int place = inhabited.Count;
            while (place > 0 && inhabited[place - 1].Place > archetype.Place)
                place--;
            inhabited.Insert(place, archetype);
            occupied[archetype.Number] = true;
        }
        return row;
    }

    /// <summary>The last row is free now. Tells which that is.</summary>
    public int TakeLast(Archetype archetype)
    {
        int last = --archetype.Count;
        if (last == 0)
        {
            Moves++;
            inhabited.Remove(archetype);
            occupied[archetype.Number] = false;
        }
        return last;
    }

    public void RestEmpty()
    {
        foreach (Archetype archetype in all)
        {
            if (archetype.Count == 0)
                archetype.Rest(columns);
        }
    }

    /// <summary>
    /// Entities go through ever new mixtures of components. Without this, passes would look through thousands of empty ones
    /// after some minutes.
    /// </summary>
    public void DropUnwanted()
    {
        foreach (Archetype archetype in all)
        {
            if (archetype is { Count: 0, IsWanted: false } && archetype != Bare)
                Drop(archetype);
            archetype.IsWanted = false;
        }
        all.RemoveAll(static archetype => archetype.IsDropped);
    }

    void Drop(Archetype archetype)
    {
        archetype.IsDropped = true;
        bySet.Remove(archetype);
        inUse[archetype.Number] = false;
        dropped.Push(archetype);
    }
}
