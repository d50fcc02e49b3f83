using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// A piece of behaviour or data on a scene object. Hooks come in this order: <see cref="OnCreate"/> inside the call
/// that adds it, <see cref="OnEnable"/>, <see cref="OnStart"/> before its first update, then <see cref="OnUpdate"/>
/// every frame, and at the end <see cref="OnDisable"/> and <see cref="OnDestroy"/>.
/// </summary>
public abstract class Component
{
    bool enabled = true;
    bool isRunning;

    public SceneObject Object { get; private set; } = null!;
    public bool IsDestroyed { get; private set; }
    internal bool HasStarted { get; private set; }
    public bool IsRunning => isRunning;

    public bool Enabled
    {
        get => enabled;
        set
        {
            enabled = value;
            Refresh();
        }
    }

    protected virtual void OnCreate() { }
    protected virtual void OnEnable() { }
    protected virtual void OnStart() { }
    protected virtual void OnUpdate() { }
    protected virtual void OnDisable() { }
    protected virtual void OnDestroy() { }

    internal void Attach(SceneObject owner)
    {
        Object = owner;
        OnCreate();
        Refresh();
    }

    /// <summary>Brings the running state in line with the switches of the component and its objects.</summary>
    internal void Refresh()
    {
        bool runs = enabled && !IsDestroyed && Object is { IsDestroyed: false, ActiveInTree: true };
        if (runs == isRunning)
            return;
        isRunning = runs;
        if (runs)
            OnEnable();
        else
            OnDisable();
    }

    internal void Start()
    {
        if (HasStarted || !isRunning)
            return;
        HasStarted = true;
        OnStart();
    }

    internal void Update() => OnUpdate();

    public void Destroy()
    {
        if (IsDestroyed)
            return;
        IsDestroyed = true;
        Refresh();
        Object.Forget(this);
        OnDestroy();
    }

    public override string ToString() => $"{GetType().Name} of {Object?.Path}";
}

public static class Liveness
{
    /// <summary>Destroyed counts as absent.</summary>
    public static bool IsAlive([NotNullWhen(true)] this Component? component) => component is { IsDestroyed: false };
    public static bool IsAlive([NotNullWhen(true)] this SceneObject? thing) => thing is { IsDestroyed: false };
}
