namespace Vornhald.UI;

/// <summary>Good news from above, one after the other: achievements.</summary>
public sealed class TopTips : NoteUIGroup
{
    const float StaySeconds = 2.5f, SlideSeconds = 0.4f, OutY = 240, BesidesWords = 170, Widest = 820;

    /// <summary>The note stands below the name of a page. Whoever comes home wants to see his purse and what is new, too.</summary>
    protected override float UsualTop => UIComponent.Current.Top is HallUIForm ? 310 : 206;
    protected override float Lowest => 900;
    protected override float InX => -24;

    Image m_IconImage;
    RichText m_LabelRichText;
    RichText m_AchievementNameRichText;

    readonly Queue<AchievementConfig> waiting = [];
    bool isRunning;
    float left;

    public static async void AddAchievement(Guid guid)
    {
        if (Database.Get<AchievementDatabase>().Find(guid) is not { } achievement)
            return;
        TopTips tips = await UIComponent.Current.Overlay<TopTips>();
        tips.waiting.Enqueue(achievement);
        tips.ShowAll().Forget();
    }

    async Task ShowAll()
    {
        if (isRunning)
            return;
        isRunning = true;
        while (waiting.TryPeek(out AchievementConfig? next))
        {
            // The fight, its result, the way home and answers to what one does come first.
            await Wait.Until(static () => BattleContext.Current == null && UIComponent.Current.Top != null && !RightTips.IsShown);
            int kind = AchievementBadge.KindOf(next);
            m_AchievementNameRichText.Text = Text(next.Name);
            m_AchievementNameRichText.Color = AchievementBadge.Show(this, m_IconImage, kind);
            Sounds.Play($"event:/UI/Effect/AchievementTips-LV{kind + 1}");
            Fit(Math.Max(m_LabelRichText.PreferredWidth, m_AchievementNameRichText.PreferredWidth), BesidesWords, Widest);
            await Wait.Frames(1);
            await Slide(-FindRoom());
            left = StaySeconds;
            await Wait.Until(() => RightTips.IsShown || !KeepsClear() || (left -= Time.Delta) <= 0);
            if (!RightTips.IsShown) // else it comes again
                waiting.Dequeue();
            await Slide(OutY);
        }
        isRunning = false;
    }

    Task Slide(float y) => m_ToastRectTransform.Move(m_ToastRectTransform.AnchoredPosition with { Y = y }, SlideSeconds);
}
