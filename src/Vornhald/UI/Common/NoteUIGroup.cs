using SkiaSharp;

namespace Vornhald.UI;

/// <summary>
/// A note at the right edge. It lies where it hides least of what one reads or presses, looks for another place when that
/// changes, and gives way to a pointer that wants what is below it.
/// </summary>
public abstract class NoteUIGroup : UIGroupBase
{
    const float Edge = 12, LookAgainAfter = 0.5f, MoveSeconds = 0.2f, HeroRoom = 400;

    protected RectTransform m_ToastRectTransform;
    float untilLook;
    Vector2 mouse;

    protected abstract float InX { get; }
    /// <summary>How far below the upper edge it lies where it has the choice.</summary>
    protected abstract float UsualTop { get; }
    /// <summary>The lowest end that it may have.</summary>
    protected virtual float Lowest => UiRoot.CanvasSize.Y - Edge;

    /// <summary>Those that are on the screen, and be it with an edge.</summary>
    internal static IEnumerable<NoteUIGroup> Seen => new NoteUIGroup?[]
    {
        UIComponent.Current.GetOverlay<RightTips>(), UIComponent.Current.GetOverlay<TopTips>(),
    }.OfType<NoteUIGroup>().Where(static note => UiRoot.Shown.IntersectsWith(ScreenSpace.Area(note.m_ToastRectTransform)));

    /// <summary>Makes the note as wide as its words and what stands besides, up to a limit.</summary>
    protected void Fit(float words, float besides, float widest) =>
        m_ToastRectTransform.SizeDelta = m_ToastRectTransform.SizeDelta with { X = Math.Min(widest, words + besides) };

    /// <summary>How far below the upper edge there is room for it now.</summary>
    protected float FindRoom()
    {
        (untilLook, mouse) = (LookAgainAfter, App.Current.Input.Mouse);
        return FindRoom(Taken());
    }

    List<SKRect> Taken()
    {
        UIFormBase? top = UIComponent.Current.Top;
        List<SKRect> taken = top == null ? [] : ScreenSpace.Taken(top.SceneObject);
        if (top is HallUIForm && GameHost.Current.Hall is { } hall)
            taken.AddRange(ScreenSpace.Taken(hall.SceneObject));
        if (top is ResultUIForm) // he has earned to be seen
            taken.AddRange(top.SceneObject.GetAll<Figure>().Select(static hero => ScreenSpace.Area(hero.Rect())));
        if (top is BeginnerUIForm lesson)
            taken.Add(lesson.Sheet);
        if (top is BattleInfoUIForm)
            taken.Add(SKRect.Inflate(SKRect.Create(UiRoot.CanvasSize.X / 2, UiRoot.CanvasSize.Y / 2, 0, 0), HeroRoom, HeroRoom));
        return taken;
    }

    /// <summary>Where it lies once it has slid in, so far below the upper edge.</summary>
    SKRect At(float top)
    {
        float right = ScreenSpace.Area(m_ToastRectTransform.Object.Parent!.Rect()).Right + InX;
        return SKRect.Create(right - m_ToastRectTransform.Size.X, top, m_ToastRectTransform.Size.X, m_ToastRectTransform.Size.Y);
    }

    float FindRoom(List<SKRect> taken) => ScreenSpace.FindRoom(At(UsualTop), Edge, Lowest, taken);

    /// <summary>While it is shown. False when it should go.</summary>
    protected bool KeepsClear()
    {
        if (IsInTheWay())
            return false;
        if ((untilLook -= Time.UnscaledDelta) > 0)
            return true;
        untilLook = LookAgainAfter;
        List<SKRect> taken = Taken();
        float top = -m_ToastRectTransform.AnchoredPosition.Y, better = FindRoom(taken);
        bool hasOutgrown = At(top).Bottom > Lowest; // more words have made it higher
        if (hasOutgrown || ScreenSpace.Hidden(At(better), taken) < ScreenSpace.Hidden(At(top), taken) / 2)
            m_ToastRectTransform.Move(new Vector2(InX, -better), MoveSeconds).Forget();
        return true;
    }

    /// <summary>A pointer that has rested since before has only pressed what the note answers to.</summary>
    bool IsInTheWay()
    {
        Vector2 now = App.Current.Input.Mouse;
        if (now == mouse || !ScreenSpace.Area(m_ToastRectTransform).Contains(now.X, UiRoot.CanvasSize.Y - now.Y))
            return false;
        SceneObject? below = UiRoot.Current.Pointer.Hit(now);
        while (below != null && below.Get<Selectable>() == null)
            below = below.Parent;
        return below?.Get<Selectable>() is { CanPress: true };
    }
}
