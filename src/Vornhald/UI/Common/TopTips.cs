namespace Vornhald.UI;

/// <summary>Good news from above, one after the other: achievements.</summary>
public sealed class TopTips : UIGroupBase
{
    const float StaySeconds = 2.5f, SlideSeconds = 0.4f, OutY = 240;

    /// <summary>Below the name of a page. Whoever comes home wants to see his purse and what is new, too.</summary>
    static float InY => UIComponent.Current.Top is HallUIForm ? -310 : -206;

    RectTransform m_ToastRectTransform;
    Image m_IconImage;
    RichText m_AchievementNameRichText;

    readonly Queue<AchievementConfig> waiting = [];
    bool isShowing;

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
        if (isShowing)
            return;
        isShowing = true;
        while (waiting.TryDequeue(out AchievementConfig? next))
        {
            await Wait.Until(static () => BattleContext.Current == null && UIComponent.Current.Top != null); // the fight, its result and the way home come first
            int kind = AchievementBadge.KindOf(next);
            m_AchievementNameRichText.Text = Text(next.Name);
            m_AchievementNameRichText.Color = AchievementBadge.Show(this, m_IconImage, kind);
            Sounds.Play($"event:/UI/Effect/AchievementTips-LV{kind + 1}");
            await Slide(InY);
            await Wait.Seconds(StaySeconds);
            await Slide(OutY);
        }
        isShowing = false;
    }

    Task Slide(float y) => m_ToastRectTransform.Move(m_ToastRectTransform.AnchoredPosition with { Y = y }, SlideSeconds);
}
