namespace Vornhald.UI;

/// <summary>
/// One message with its buttons. Creating it opens the dialog; while another one is open it waits for its turn. What is
/// added before it shows is added in the same order when it does.
/// </summary>
public sealed class UniversalDialogData
{
    readonly List<Action<UniversalDialogUIForm>> waiting = [];
    UniversalDialogUIForm? form;

    UniversalDialogData(string title, string? content, DialogThing? thing) => (Title, Content, Thing) = (title, content, thing);

    public string Title { get; }
    public string? Content { get; }
    /// <summary>What the dialog describes instead of a text.</summary>
    public DialogThing? Thing { get; }

    public static UniversalDialogData Create(string title, string content) => Show(new(title, content, null));
    public static UniversalDialogData Create(string title, DialogThing thing) => Show(new(title, null, thing));

    static UniversalDialogData Show(UniversalDialogData dialog)
    {
        UIComponent.Current.Dialogs.Add(dialog);
        return dialog;
    }

    /// <summary>Nobody has seen it yet.</summary>
    internal bool IsComing => waiting.Count > 0;
    /// <summary>Whether the dialog shows, or waits for its turn.</summary>
    public bool IsOpen => UIComponent.Current.Dialogs.Has(this);

    internal void Shown(UniversalDialogUIForm shown)
    {
        form = shown;
        foreach (Action<UniversalDialogUIForm> action in waiting)
            action(shown);
        waiting.Clear();
    }

    /// <summary>Ends the dialog. Nothing can be added to it any more.</summary>
    internal void Gone() => form = null;

    UniversalDialogData Do(Action<UniversalDialogUIForm> action)
    {
        if (form != null)
            action(form);
        else
            waiting.Add(action);
        return this;
    }

    /// <summary>The first button is the main action; its handler runs when the dialog is gone.</summary>
    public UniversalDialogData AddBtn(string label, Action? onClick = null, bool interactable = true) =>
        AddBtn(label, onClick, null, interactable);

    public UniversalDialogData AddBtn(string label, Action? onClick, string? subLabel, bool interactable = true) =>
        Do(shown => shown.AddBtn(label, onClick, subLabel, interactable));

    /// <param name="isMain">Whoever presses without looking cancels.</param>
    public UniversalDialogData AddCancelBtn(Action? onClick = null, bool isMain = false) => Do(shown => shown.AddCancelBtn(onClick, isMain));

    /// <summary>Can be pressed only after some seconds.</summary>
    public UniversalDialogData AddWarningBtn(string label, Action? onClick, float countDown) =>
        Do(shown => shown.AddWarningButton(label, onClick, countDown));

    public UniversalDialogData AddOkBtn(Action? onClick = null) =>
        AddBtn(Ls("OK"), onClick);

    public UniversalDialogData SetADButton(string label, Action? onClick, bool showAdIcon = true) =>
        Do(shown => shown.SetAdButton(label, onClick, showAdIcon));

    /// <summary>Keeps the dialog above all forms that lie lower, also those that open later.</summary>
    public UniversalDialogData SetOrderLayer(int order) => Do(shown => shown.SetOrderLayer(order));
}

/// <summary>Dialogs come one after another, so that none swallows another's text or buttons.</summary>
sealed class DialogQueue
{
    readonly Queue<UniversalDialogData> waiting = [];
    UniversalDialogData? shown;

    public void Add(UniversalDialogData dialog)
    {
        if (dialog.Thing != null && IsComing(null, dialog.Thing))
            return;
        waiting.Enqueue(dialog);
        if (!IsShowing)
            ShowNext();
    }

    /// <summary>Whether it still loads: whoever presses once more meanwhile is asked once.</summary>
    public bool IsComing(string? content, DialogThing? thing = null) =>
        IsShowing && shown!.IsComing && shown.Content == content && shown.Thing == thing;

    public bool Has(UniversalDialogData dialog) => waiting.Contains(dialog) || shown == dialog && IsShowing;

    /// <summary>Whoever closed all screens while the form was still loading has taken it away without a word.</summary>
    bool IsShowing => shown != null && UIComponent.Current.UIFormsPool.ContainsKey(typeof(UniversalDialogUIForm));

    public async Task Closed()
    {
        UniversalDialogData? ended = shown;
        ended?.Gone();
        await Wait.Frame(); // until the form can be opened again
        if (shown != ended)
            return;
        shown = null;
        ShowNext();
    }

    void ShowNext()
    {
        if (!waiting.TryDequeue(out UniversalDialogData? next))
            return;
        shown = next;
        UniversalDialogUIForm.Open(next, OpenMode.Cover, next.Shown);
    }
}
