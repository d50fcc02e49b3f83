namespace Vornhald.UI;

/// <summary>Groups that are made while the game runs.</summary>
public static class UIGroups
{
    /// <summary>Puts a group on an object and updates it every frame until the object is gone. It is released with its parent.</summary>
    public static T Add<T>(SceneObject thing, UIBase? parent = null) where T : UIGroupBase, new() => Add<T>(thing, null, parent);

    internal static T Add<T>(SceneObject thing, object? userData, UIBase? parent) where T : UIGroupBase
    {
        T group = Activator.CreateInstance<T>();
        group.UserData = userData;
        if (parent != null)
        {
            group.BindParent(parent);
            parent.Spawned.Add(group);
        }
        group.BindSceneObject(thing);
        thing.Add(new Updater(group)); // before anything can fail: whoever clears a list finds its cells by it
        group.OnInit();
        return group;
    }

    /// <summary>Releases the group of an object and destroys it. An object without one stays.</summary>
    public static void ReleaseInstance(SceneObject thing)
    {
        if (thing.Get<Updater>() is { } updater)
            Release(updater.Group);
    }

    internal static void Release(UIGroupBase group)
    {
        group.Parent?.Spawned.Remove(group);
        group.Release();
        group.SceneObject.Destroy();
    }

    sealed class Updater(UIGroupBase group) : Component
    {
        public UIGroupBase Group => group;
        protected override void OnUpdate() => group.OnUpdate();
    }
}
