namespace Vornhald.UI;

/// <summary>A page that <see cref="UIComponent"/> opens and closes.</summary>
public abstract class UIFormBase : UIBase, IDisposable
{
    public Canvas Canvas { get; private set; } = null!;
    public HandleUIForm HandleUIForm { get; internal set; } = null!;
    public string FormKey { get; internal set; } = "";
    /// <summary>Dims what lies below.</summary>
    public bool NeedMask { get; set; }
    /// <summary>Stays open when others are closed around it.</summary>
    public bool Lock { get; set; }
    /// <summary>Whether Escape means only this form, not those below.</summary>
    public virtual bool CoversOthers => true;
    /// <summary>Within what the arrow keys choose. Null where they steer the hero.</summary>
    internal virtual SceneObject? Asking => CoversOthers ? SceneObject : null;
    /// <summary>Whether a window of its own lies over the rest.</summary>
    internal bool HasWindow => SubGroups.Any(static group => group is WindowUIGroup && group.SceneObject.ActiveInTree);
    /// <summary>Whether Escape leads home from here.</summary>
    public virtual bool IsOutermost => false;

    /// <summary>What an arrow to the left or right presses as long as the keys have chosen nothing. Null where they begin to choose then.</summary>
    internal virtual Button? Beside(float side) => null;

    public override void OnInit()
    {
        base.OnInit();
        Canvas = SceneObject.GetOrAdd<Canvas>();
        Canvas.OverrideSorting = true;
        InitSubUIGroup();
    }

    public override void OnUpdate() => UpdateSubUIGroup();

    public virtual void OnOpen()
    {
        SetActive(true);
        OpenSubUIGroup();
    }

    public virtual void OnReopen() => OnOpen();
    public virtual void SetActive(bool active) => SceneObject.Active = active;

    public virtual void OnClose(Action? closeComplete)
    {
        if (SceneObject.IsAlive())
            SetActive(false);
        closeComplete?.Invoke();
    }

    public void SortOrderChange(int order)
    {
        Canvas.SortingOrder = order * 100;
        OnSortOrderChanged(order * 100);
    }

    protected virtual void OnSortOrderChanged(int sortOrder) { }
    public virtual void OnDispose() { }

    public void Dispose()
    {
        Release();
        OnDispose();
        GC.SuppressFinalize(this);
    }
}
