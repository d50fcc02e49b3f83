namespace Vornhald.UI;

/// <summary>A form that fills the screen. The button in its upper bar leads back, and each opening makes it anew.</summary>
public abstract class PageUIForm : BaseUIForm
{
    [At("TopBar/Return")] Button m_ReturnButton;

    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    /// <summary>Nothing is under way that would be lost if it were made anew now.</summary>
    protected internal virtual bool IsIdle => !IsLeaving && !HasWindow && !SceneObject.GetAll<Button>().Any(static button => button.IsBusy);

    /// <summary>Whether a new day may make it anew: what is chosen or begun on it would be forgotten.</summary>
    protected internal virtual bool IsRenewable => IsIdle;

    /// <summary>Chooses what was chosen on the page of yesterday, whose place it takes.</summary>
    protected internal virtual void GoOnFrom(PageUIForm before) { }

    /// <summary>What the chosen one of several things wears.</summary>
    protected virtual string ChosenMark => "";
    /// <summary>Where keys go on from, if the page shows one of its things already.</summary>
    internal Selectable? Chosen => ChosenMark == ""
        ? null : SceneObject.GetAll<Button>().FirstOrDefault(thing => thing.Object.Find(ChosenMark) is { ActiveInTree: true });

    public override void OnInit()
    {
        base.OnInit();
        m_ReturnButton.Do(Close);
    }
}

/// <summary>A page that is always opened with something.</summary>
public abstract class PageUIForm<T> : PageUIForm, ITakes<T>
{
    public required T Given { get => As<T>(); init => UserData = value; }
}
