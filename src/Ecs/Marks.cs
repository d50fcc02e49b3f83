namespace Ecs;

/// <summary>An entity that rests: only queries that name this mark find it.</summary>
public struct Disabled;

/// <summary>Marks what a template is made of; copies don't carry it. Only queries that name this mark find it.</summary>
public struct Prefab;

/// <summary>An entity to make copies of, with all that is linked to it.</summary>
public readonly record struct EntityTemplate(Entity Root)
{
    public bool IsNull => Root.IsNull;
}

/// <summary>The entities that are copied and destroyed together with this one.</summary>
public struct LinkedGroup
{
    public Entity[] Others;
}
