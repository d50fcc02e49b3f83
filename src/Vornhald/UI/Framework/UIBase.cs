namespace Vornhald.UI;

/// <summary>
/// The logic of a piece of interface. Fields named after children of the layout are bound by name, and everything that
/// it loaded or registered goes with it.
/// </summary>
public abstract class UIBase
{
    readonly List<IDisposable> disposables = [];
    readonly List<UIGroupBase> subGroups = [];
    protected IReadOnlyList<UIGroupBase> SubGroups => subGroups;
    /// <summary>What it was opened or made with. <see cref="ITakes{T}"/> says what that can be.</summary>
    protected internal object? UserData { get; set; }

    /// <summary>Content can name a form that needs more than its name.</summary>
    private protected T As<T>() => UserData is T given ? given
        : throw new InvalidOperationException($"{GetType().Name} takes a {typeof(T).Name}, and was given {UserData ?? "nothing"}.");
    /// <summary>Made for this widget, and released with it.</summary>
    internal List<UIGroupBase> Spawned { get; } = [];

    public SceneObject SceneObject { get; private set; } = null!;
    public RectTransform Transform { get; private set; } = null!;
    /// <summary>Ends with the widget: for work that must not outlive it.</summary>
    public CancellationToken Released => released.Token;
    readonly Lifetime released = new();

    public virtual void BindSceneObject(SceneObject sceneObject)
    {
        SceneObject = sceneObject;
        Transform = sceneObject.Rect();
        InstallField();
    }

    /// <summary>Finds sub-panels first, then widgets, base class first. Override it for what names can't tell.</summary>
    protected virtual void InstallField() => UIBinding.Install(this, subGroups);

    public virtual void InitSubUIGroup()
    {
        foreach (UIGroupBase group in subGroups)
            group.OnInit();
    }

    public virtual void UpdateSubUIGroup()
    {
        for (int i = 0; i < subGroups.Count; i++)
            subGroups[i].OnUpdate();
    }

    public virtual void OpenSubUIGroup()
    {
        foreach (UIGroupBase group in subGroups)
            group.OnFormOpen();
    }

    public virtual void DisposeSubUIGroup()
    {
        foreach (UIGroupBase group in subGroups)
            group.Release();
    }

    public virtual void OnInit() { }
    public virtual void OnUpdate() { }
    protected virtual void OnRelease() { }

    /// <summary>Listens for as long as the widget is there.</summary>
    public void RegisterUIMessageReceiver(UIMessage message, Action receiver)
    {
        UIComponent.Current.Messages.Add(message, receiver);
        ListenUntilReleased(message, receiver);
    }

    public void RegisterUIMessageReceiver<T>(UIMessage<T> message, Action<T> receiver)
    {
        UIComponent.Current.Messages.Add(message, receiver);
        ListenUntilReleased(message, receiver);
    }

    void ListenUntilReleased(object message, Delegate receiver)
    {
        UIMessages messages = UIComponent.Current.Messages;
        WhenReleased(() => messages.Remove(message, receiver));
    }

    /// <summary>A text that the content names. An empty reference is an empty text.</summary>
    protected static string Text(LocalizedString text, params ReadOnlySpan<object?> arguments) =>
        text.Of(UIComponent.Current.Texts, arguments);

    /// <summary>Writes texts now, and anew whenever the player chooses another language.</summary>
    protected void InEachLanguage(Action write)
    {
        TextTables tables = UIComponent.Current.Texts;
        write();
        tables.Changed += write;
        WhenReleased(() => tables.Changed -= write);
    }

    /// <summary>Ends a subscription, or whatever else lasts as long as the widget, when that is released.</summary>
    protected void WhenReleased(Action end) => Released.Register(end);

    /// <summary>A loaded asset goes with the widget.</summary>
    public T AddDependency<T>(T dependency) where T : IDisposable
    {
        disposables.Add(dependency);
        return dependency;
    }

    /// <summary>What it loaded and spawned is gone, and so is whatever it was still waiting for.</summary>
    public void Release()
    {
        released.End();
        DisposeSubUIGroup();
        foreach (UIGroupBase group in Spawned.ToArray())
            UIGroups.Release(group);
        foreach (IDisposable dependency in disposables)
            dependency.Dispose();
        disposables.Clear();
        OnRelease();
    }
}
