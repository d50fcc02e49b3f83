using System.Numerics;

namespace Ecs;

/// <summary>Who is whose child, and where everybody really stands. Parents may change freely; a refresh finds out.</summary>
public sealed class Hierarchy
{
    const int None = -1, Fewest = 4096;

    readonly World world;
    readonly Query children, roots;
    readonly List<int> parents = [];
    int[] first = [], next = [];
    Entity[] entities = [];

    internal Hierarchy(World world)
    {
        this.world = world;
        children = world.Query([typeof(Parent)], any: null);
        roots = world.Query([typeof(Translation), typeof(LocalToWorld)], [typeof(Parent)]);
    }

    /// <summary>Reads anew who belongs to whom. The last child comes first.</summary>
    public void Refresh()
    {
        foreach (int parent in parents)
            first[parent] = None;
        parents.Clear();
        foreach (Archetype archetype in children.Inhabited)
        {
            Parent[] found = archetype.Column<Parent>().Items;
            for (int row = 0; row < archetype.Count; row++)
                Link(found[row].Value, archetype.Entities[row]);
        }
    }

    void Link(Entity parent, Entity child)
    {
        if (!world.Exists(parent))
            return;
        int size = Math.Max(parent.Index, child.Index) + 1;
        if (size > first.Length)
        {
            int old = first.Length;
            size = Math.Max(size, Math.Max(old * 2, Fewest));
            Array.Resize(ref first, size);
            Array.Resize(ref next, size);
            Array.Resize(ref entities, size);
            Array.Fill(first, None, old, size - old);
        }
        if (first[parent.Index] == None)
            parents.Add(parent.Index);
        entities[parent.Index] = parent;
        entities[child.Index] = child;
        next[child.Index] = first[parent.Index];
        first[parent.Index] = child.Index;
    }

    public Children Of(Entity parent) => new(this, HasChildren(parent) ? first[parent.Index] : None);

    /// <summary>Whether the entity has children. Whoever has taken the place of a dead parent since the refresh has none of his.</summary>
    public bool HasChildren(Entity parent) =>
        parent.Index < first.Length && first[parent.Index] != None && entities[parent.Index] == parent;

    /// <summary>Computes all matrices, parents before their children.</summary>
    public void Place()
    {
        Refresh();
        foreach (Archetype archetype in roots.Inhabited)
        {
            Translation[] places = archetype.Column<Translation>().Items;
            Rotation[]? rotations = (archetype.Find(Component<Rotation>.Id) as Column<Rotation>)?.Items;
            NonUniformScale[]? scales = (archetype.Find(Component<NonUniformScale>.Id) as Column<NonUniformScale>)?.Items;
            LocalToWorld[] matrices = archetype.Column<LocalToWorld>().Items;
            for (int row = 0; row < archetype.Count; row++)
            {
                matrices[row].Value = Matrix(places[row], rotations?[row].Angle ?? 0, scales?[row].XY ?? Vector2.One);
                matrices[row].Z = places[row].Z;
                if (HasChildren(archetype.Entities[row]))
                    PlaceChildren(archetype.Entities[row], matrices[row]);
            }
        }
    }

    void PlaceChildren(Entity parent, in LocalToWorld above)
    {
        foreach (Entity child in Of(parent))
        {
            if (!world.TryGet(child, out Translation place) || !world.Has<LocalToWorld>(child))
                continue;
            world.TryGet(child, out Rotation rotation);
            Vector2 scale = world.TryGet(child, out NonUniformScale own) ? own.XY : Vector2.One;
            ref LocalToWorld matrix = ref world.Get<LocalToWorld>(child);
            matrix.Value = Matrix(place, rotation.Angle, scale) * above.Value;
            matrix.Z = above.Z + place.Z;
            PlaceChildren(child, matrix);
        }
    }

    static Matrix3x2 Matrix(in Translation place, float angle, Vector2 scale)
    {
        (float sine, float cosine) = angle == 0 ? (0, 1) : MathF.SinCos(angle);
        return new Matrix3x2(
            cosine * scale.X, sine * scale.X, -sine * scale.Y, cosine * scale.Y, place.X, place.Y);
    }

    /// <summary>The direct children of an entity.</summary>
    public struct Children
    {
        readonly Hierarchy hierarchy;
        int upcoming;

        internal Children(Hierarchy hierarchy, int first)
        {
            this.hierarchy = hierarchy;
            upcoming = first;
        }

        public Entity Current { get; private set; }
        public readonly Children GetEnumerator() => this;

        public bool MoveNext()
        {
            if (upcoming == None)
                return false;
            Current = hierarchy.entities[upcoming];
            upcoming = hierarchy.next[upcoming];
            return true;
        }
    }
}
