using Microsoft.Extensions.Logging;

namespace Engine;

/// <summary>A set of objects that is loaded and unloaded as a whole, beside others.</summary>
public sealed class Scene(string name, SceneManager manager)
{
    readonly List<SceneObject> roots = [];

    public string Name { get; } = name;
    public bool IsLoaded { get; internal set; } = true;
    public SceneManager Manager { get; } = manager;
    public IReadOnlyList<SceneObject> Roots => roots;

    internal void Add(SceneObject root) => roots.Add(root);
    internal void Remove(SceneObject root) => roots.Remove(root);

    public SceneObject Create(string objectName) => new(objectName, this);

    public void Unload()
    {
        if (!IsLoaded)
            return;
        IsLoaded = false;
        foreach (SceneObject root in roots.ToArray())
            root.Destroy();
        Manager.Forget(this);
    }
}

/// <summary>All loaded scenes, and the hooks of their components once a frame in the order of creation.</summary>
public sealed class SceneManager : IDisposable
{
    readonly ILogger log;
    readonly List<Scene> scenes = [];
    readonly List<Component> components = [];
    readonly List<Component> starting = [];

    public SceneManager(ILogger log)
    {
        this.log = log;
        Resident = Open("Resident");
    }

    /// <summary>Holds what survives every scene change.</summary>
    public Scene Resident { get; }
    public IReadOnlyList<Scene> Loaded => scenes;

    public Scene Open(string name)
    {
        var scene = new Scene(name, this);
        scenes.Add(scene);
        return scene;
    }

    internal void Register(Component component)
    {
        components.Add(component);
        starting.Add(component);
    }

    internal void Forget(Scene scene) => scenes.Remove(scene);

    public void RunStarts()
    {
        for (int i = 0; i < starting.Count; i++) // a start may create more
        {
            if (starting[i].IsRunning)
                Guard.Run(starting[i], static (c, _) => c.Start(), 0, log);
        }
        starting.RemoveAll(static component => component.HasStarted || component.IsDestroyed);
    }

    public void Update()
    {
        int count = components.Count; // what is created now has its first update in the next frame
        for (int i = 0; i < count; i++)
        {
            if (components[i] is { IsRunning: true, HasStarted: true } component)
                Guard.Run(component, static (c, _) => c.Update(), 0, log);
        }
    }

    public void LateUpdate()
    {
        int count = components.Count;
        for (int i = 0; i < count; i++)
        {
            if (components[i] is { IsRunning: true, HasStarted: true } component)
                Guard.Run(component, static (c, _) => c.LateUpdate(), 0, log);
        }
    }

    public void RemoveDestroyed() => components.RemoveAll(static component => component.IsDestroyed);

    public void Dispose()
    {
        foreach (Scene scene in scenes.ToArray())
            scene.Unload();
    }
}
