namespace Ecs;

/// <summary>
/// Finds the entities that have all of some components, none of others, and at least one of a third kind. Resting
/// entities and templates are left out unless their mark is asked for.
/// </summary>
public sealed class Query
{
    readonly Archetypes archetypes;
    readonly Wanted wanted;
    readonly List<Archetype> inhabited = [];
    /// <summary>The numbers of all archetypes that fit, among the sets seen so far.</summary>
    Bits fitting = new();
    int seen;
    long moves = -1;

    internal Query(Archetypes archetypes, Wanted wanted) => (this.archetypes, this.wanted) = (archetypes, wanted);

    /// <summary>
    /// The archetypes that fit and where somebody is, in the order they came up. It is found out once for all who ask in a tick: most
    /// mixtures of components are empty most of the time.
    /// </summary>
    internal List<Archetype> Inhabited
    {
        get
        {
            if (Volatile.Read(ref moves) != archetypes.Moves)
                LookAround();
            return inhabited;
        }
    }

    /// <summary>Several threads of a pass may be the first to ask.</summary>
    void LookAround()
    {
        lock (inhabited)
        {
            if (moves == archetypes.Moves)
                return;
            LookAtNewSets();
            inhabited.Clear();
            if (fitting.Overlaps(archetypes.Occupied)) // most find nobody
                AddInhabited();
            Volatile.Write(ref moves, archetypes.Moves);
        }
    }

    void AddInhabited()
    {
        foreach (Archetype archetype in archetypes.Inhabited)
        {
            if (fitting[archetype.Number])
                inhabited.Add(archetype);
        }
    }

    void LookAtNewSets()
    {
        if (seen == archetypes.Known)
            return;
        List<Archetype> all = archetypes.All;
        for (int i = all.Count - 1; i >= 0 && all[i].Place >= seen; i--)
            fitting[all[i].Number] = Fits(all[i]);
        seen = archetypes.Known;
    }

    /// <summary>Hundreds of queries ask for each new mixture in the middle of a battle, so this leaves no garbage.</summary>
    bool Fits(Archetype archetype)
    {
        foreach (int type in wanted.All)
        {
            if (!archetype.Has(type))
                return false;
        }
        return !archetype.HasAny(wanted.None) && (wanted.Any.Length == 0 || archetype.HasAny(wanted.Any));
    }

    public int Count
    {
        get
        {
            int count = 0;
            foreach (Archetype archetype in Inhabited)
                count += archetype.Count;
            return count;
        }
    }

    public bool IsEmpty => Inhabited.Count == 0;
    /// <summary>Whether somebody could be found, even if nobody is there now.</summary>
    internal bool HasMatches
    {
        get
        {
            LookAtNewSets();
            return fitting.Overlaps(archetypes.InUse);
        }
    }

    /// <summary>Adds the found entities to a list, so that they may change while it is read.</summary>
    public void Collect(List<Entity> into)
    {
        foreach (Archetype archetype in Inhabited)
            into.AddRange(archetype.Entities.AsSpan(0, archetype.Count));
    }

    public List<Entity> ToList()
    {
        var found = new List<Entity>();
        Collect(found);
        return found;
    }

    public Entity First() => IsEmpty ? Entity.Null : Inhabited[0].Entities[0];
}

/// <summary>The components that a query asks for, by their numbers.</summary>
sealed class Wanted
{
    public Wanted(IEnumerable<Type> all, IEnumerable<Type> none, IEnumerable<Type> any)
    {
        (All, Any) = (Ids(all), Ids(any));
        int[] asked = [.. All, .. Any];
        None = [.. Ids(none), .. Ids([typeof(Disabled), typeof(Prefab)]).Except(asked)];
    }

    public int[] All { get; }
    public int[] None { get; }
    public int[] Any { get; }

    static int[] Ids(IEnumerable<Type> types) => [.. types.Select(type => ComponentTypes.Of(type).Id).Distinct()];
}
