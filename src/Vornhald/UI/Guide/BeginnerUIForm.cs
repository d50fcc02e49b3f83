using SkiaSharp;

namespace Vornhald.UI;

/// <param name="Group">Under which its steps are reported; an invitation isn't.</param>
public sealed record Lecture(IReadOnlyList<LessonStep> Steps, string Group = "");

/// <summary>
/// Dims all but one thing and says a few words about it, step by step. Any press goes on, and so does Escape, so that a lesson
/// never holds anybody.
/// </summary>
public sealed class BeginnerUIForm : BaseUIForm<Lecture>
{
    /// <summary>Whoever was just pressing something reads first.</summary>
    const float ReadSeconds = 0.5f;

    LessonUIGroup m_Lesson;
    Button m_GoOnButton;
    Lecture lecture = new([]);
    int next;

    protected override bool EnableVolume => true;
    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => new() { Animated = false, OpenSound = null, CloseSound = null, Release = true };

    /// <summary>The sheet on which the words stand.</summary>
    internal SKRect Sheet => m_Lesson.Sheet;

    public override void OnInit()
    {
        base.OnInit();
        m_GoOnButton.Do(GoOn);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        lecture = Given;
        GoOn().Forget();
    }

    async Task GoOn()
    {
        if (next > 0 && lecture.Group != "")
            Reports.CompleteGuide(lecture.Group, next, ifSkip: false);
        if (next > 0 && lecture.Steps[next - 1] is { Presses: true } done)
            LessonUIGroup.Find(done.Target)?.Object.Get<Button>()?.Press();
        if (next >= lecture.Steps.Count)
        {
            await Close();
            return;
        }
        LessonStep step = lecture.Steps[next++];
        if (step.Gifts.Count > 0)
        {
            Claim.Pay(step.Gifts, popup: false);
            SendUIMessage(UIMessageKey.LessonGift);
        }
        m_Lesson.Show(step);
        await Wait.Seconds(ReadSeconds, Released);
    }
}

/// <summary>One thing in the light, and what there is to say about it.</summary>
public sealed class LessonUIGroup : UIGroupBase
{
    const float CloseInSeconds = 0.35f, Margin = 12, Gap = 40;

    RectTransform m_FocusRectTransform;
    [At("pic3")] RectTransform m_WordsRectTransform;
    [At("pic3/Figure")] Image m_FigureImage;
    [At("pic3/Paper")] RectTransform m_PaperRectTransform;
    [At("pic3/Title")] RichText m_TitleRichText;
    [At("pic3/Words")] RichText m_WordsRichText;

    /// <summary>Nobody is on the screen twice: whoever speaks here has left his seat, or his place below a page.</summary>
    readonly List<CanvasGroup> away = [];
    /// <summary>The figures who keep the page company. None of them speaks below the captain's words.</summary>
    SceneObject[] hosts = [];
    string name = "";
    RectTransform? target;

    public SKRect Sheet => ScreenSpace.Area(m_PaperRectTransform);

    void TakeFromSeat()
    {
        string speaker = NameOf(m_FigureImage.Sprite?.Address);
        foreach (SceneObject thing in UiRoot.Current.Object.Descendants().Where(thing => thing != m_FigureImage.Object && thing.ActiveInTree
            && NameOf(thing.Parent?.Name == "Host" ? thing.Get<Image>()?.Sprite?.Address : thing.Get<Figure>()?.Drawing) == speaker)) // not his portrait
        {
            Hide(thing.Parent is { Name: "Host" } host ? host.Children : [thing]);
        }

        static string NameOf(string? address) => address?.Split('@')[0].Split('/')[^1] ?? "";
    }

    void Hide(IReadOnlyList<SceneObject> things)
    {
        foreach (CanvasGroup seen in things.Select(static thing => thing.GetOrAdd<CanvasGroup>()).Where(static seen => seen.Alpha == 1))
        {
            seen.Alpha = 0;
            away.Add(seen);
        }
    }

    protected override void OnRelease() => away.ForEach(static seen => seen.Alpha = 1);

    public void Show(LessonStep step)
    {
        TakeFromSeat();
        m_TitleRichText.Text = Text(step.Title);
        m_WordsRichText.Text = Text(step.Words);
        (name, target) = (step.Target, Find(step.Target));
        hosts = [.. UiRoot.Current.Object.Descendants().Where(static thing => thing is { Name: "Host", ActiveInTree: true })];
        Place();
        m_FocusRectTransform.Scale = new Vector2(1.5f);
        m_FocusRectTransform.Zoom(1, CloseInSeconds).Forget();
        Sounds.Play(Sounds.Tab);
    }

    /// <summary>The thing may still be on its way to its place, and the window may change.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        target ??= Find(name);
        Place();
    }

    void Place()
    {
        if (target is { Object.ActiveInTree: false })
            target = null;
        Vector2 canvas = UiRoot.CanvasSize, words = m_WordsRectTransform.SizeDelta, at = new(0, canvas.Y / 3);
        SKRect light = SKRect.Create(canvas.X / 2, 3 * canvas.Y, 0, 0); // without a target the sheets lie far below the view
        if (target != null)
        {
            light = SKRect.Inflate(Extent(target), Margin, Margin);
            at = Beside(light, words) ?? BelowOrAbove(ref light, words);
        }
        m_FocusRectTransform.AnchoredPosition = new Vector2(light.MidX - canvas.X / 2, canvas.Y / 2 - light.MidY);
        m_FocusRectTransform.SizeDelta = new Vector2(light.Width, light.Height);
        m_WordsRectTransform.AnchoredPosition = at;
        foreach (SceneObject host in hosts.Where(host => host.IsAlive() && ScreenSpace.Area(host.Rect()).IntersectsWith(Sheet)))
            Hide(host.Children);
    }

    /// <summary>Next to the page, where a wide window has room for the words: then they hide nothing of it. Of two pages they take the other one.</summary>
    static Vector2? Beside(SKRect light, Vector2 words)
    {
        Vector2 canvas = UiRoot.CanvasSize;
        bool isOnOnePage = light.Right < canvas.X / 2 || light.Left > canvas.X / 2;
        if (UiRoot.IsBroad && isOnOnePage && UIComponent.Current.GetAll().Any(static form => form is PageUIForm))
        {
            return new Vector2(UiRoot.BroadPage / 4 * (light.MidX < canvas.X / 2 ? 1 : -1),
                Math.Clamp(canvas.Y - light.MidY - words.Y / 2, Gap, canvas.Y - words.Y - Gap));
        }
        float left = canvas.X + Gap;
        return left + words.X > UiRoot.Shown.Right || light.Right > left ? null
            : new Vector2(left + words.X / 2 - canvas.X / 2, Math.Clamp(canvas.Y - light.MidY - words.Y / 2, Gap, canvas.Y - words.Y - Gap));
    }

    /// <summary>Puts the words below the light or above it. Of what fills the screen only the upper part is in the light then.</summary>
    static Vector2 BelowOrAbove(ref SKRect light, Vector2 words)
    {
        float height = UiRoot.CanvasSize.Y, below = height - light.Bottom;
        if (below > words.Y + Gap)
            return new Vector2(0, Math.Max(Gap, below - words.Y - 3 * Gap));
        if (light.Top > words.Y + Gap)
            return new Vector2(0, height - light.Top + Gap);
        light.Bottom = Math.Min(light.Bottom, height - words.Y - 2 * Gap);
        return new Vector2(0, Gap);
    }

    /// <summary>A place of the hall is a point with things around it, and a list may be longer than what it holds.</summary>
    static SKRect Extent(RectTransform thing)
    {
        SKRect area = ScreenSpace.Area(thing);
        if (thing.Object.Get<ScrollRect>()?.Content is { } content)
            return SKRect.Intersect(area, ScreenSpace.Area(content)) is { IsEmpty: false } filled ? filled : area;
        if (thing.Size.X > Margin)
            return area;
        foreach (SceneObject part in thing.Object.Descendants().Where(static part => part is { ActiveInTree: true, Parent.Name: not "Peak" }
            && part.Get<Image>() != null))
            area.Union(ScreenSpace.Area(part.Rect()));
        return area;
    }

    /// <summary>The first of these targets that is in view. Where it is there several times, the one on top.</summary>
    internal static RectTransform? Find(string targets) =>
        targets.Split('|', StringSplitOptions.RemoveEmptyEntries).Select(FindOne).FirstOrDefault(static found => found != null);

    static RectTransform? FindOne(string target) => UiRoot.Current.Object.Descendants()
        .LastOrDefault(thing => thing.ActiveInTree && thing.Path.EndsWith("/" + target, StringComparison.Ordinal) && IsInView(thing.Rect().Center))?.Rect();

    static bool IsInView(Vector2 place) => UiRoot.Shown.Contains(place.X, UiRoot.CanvasSize.Y - place.Y);
}
