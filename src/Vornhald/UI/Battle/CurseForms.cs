namespace Vornhald.UI;

/// <summary>What a great boss has done about curses, and the talisman that has spent itself on some of them.</summary>
public sealed record CurseNews(LocalizedString Boss, List<CurseEntryConfig> Fallen, List<CurseEntryConfig> Gone, AssetRef Talisman = default);

/// <summary>A new loop has its curses. Those that were warded off are struck through and fade.</summary>
public sealed class CurseStartUIForm : CurseUIForm
{
    protected override string Title => News.Fallen.Count > 0 ? "Curses.Title" : "Curses.Warded";
    protected override string Sound => News.Gone.Count > 0 ? "event:/UI/Effect/AmuletCrack" : "event:/UI/Effect/Curse-Open";
}

/// <summary>A great boss has taken his curses with him.</summary>
public sealed class CurseEndUIForm : CurseUIForm
{
    protected override string Title => "Curses.Lifted";
    protected override string Sound => "event:/UI/Effect/Curse-Close";
}

public abstract class CurseUIForm : BaseUIForm<CurseNews>
{
    const double Glance = 2, PerCurse = 1.5;
    const float Head = 248, Line = 134, TalismanRoom = 160;

    [At("Notice/Panel")] RectTransform m_PanelRectTransform;
    [At("Notice/Panel/Boss")] RichText m_BossRichText;
    [At("Notice/Panel/Title")] RichText m_TitleRichText;
    [At("Notice/Panel/Talisman")] Image m_TalismanImage;
    [At("Notice/Panel/Lines")] RectTransform m_LinesRectTransform;
    [At("Notice/Panel/Exit")] Button m_ExitButton;

    protected override FormMotion Motion => new() { Release = true, OpenSound = null };
    protected abstract string Title { get; }
    protected abstract string Sound { get; }

    protected CurseNews News { get; private set; } = null!;

    public override void OnInit()
    {
        base.OnInit();
        News = Given;
        m_ExitButton.Do(Close);
        m_BossRichText.Text = Text(News.Boss);
        m_TitleRichText.Text = Ls(Title);
        Sounds.Play(Sound);
        m_PanelRectTransform.SizeDelta = m_PanelRectTransform.SizeDelta with { Y = Head + Line * (News.Fallen.Count + News.Gone.Count) };
        ShowTalisman();
        m_ExitButton.PressAfter(Glance + PerCurse * (News.Fallen.Count + News.Gone.Count), Released).Forget();
        CurseLine.Fill(this, m_LinesRectTransform, [.. News.Fallen.Select(static curse => (curse, false)),
            .. News.Gone.Select(static curse => (curse, true))]).Forget();
    }

    void ShowTalisman()
    {
        if (!News.Talisman.IsValid)
            return;
        Bind.Sprite(this, m_TalismanImage, News.Talisman);
        m_TalismanImage.Object.Active = true;
        m_TalismanImage.Rect.Shake().Forget();
        m_LinesRectTransform.AnchoredPosition -= new Vector2(0, TalismanRoom);
        m_PanelRectTransform.SizeDelta += new Vector2(0, TalismanRoom);
    }
}

/// <summary>One curse. Those that are gone are struck through, and fade.</summary>
public sealed class CurseLine : Cell<(CurseEntryConfig, bool)>
{
    const float Left = 0.25f, Before = 0.6f, StrikeSeconds = 0.4f, FadeSeconds = 1.5f;

    [At("")] CanvasGroup m_LineCanvasGroup;
    RichText m_NameRichText;
    RichText m_EffectRichText;
    Image m_StrikeImage;

    public override void OnInit()
    {
        base.OnInit();
        (CurseEntryConfig curse, bool isGone) = Given;
        m_NameRichText.Text = Text(curse.Name);
        m_EffectRichText.Text = Text(curse.Desc);
        if (isGone)
            Strike().Forget();
    }

    async Task Strike()
    {
        await Wait.Seconds(Before);
        float width = Transform.Size.X - 48;
        await Tween.Run(m_StrikeImage, nameof(Strike), 0, width, StrikeSeconds, length => m_StrikeImage.Rect.SizeDelta = new Vector2(length, 7));
        await m_LineCanvasGroup.Fade(Left, FadeSeconds);
    }
}
