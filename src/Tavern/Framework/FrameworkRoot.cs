namespace Vornhald.Framework;

/// <summary>A service that lives as long as the game.</summary>
public abstract class FrameworkComponent
{
    /// <summary>What has to be done before the title opens.</summary>
    public virtual Task Launcher() => Task.CompletedTask;
    /// <summary>Is called once a frame.</summary>
    public virtual void Tick() { }
    public virtual void OnShutdown() { }
}

/// <summary>
/// The services of one game, one of each class. All start side by side; when one can't, the game doesn't start. They end
/// in the reverse order.
/// </summary>
public sealed class FrameworkRoot : IDisposable
{
    readonly List<FrameworkComponent> components = [];
    readonly App app;

    public FrameworkRoot(App app)
    {
        this.app = app;
        app.Updating += Tick;
    }

    public T Add<T>(T component) where T : FrameworkComponent
    {
        if (components.Exists(other => other.GetType() == component.GetType()))
            throw new InvalidOperationException($"There is a {component.GetType().Name} already.");
        components.Add(component);
        return component;
    }

    /// <summary>Finds a component by its exact class.</summary>
    public T? Get<T>() where T : FrameworkComponent => (T?)components.Find(static component => component.GetType() == typeof(T));

    public Task Launch() => Task.WhenAll([.. components.Select(static component => component.Launcher())]);

    void Tick()
    {
        foreach (FrameworkComponent component in components)
            Guard.Run(component, static (ticked, _) => ticked.Tick(), 0, app.Log);
    }

    public void Dispose()
    {
        app.Updating -= Tick;
        foreach (FrameworkComponent component in Enumerable.Reverse(components))
            Guard.Run(component, static (ended, _) => ended.OnShutdown(), 0, app.Log);
    }
}
