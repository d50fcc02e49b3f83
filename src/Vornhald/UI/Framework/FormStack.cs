namespace Vornhald.UI;

/// <summary>
/// The open forms, from the lowest to the highest. Closed ones wait on a stand-by for their next opening; some come back by
/// themselves, when the form closes that took their place.
/// </summary>
sealed class FormStack(SceneObject root, SceneObject standBy)
{
    readonly List<HandleUIForm> open = [], switched = [];

    public IReadOnlyList<HandleUIForm> Open => open;
    public HandleUIForm? Top => open.Count > 0 ? open[^1] : null;
    public SceneObject Root => root;
    public SceneObject StandBy => standBy;
    /// <summary>What dims everything below the highest form that needs it.</summary>
    public HandleUIForm? Mask { get; set; }

    public void Add(HandleUIForm handle)
    {
        handle.Status = UIFromStatus.Open;
        if (handle.OpenMode == OpenMode.TopSwitch && Top is { } top)
        {
            handle.SwitchHandleUIForm = top;
            switched.Add(top);
            Close(top, ignoreOpenMode: true);
        }
        else if (handle.OpenMode == OpenMode.CloseOther)
        {
            for (int i = open.Count - 1; i >= 0; i--)
            {
                if (i < open.Count)
                    Close(open[i]);
            }
        }
        Append(handle);
    }

    /// <summary>A form that would come back later is opened itself: whatever has taken its place goes.</summary>
    public bool TakeBack(HandleUIForm handle)
    {
        int place = switched.IndexOf(handle);
        if (place < 0)
            return false;
        switched.RemoveRange(place, switched.Count - place);
        if (Top is { } top)
        {
            top.SwitchHandleUIForm = null;
            Close(top);
        }
        handle.Status = UIFromStatus.Open;
        Append(handle);
        return true;
    }

    void Append(HandleUIForm handle)
    {
        open.Add(handle);
        handle.UIFormBase!.SceneObject.SetParent(root);
        PlaceMask();
        for (int i = 0; i < open.Count; i++)
            open[i].UIFormBase!.SortOrderChange(i);
    }

    /// <summary>Directly below the highest form that needs it, and gone with the last one.</summary>
    void PlaceMask()
    {
        if (Mask?.UIFormBase is not { } form)
            return;
        bool wasOpen = open.Remove(Mask);
        int place = open.FindLastIndex(static handle => handle.UIFormBase!.NeedMask);
        if (place >= 0)
        {
            open.Insert(place, Mask);
            form.SceneObject.SetParent(root);
            if (!wasOpen)
                form.OnReopen();
        }
        else if (wasOpen)
        {
            form.SceneObject.SetParent(standBy);
        }
    }

    public void Close(HandleUIForm handle, bool ignoreOpenMode = false, bool ignoreLock = false)
    {
        if (handle.Status != UIFromStatus.Open || handle.UIFormBase!.Lock && !ignoreLock)
            return;
        handle.UIFormBase.OnClose(null);
        Remove(handle);
        if (!ignoreOpenMode && handle.OpenMode == OpenMode.TopSwitch
            && handle.SwitchHandleUIForm is { Status: UIFromStatus.Close, UIFormBase: { SceneObject.IsDestroyed: false } form } before)
        {
            before.Status = UIFromStatus.Open;
            Append(before);
            form.UserData = before.UserData;
            form.OnReopen();
            switched.RemoveAll(other => other == before);
        }
        handle.Status = UIFromStatus.Close;
    }

    void Remove(HandleUIForm handle)
    {
        open.Remove(handle);
        if (handle.UIFormBase!.SceneObject.IsAlive())
            handle.UIFormBase.SceneObject.SetParent(standBy);
        if (handle.UIFormBase.NeedMask)
            PlaceMask();
    }

    /// <summary>Forgets a form that is gone for good, whether it was closed before or not.</summary>
    public void Forget(HandleUIForm handle)
    {
        switched.Remove(handle);
        Remove(handle);
    }
}
