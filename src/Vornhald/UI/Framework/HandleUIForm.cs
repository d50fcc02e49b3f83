namespace Vornhald.UI;

/// <summary>How a form takes its place among the open ones.</summary>
public enum OpenMode
{
    /// <summary>The form comes on top; nothing else changes.</summary>
    Cover,
    /// <summary>Every other form that isn't locked closes first.</summary>
    CloseOther,
    /// <summary>The form on top closes, and comes back when this one closes.</summary>
    TopSwitch,
}

public enum UIFromStatus { None, Loading, Open, Close }

/// <summary>One form type in the pool: what was asked for, how far it is, and the form once it is loaded.</summary>
public sealed class HandleUIForm
{
    readonly List<Action<UIFormBase>> completions = [];

    public UIFromStatus Status { get; internal set; }
    public UIFormBase? UIFormBase { get; private set; }
    public OpenMode OpenMode { get; internal set; }
    public object? UserData { get; internal set; }
    /// <summary>The form that this one closed when it opened with <see cref="OpenMode.TopSwitch"/>.</summary>
    public HandleUIForm? SwitchHandleUIForm { get; internal set; }
    /// <summary>Why it can't be opened.</summary>
    public Exception? Failure { get; internal set; }
    /// <summary>Somebody has asked to see it.</summary>
    internal bool IsWanted { get; set; }
    internal CancellationTokenSource Loading { get; } = new();

    internal void OnComplete(Action<UIFormBase> action) => completions.Add(action);

    internal void Complete(UIFormBase form, object? userData)
    {
        UIFormBase = form;
        form.HandleUIForm = this;
        form.FormKey = form.GetType().FullName!;
        form.UserData = userData;
        form.OnInit();
        Action<UIFormBase>[] waiting = [.. completions];
        completions.Clear();
        foreach (Action<UIFormBase> action in waiting)
            action(form);
    }
}

/// <summary>Names the layout of a form whose class has another name.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class UIAssetNameAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
