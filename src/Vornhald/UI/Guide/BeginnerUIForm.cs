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
    [At("pic3/Title")] RichText m_TitleRichText;
    [At("pic3/Words")] RichText m_WordsRichText;

    /// <summary>Nobody is on the screen twice: whoever speaks here has left his seat, or his place below a page.</summary>
    readonly List<CanvasGroup> away = [];
    string name = "";
    RectTransform? target;

    void TakeFromSeat()
    {
        string speaker = NameOf(m_FigureImage.Sprite?.Address);
        foreach (SceneObject thing in UiRoot.Current.Object.Descendants().Where(thing => thing != m_FigureImage.Object && thing.ActiveInTree
            && NameOf(thing.Get<Image>()?.Sprite?.Address ?? thing.Get<Figure>()?.Drawing) == speaker))
        {
            CanvasGroup seen = (thing.Parent?.Name == "Host" ? thing.Parent : thing).GetOrAdd<CanvasGroup>();
            if (seen.Alpha < 1)
                continue;
            seen.Alpha = 0;
            away.Add(seen);
        }

        static string NameOf(string? address) => address?.Split('@')[0].Split('/')[^1] ?? "";
    }

    protected override void OnRelease() => away.ForEach(static seen => seen.Alpha = 1);

    public void Show(LessonStep step)
    {
        TakeFromSeat();
        m_TitleRichText.Text = Text(step.Title);
        m_WordsRichText.Text = Text(step.Words);
        (name, target) = (step.Target, Find(step.Target));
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
        Vector2 canvas = UiRoot.CanvasSize, center = target?.Center ?? canvas with { Y = -2 * canvas.Y }; // else the sheets lie far below the view
        m_FocusRectTransform.AnchoredPosition = center - canvas / 2;
        m_FocusRectTransform.SizeDelta = (target?.Size ?? Vector2.Zero) + new Vector2(2 * Margin);
        float below = center.Y - m_FocusRectTransform.SizeDelta.Y / 2, height = m_WordsRectTransform.SizeDelta.Y;
        // Below the thing if there is room, else above it.
        m_WordsRectTransform.AnchoredPosition = new Vector2(0, target == null ? canvas.Y / 3 : below > height + Gap ? Math.Max(Gap, below - height - 3 * Gap)
            : Math.Min(canvas.Y - height - Gap, center.Y + m_FocusRectTransform.SizeDelta.Y / 2 + Gap));
    }

    /// <summary>The highest that is seen.</summary>
    internal static RectTransform? Find(string target) => target == "" ? null : UiRoot.Current.Object.Descendants()
        .LastOrDefault(thing => thing.ActiveInTree && thing.Path.EndsWith("/" + target, StringComparison.Ordinal) && IsInView(thing.Rect().Center))?.Rect();

    static bool IsInView(Vector2 place) => UiRoot.Shown.Contains(place.X, UiRoot.CanvasSize.Y - place.Y);
}
