namespace Vornhald.UI;

/// <summary>Shows how far a load has come, in whole percent. The task ends when that much is seen.</summary>
public interface IUIProgress
{
    Task SetProgress(int progress);
}

/// <summary>Covers everything while a battle loads, and isn't kept for the next.</summary>
public abstract class LoadingUIForm : BaseUIForm, IUIProgress
{
    const int Order = 10_000;

    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => new() { Animated = false, OpenSound = null, CloseSound = null };

    public abstract Task SetProgress(int progress);

    /// <summary>The form lies above all others, whenever they were opened.</summary>
    protected override void OnSortOrderChanged(int sortOrder) => Canvas.SortingOrder = Order;

    public override void OnClose(Action? closeComplete)
    {
        base.OnClose(closeComplete);
        UIComponent.Current.Release(this);
    }
}
