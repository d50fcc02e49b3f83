namespace Vornhald.UI;

/// <summary>The hero comes down on the battle's ground, just where and as large as he will fight, and waits to be steered.</summary>
public sealed class HeroArrival : UIGroupBase
{
    Figure m_HeroFigure;
    RichText m_SteerRichText;

    public override void OnInit()
    {
        base.OnInit();
        m_HeroFigure.Show(Account.Instance.CurrentHeroSkin?.Figure ?? default);
        m_SteerRichText.Object.Active = !Account.Instance.HasLearnt(LessonKind.FirstNight); // later he knows how
        Arrive().Forget();
    }

    async Task Arrive()
    {
        const float Height = 1200, FallSeconds = 0.4f, CheerSeconds = 0.9f;
        m_HeroFigure.Rect.AnchoredPosition = new Vector2(0, Height);
        await m_HeroFigure.Rect.Move(Vector2.Zero, FallSeconds, Ease.In);
        await m_HeroFigure.Play("cheer", CheerSeconds);
        m_HeroFigure.Loop("idle", 1.4f);
    }
}
