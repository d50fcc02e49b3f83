namespace Vornhald.UI;

/// <summary>A part of a form, a cell of a list, or any widget made while the game runs.</summary>
public abstract class UIGroupBase : UIBase
{
    /// <summary>The form or group that holds this one as a field, or for which it was made. The first thing that it learns.</summary>
    public UIBase Parent { get; private set; } = null!;

    public virtual void BindParent(UIBase parent) => Parent = parent;

    public override void OnInit()
    {
        base.OnInit();
        InitSubUIGroup();
    }

    public override void OnUpdate() => UpdateSubUIGroup();
    public virtual void OnFormOpen() { }

    public virtual void Open()
    {
        SceneObject.Active = true;
        OnOpen();
    }

    public virtual void Close(Action? closeComplete = null)
    {
        SceneObject.Active = false;
        closeComplete?.Invoke();
        OnClose();
    }

    protected virtual void OnOpen() { }
    protected virtual void OnClose() { }
}
