namespace Vornhald.UI;

/// <summary>
/// Knows which groups sit on which object and who spawned whom, so that a released widget takes its spawned children
/// with it.
/// </summary>
public sealed class UIGroups
{
    readonly Dictionary<SceneObject, List<UIGroupBase>> byObject = [];
    readonly Dictionary<UIBase, List<UIBase>> spawned = [];

    /// <summary>Puts a group on an object and updates it every frame until the object is gone.</summary>
    public T Add<T>(SceneObject thing, object? userData = null) where T : UIGroupBase, new() => (T)Add(thing, typeof(T), userData)!;

    public UIGroupBase? Add(SceneObject thing, Type type, object? userData = null)
    {
        if (!type.IsSubclassOf(typeof(UIGroupBase)) || type.IsAbstract)
            return null;
        var group = (UIGroupBase)Activator.CreateInstance(type)!;
        group.BindSceneObject(thing);
        group.OnInit(userData);
        thing.Add(new Updater(group));
        return group;
    }

    public void Append(SceneObject thing, UIGroupBase group)
    {
        if (!byObject.TryGetValue(thing, out List<UIGroupBase>? groups))
            byObject[thing] = groups = [];
        groups.Add(group);
    }

    /// <summary>The first group of this type on the object; subclasses count.</summary>
    public T? Get<T>(SceneObject thing) where T : UIGroupBase =>
        byObject.TryGetValue(thing, out List<UIGroupBase>? groups) ? groups.OfType<T>().FirstOrDefault() : null;

    public UIGroupBase[] GetAll(SceneObject thing) => byObject.TryGetValue(thing, out List<UIGroupBase>? groups) ? [.. groups] : [];

    /// <summary>The child is released with the parent.</summary>
    public void BindParent(UIBase parent, UIBase child)
    {
        if (!spawned.TryGetValue(parent, out List<UIBase>? children))
            spawned[parent] = children = [];
        children.Add(child);
    }

    public void ReleaseChildren(UIBase parent)
    {
        if (!spawned.Remove(parent, out List<UIBase>? children))
            return;
        foreach (UIBase child in children)
            ReleaseInstance(child.SceneObject);
    }

    /// <summary>Releases all groups of an object and destroys it. An object without groups stays.</summary>
    public void ReleaseInstance(SceneObject thing)
    {
        if (!byObject.Remove(thing, out List<UIGroupBase>? groups))
            return;
        foreach (UIGroupBase group in groups)
            group.Release();
        thing.Destroy();
    }

    /// <summary>Forgets the groups whose object was destroyed with its form.</summary>
    public void ForgetDestroyed()
    {
        foreach (SceneObject thing in byObject.Keys)
        {
            if (thing.IsDestroyed)
                byObject.Remove(thing);
        }
    }

    public void ReleaseAll()
    {
        foreach (SceneObject thing in byObject.Keys.ToArray())
            ReleaseInstance(thing);
        spawned.Clear();
    }

    sealed class Updater(UIGroupBase group) : Component
    {
        protected override void OnUpdate() => group.OnUpdate();
    }
}
