namespace Vornhald.UI;

// Closed forms wait for their next opening; released ones are gone.
public sealed partial class UIComponent
{
    public void Close<T>(Action? onClosed = null, bool ignoreOpenMode = false, bool ignoreLock = false)
        where T : UIFormBase => Close(typeof(T), onClosed, ignoreOpenMode, ignoreLock);

    public void Close(UIFormBase form, Action? onClosed = null, bool ignoreOpenMode = false,
        bool ignoreLock = false) => Close(form.GetType(), onClosed, ignoreOpenMode, ignoreLock);

    public void Close(Type type, Action? onClosed = null, bool ignoreOpenMode = false, bool ignoreLock = false)
    {
        if (!pool.TryGetValue(type, out HandleUIForm? handle))
            return;
        if (handle.Status == UIFromStatus.Loading)
        {
            handle.Loading.Cancel();
            RemoveFromPool(type);
            handle.Status = UIFromStatus.Close;
        }
        stack.Close(handle, ignoreOpenMode, ignoreLock);
        onClosed?.Invoke();
    }

    public void Release<T>() where T : UIFormBase => Release(typeof(T));
    public void Release(UIFormBase form) => Release(form.GetType());

    /// <summary>Throws a form away. The next opening makes a new one.</summary>
    public void Release(Type type)
    {
        if (!pool.TryGetValue(type, out HandleUIForm? handle))
            return;
        handle.Loading.Cancel();
        if (handle.UIFormBase is { } form)
        {
            stack.Forget(handle);
            form.Release();
            form.OnDispose();
            form.SceneObject.Destroy();
        }
        RemoveFromPool(type);
    }

    /// <summary>Escape would do something now.</summary>
    public bool CanGoBack => keys.WayBack != null;
    /// <summary>The place of the button that Escape presses.</summary>
    internal Vector2? WayBack => keys.WayBack?.Rect.Center;

    /// <summary>
    /// Goes back as Escape does, until such a form lies on top. False where something has to be watched first, or where leaving
    /// asks a question.
    /// </summary>
    public async Task<bool> GoBackTo(Func<UIFormBase, bool> isThere)
    {
        const float Patience = 1;
        bool wasAsked = Top is UniversalDialogUIForm;
        for (float waited = 0; waited < Patience; waited += Time.UnscaledDelta)
        {
            if (Top is { } top && isThere(top))
                return true;
            if (Top is UniversalDialogUIForm && !wasAsked)
                return false;
            wasAsked &= Top is UniversalDialogUIForm;
            if (keys.WayBack?.Press() == true)
                waited = 0;
            await Wait.Frame();
        }
        return false;
    }

    public void CloseAll(bool ignoreLock = false)
    {
        foreach (Type type in poolOrder.AsEnumerable().Reverse().ToArray())
        {
            if (!pool.TryGetValue(type, out HandleUIForm? handle) || handle == stack.Mask || !Yields(handle, ignoreLock))
                continue;
            Close(type, ignoreOpenMode: true, ignoreLock: ignoreLock);
            handle.SwitchHandleUIForm = null;
        }
    }

    public void ReleaseAll(bool ignoreLock = false)
    {
        foreach (Type type in poolOrder.AsEnumerable().Reverse().ToArray())
        {
            if (!pool.TryGetValue(type, out HandleUIForm? handle) || handle == stack.Mask || !Yields(handle, ignoreLock))
                continue;
            Release(type);
        }
    }

    static bool Yields(HandleUIForm handle, bool ignoreLock) => ignoreLock || handle.UIFormBase is not { Lock: true };
}
