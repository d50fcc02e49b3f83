namespace Vornhald.UI;

/// <summary>Good news from above: achievements. Those that come together are told together.</summary>
public sealed class TopTips : NoteUIGroup
{
    const float StaySeconds = 2.5f, SlideSeconds = 0.4f, OutY = 400, BesidesWords = 170, Widest = 820, Pause = 1;
    const int MostAtOnce = 3;

    /// <summary>The note stands below the name of a page. Whoever comes home wants to see his purse and what is new, too.</summary>
    protected override float UsualTop => UIComponent.Current.Top is HallUIForm ? 310 : 206;
    protected override float Lowest => 900;
    protected override float InX => -24;

    Image m_IconImage;
    RichText m_LabelRichText;
    RichText m_AchievementNameRichText;

    readonly List<AchievementConfig> waiting = [];
    bool isRunning;
    /// <summary>What answers him or teaches him is read first, also when it comes later.</summary>
    static bool GivesWay => RightTips.IsShown || UIComponent.Current.Top is BeginnerUIForm;
    /// <summary>For how long nothing else has wanted to be read.</summary>
    float quiet;
    float left;

    /// <summary>Whether something is shown here or waits for that. What can come at any time comes later.</summary>
    internal static bool HasNews => UIComponent.Current.GetOverlay<TopTips>() is { isRunning: true };

    public static async void AddAchievement(Guid guid)
    {
        if (Database.Get<AchievementDatabase>().Find(guid) is not { } achievement)
            return;
        TopTips tips = await UIComponent.Current.Overlay<TopTips>();
        tips.waiting.Add(achievement);
        tips.ShowAll().Forget();
    }

    /// <summary>The fight, its result, the way home, what waits there, lessons and answers to what one does come first.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        bool isQuiet = BattleContext.Current == null && UIComponent.Current.Top != null && !GivesWay
            && UIComponent.Current.Get<HallUIForm>() is not { IsGreeting: true } && GameHost.Current.Hall is not { IsOnErrand: true };
        quiet = isQuiet ? quiet + Time.UnscaledDelta : 0;
    }

    async Task ShowAll()
    {
        if (isRunning)
            return;
        isRunning = true;
        while (waiting.Count > 0)
        {
            await Wait.Until(() => quiet > Pause);
            AchievementConfig[] told = [.. waiting.Take(MostAtOnce)];
            int kind = told.Max(AchievementBadge.KindOf);
            m_LabelRichText.Text = Ls("Task.Achieved", told.Length);
            m_AchievementNameRichText.Text = string.Join('\n', told.Select(static deed => Ls("Named", Text(deed.Name), Text(deed.AchievementDesc))));
            m_AchievementNameRichText.Color = AchievementBadge.Show(this, m_IconImage, kind);
            Sounds.Play($"event:/UI/Effect/AchievementTips-LV{kind + 1}");
            Fit(Math.Max(m_LabelRichText.PreferredWidth, m_AchievementNameRichText.PreferredWidth), BesidesWords, Widest);
            await Wait.Frames(1);
            await Slide(-FindRoom());
            left = StaySeconds * told.Length;
            await Wait.Until(() => GivesWay || !KeepsClear() || (left -= Time.Delta) <= 0);
            if (!GivesWay) // else it comes again
                waiting.RemoveRange(0, told.Length);
            await Slide(OutY);
        }
        isRunning = false;
    }

    Task Slide(float y) => m_ToastRectTransform.Move(m_ToastRectTransform.AnchoredPosition with { Y = y }, SlideSeconds);
}
