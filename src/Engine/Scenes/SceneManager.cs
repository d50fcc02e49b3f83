using Microsoft.Extensions.Logging;

namespace Engine;

/// <summary>All scene objects, and the hooks of their components once a frame in the order of creation.</summary>
public sealed class SceneManager(ILogger log) : IDisposable
{
    readonly List<SceneObject> roots = [];
    readonly List<Component> components = [];
    readonly List<Component> starting = [];

    /// <summary>The objects without a parent.</summary>
    public IReadOnlyList<SceneObject> Roots => roots;

    internal void Add(SceneObject root) => roots.Add(root);
    internal void Remove(SceneObject root) => roots.Remove(root);

    internal void Register(Component component)
    {
        components.Add(component);
        starting.Add(component);
    }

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

    public void RemoveDestroyed() => components.RemoveAll(static component => component.IsDestroyed);

    public void Dispose()
    {
        foreach (SceneObject root in roots.ToArray())
            root.Destroy();
    }
}
