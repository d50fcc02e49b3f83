using System.Numerics;

namespace Engine;

/// <summary>A named thing in a tree, made of components. Screens are such trees.</summary>
public sealed class SceneObject
{
    readonly List<SceneObject> children = [];
    readonly List<Component> components = [];
    readonly SceneManager scenes = App.Current.Scenes;
    bool active = true;

    public SceneObject(string name, SceneObject? parent = null)
    {
        Name = name;
        scenes.Add(this);
        if (parent != null)
            SetParent(parent);
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "";
    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;
    public bool IsDestroyed { get; private set; }

    public float Rotation { get; set; }
    public Vector2 Scale { get; set; } = Vector2.One;

    public string Path => Parent == null ? Name : $"{Parent.Path}/{Name}";

    public bool Active
    {
        get => active;
        set
        {
            if (active == value)
                return;
            active = value;
            Refresh();
        }
    }

    public bool ActiveInTree => active && (Parent?.ActiveInTree ?? true);

    public T Add<T>() where T : Component, new() => Add(new T());

    /// <summary>Adds a component that was set up before its creation hook runs.</summary>
    public T Add<T>(T component) where T : Component
    {
        components.Add(component);
        scenes.Register(component);
        component.Attach(this);
        return component;
    }

    public T? Get<T>() where T : class
    {
        foreach (Component component in components)
        {
            if (component is T found)
                return found;
        }
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>All components of a kind of this object and all below it, inactive ones included, in tree order.</summary>
    public IEnumerable<T> GetAll<T>() where T : class
    {
        foreach (Component component in components.ToArray())
        {
            if (component is T found)
                yield return found;
        }
        foreach (SceneObject child in children.ToArray())
        {
            foreach (T found in child.GetAll<T>())
                yield return found;
        }
    }

    /// <summary>A descendant by its path, such as "Panel/Title". Null when there is none.</summary>
    public SceneObject? Find(string path)
    {
        SceneObject? found = this;
        foreach (string name in path.Split('/'))
            found = found?.children.Find(child => child.Name == name);
        return found;
    }

    public IEnumerable<SceneObject> Descendants()
    {
        foreach (SceneObject child in children.ToArray())
        {
            yield return child;
            foreach (SceneObject below in child.Descendants())
                yield return below;
        }
    }

    public void SetParent(SceneObject parent, int index = -1)
    {
        for (SceneObject? above = parent; above != null; above = above.Parent)
        {
            if (above == this)
                throw new InvalidOperationException($"{Path} can't become a child of its own descendant {parent.Path}.");
        }
        Leave();
        Parent = parent;
        parent.children.Insert(index < 0 ? parent.children.Count : index, this);
        Refresh();
    }

    void Leave()
    {
        if (Parent != null)
            Parent.children.Remove(this);
        else
            scenes.Remove(this);
    }

    public void Destroy()
    {
        if (IsDestroyed)
            return;
        foreach (SceneObject child in children.ToArray())
            child.Destroy();
        foreach (Component component in components.ToArray())
            component.Destroy();
        IsDestroyed = true;
        Leave();
    }

    internal void Forget(Component component) => components.Remove(component);

    void Refresh()
    {
        foreach (Component component in components.ToArray())
            component.Refresh();
        foreach (SceneObject child in children.ToArray())
            child.Refresh();
    }

    public override string ToString() => Path;
}
