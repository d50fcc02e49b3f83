namespace Vornhald.UI;

/// <summary>
/// From every page and window of the tavern one press leads to the map. It leaves what lies between as Escape does, so it isn't
/// there while something has to be watched, chosen or learnt first.
/// </summary>
public sealed class WayOut : UIGroupBase
{
    const float LookAgainAfter = 0.15f, Patience = 0.5f, FadeSeconds = 0.15f;
    /// <summary>The place of the button: beside the way back of a page, also over its windows, or in the corner.</summary>
    const float BesideWayBack = 142, Corner = 28, WidestShape = 16 / 9f;

    [At("Canvas/Door")] CanvasGroup m_DoorCanvasGroup;
    Button m_GoOutButton;
    RectTransform m_WordsRectTransform;
    float untilLook, blocked;

    /// <summary>Somebody at home reads or does something.</summary>
    static bool IsBusyAtHome => UIComponent.Current.Top is not (null or BeginnerUIForm) && !IsOut(UIComponent.Current.Top)
        && UIComponent.Current.GetAll() is not [HallUIForm, UniversalDialogUIForm]; // a question in the hall itself, which has its own way out
    /// <summary>Whether he is on his way already, since some other press may have sent him into the night.</summary>
    static bool IsOut(UIFormBase form) => form is HallUIForm or MapUIForm || GameHost.Current.Hall == null;

    public override void OnInit()
    {
        base.OnInit();
        m_GoOutButton.Do(GoOut);
        Show(false);
    }

    /// <summary>Where pages begin.</summary>
    static float Edge => UiRoot.IsBroad ? (UiRoot.CanvasSize.X - UiRoot.BroadPage) / 2 : 0;
    static bool IsWayBackThere => UIComponent.Current.WayBack is { } back && back.X - Edge is > 0 and < BesideWayBack
        && back.Y > UiRoot.CanvasSize.Y - BesideWayBack || UIComponent.Current.GetAll().Any(static form => form.SceneObject.Find("TopBar") != null);
    /// <summary>How far beyond the canvas instruments stand.</summary>
    internal static float Aside => Math.Max(0, (Math.Min(UiRoot.Shown.Width, UiRoot.CanvasSize.Y * WidestShape) - UiRoot.CanvasSize.X) / 2);

    static Task GoOut() => GoTo(typeof(MapOverseaUIForm));

    /// <summary>Leads to a screen from whatever page of the tavern the player reads.</summary>
    internal static async Task GoTo(Type screen)
    {
        do
        {
            await Wait.Frame(); // in which the hero may have reached a sign
            await Wait.Until(static () => !UIComponent.Current.IsBetweenForms); // a page that comes only now was asked for before
            if (!await UIComponent.Current.GoBackTo(IsOut))
                return;
        }
        while (UIComponent.Current is { Top: HallUIForm, IsBetweenForms: true }); // a page that went had something more to show
        if (UIComponent.Current.Top is not HallUIForm)
            return;
        if (screen == typeof(MapOverseaUIForm))
            await HallUIForm.GoOut();
        else
            GameHost.Current.Hall?.GoTo(screen);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        m_WordsRectTransform.Object.Active = m_GoOutButton.IsHovered;
        if (App.Current.Input.Keys.Exists(static key => key is { Key: Key.N, IsDown: true, IsRepeat: false }) && !UiRoot.Current.Pointer.Focus.IsAlive()
            && (IsBusyAtHome || UIComponent.Current.Top is HallUIForm or UniversalDialogUIForm or MapUIForm { IsLeaving: true }))
        {
            m_GoOutButton.Invoke();
        }
        if ((untilLook -= Time.UnscaledDelta) > 0)
            return;
        untilLook = LookAgainAfter;
        bool isWanted = IsBusyAtHome;
        blocked = !isWanted || UIComponent.Current.CanGoBack ? 0 : blocked + LookAgainAfter; // from one page to the next there is no way for a moment
        if (isWanted && UIComponent.Current.CanGoBack) // it doesn't come under a second press on the way back of a page that leaves
        {
            float x = IsWayBackThere ? Edge + BesideWayBack : Corner - Aside;
            m_DoorCanvasGroup.Rect.AnchoredPosition = m_DoorCanvasGroup.Rect.AnchoredPosition with { X = x };
        }
        Show(isWanted && blocked < Patience);
    }

    void Show(bool isThere)
    {
        if (m_DoorCanvasGroup.Interactable == isThere)
            return;
        m_DoorCanvasGroup.Interactable = m_DoorCanvasGroup.BlocksRaycasts = isThere;
        m_DoorCanvasGroup.Fade(isThere ? 1 : 0, FadeSeconds).Forget();
    }
}
