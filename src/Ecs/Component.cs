using System.Runtime.CompilerServices;

namespace Ecs;

/// <summary>All component types. Each has a number, given at its first use.</summary>
public static class ComponentTypes
{
    static readonly Lock access = new();
    static readonly Dictionary<Type, ComponentType> known = [];
    static ComponentType[] byId = [];

    public static ComponentType Of(Type type)
    {
        lock (access)
        {
            if (known.TryGetValue(type, out ComponentType? component))
                return component;
        }
        if (!type.IsValueType)
            throw new ArgumentException($"{type} can't be a component: only structs can.");
        // The generic holder registers itself, whichever way a type is met first.
        RuntimeHelpers.RunClassConstructor(typeof(Component<>).MakeGenericType(type).TypeHandle);
        lock (access)
            return known[type];
    }

    public static ComponentType ById(int id) => byId[id];

    internal static ComponentType Add(Type type, Func<Column> createColumn)
    {
        lock (access)
        {
            var component = new ComponentType(byId.Length, type, createColumn);
            known[type] = component;
            byId = [.. byId, component];
            return component;
        }
    }
}

/// <summary>A component type as data: it can be stored, compared, added and removed without being named in code.</summary>
public sealed class ComponentType
{
    readonly Func<Column> createColumn;

    internal ComponentType(int id, Type type, Func<Column> createColumn)
    {
        Id = id;
        Type = type;
        this.createColumn = createColumn;
    }

    public int Id { get; }
    public Type Type { get; }
    internal Column CreateColumn() => createColumn();
    public override string ToString() => Type.Name;
}

static class Component<T> where T : struct
{
    public static readonly ComponentType Type = ComponentTypes.Add(typeof(T), static () => new Column<T>());
    public static readonly int Id = Type.Id;
}
