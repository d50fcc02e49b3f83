using SkiaSharp;

namespace Vornhald.UI;

// The buttons of the hall: a line each in its layout. One whose screen doesn't exist isn't there.
public sealed partial class HallUIForm
{
    const float MenuSeconds = 0.3f;
    const float MenuGap = 18, MenuTop = 122;
    /// <summary>What is new tonight comes after all else is there, so that it is seen.</summary>
    const float NewAfter = 0.5f, NewSeconds = 0.3f;

    Button m_MenuButton;
    Button m_QuitButton;
    RectTransform m_DebugAreaRectTransform;
    RectTransform m_RecommandAreaRectTransform;
    RectTransform m_NoviceGuidanceAreaRectTransform;
    RectTransform m_FirstWeekAreaRectTransform;
    RectTransform m_PassAreaRectTransform;
    [At("ButtonPanel/Corner/MenuArea/DropDown")] LayoutGroup m_DropDownLayoutGroup;
    [At("ButtonPanel/Corner/MenuArea/DropDown")] CanvasGroup m_DropDownCanvasGroup;
    [At("ButtonPanel/Corner/MenuArea/DropDown")] SpriteList m_MenuSprites;
    [At("ButtonPanel/Corner/MenuArea/Menu/Icon")] Image m_MenuIconImage;
    [At("ButtonPanel/Bottom")] RectTransform m_BottomRectTransform;
    bool isMenuOpen;
    /// <summary>What he gets on another screen may open one of them before his next night, as a ticket for crates does.</summary>
    readonly List<Door> closed = [];

    internal override SceneObject? Asking => isMenuOpen ? m_MenuButton.Object.Parent : null;

    void BindButtons()
    {
        closed.AddRange(SceneObject.GetAll<Door>());
        closed.ForEach(static door => door.Place.Active = false);
        OpenDoors();
        m_DebugAreaRectTransform.Object.Active = ChannelSetting.Current.BuildForTest;
        m_RecommandAreaRectTransform.Object.Active = ChannelSetting.Current.Recommendations;
        RegisterUIMessageReceiver(TavernNews.GuidanceEnded, () =>
        {
            m_NoviceGuidanceAreaRectTransform.Object.Active = false;
            RightTips.Tell(Ls("Guidance.Over")); // else the page closes as soon as it opens, and nobody knows why
        });
        m_MenuButton.Click += () => OpenMenu(!isMenuOpen);
        m_QuitButton.Do(UIComponent.AskToQuit);
        OpenMenu(false, 0);
    }

    void OpenDoors()
    {
        foreach (Door door in closed.Where(static door => door.IsThere && Openings.IsOpen(door.Screen)).ToArray())
        {
            closed.Remove(door);
            door.Place.Active = true;
            if (!Openings.IsNew(door.Screen))
                continue;
            door.Object.Rect().Scale = Vector2.Zero; // not its place, or the others would have to move
            door.Object.Rect().Zoom(1, NewSeconds, Ease.BackOut, NewAfter).Forget();
        }
        m_BottomRectTransform.Object.Active = m_BottomRectTransform.Object.Find("Entries")!.Children.Any(static entry => entry.Active);
        m_NoviceGuidanceAreaRectTransform.Object.Active &= !Account.Instance.NoviceGuidanceTaskData.IsCompleteAllTask;
        ShowSeason();
        m_FirstWeekAreaRectTransform.Object.Active &= !NoviceTaskUIForm.IsOver
            && !Openings.IsOpen<PassOverSeaUIForm>(); // then it stands among the events
    }

    void ShowSeason() => m_PassAreaRectTransform.Object.Active = Openings.IsOpen<PassOverSeaUIForm>() && PassOverSeaUIForm.Current != null;

    /// <summary>Whoever goes on with something else is done with the menu.</summary>
    void LeaveMenu()
    {
        if (UIComponent.Current.Top != this)
            OpenMenu(false, 0);
        else if (App.Current.Input.Pointers.Any(static pointer => pointer.Phase == PointerPhase.Up
            && UiRoot.Current.Pointer.Hit(pointer.Position)?.Path.Contains("/MenuArea/", StringComparison.Ordinal) != true))
        {
            OpenMenu(false);
        }
    }

    void OpenMenu(bool open, float seconds = MenuSeconds)
    {
        isMenuOpen = open;
        m_MenuButton.Object.Tag = open ? "back" : ""; // Escape closes it first
        if (seconds > 0)
            Sounds.Play(open ? "event:/UI/Button/Button-Close" : "event:/UI/Button/Button-Open");
        m_MenuIconImage.Sprite = m_MenuSprites.Sprites[open ? 1 : 0];
        m_DropDownCanvasGroup.Interactable = m_DropDownCanvasGroup.BlocksRaycasts = open;
        m_DropDownCanvasGroup.Fade(open ? 1 : 0, seconds).Forget();
        float gap = m_DropDownLayoutGroup.Spacing.Y, top = m_DropDownLayoutGroup.Padding.Top;
        float toGap = open ? MenuGap : -104, toTop = open ? MenuTop : 0;
        Tween.Run(m_DropDownLayoutGroup, nameof(OpenMenu), 0, 1, seconds, share =>
        {
            m_DropDownLayoutGroup.Spacing = new Vector2(0, gap + (toGap - gap) * share);
            m_DropDownLayoutGroup.Padding = new SKRect(0, top + (toTop - top) * share, 0, 0);
        }).Forget();
    }
}
