using SkiaSharp;

namespace Vornhald.UI;

/// <summary>A boss: its name, what it can still take, and in timed battles how long there is left to bring it down.</summary>
public sealed class BossHpBar : Cell<Entity>
{
    const float IntroSeconds = 3, ExtraScale = 5, Faint = 0.35f, FadeSeconds = 0.3f;

    RichText m_BossNameRichText;
    Image m_BossHpFillImage;
    Image m_BossHpFill_ExtraImage;
    RichText m_HpValueRichText;
    [At("FailedTimeBackground")] SceneObject m_FailedTimeBackground;
    RichText m_FailedTimeRichText;
    RichText m_LevelRichText;
    [At("")] CanvasGroup m_BossHpBarCanvasGroup;

    Entity boss;
    float defaultMaxHp;
    bool isLive, isTimed;
    Shown shownHp, shownSeconds;

    static BattleContext? Battle => BattleContext.Current;

    public override async void OnInit()
    {
        base.OnInit();
        boss = Given;
        EnemySpawnComponent director = GameHost.Current.Stage.Director;
        isTimed = director.MapModeIsStandardOrWildOrEndless && !Battle!.World.Has<SmallBoss>(boss);
        m_FailedTimeBackground.Active = isTimed;
        (int level, EnemyConfig kind) = (director.EndlessLoopRound + 1, Content.Enemies.Values[Battle!.World.Get<Enemy>(boss).Index]);
        InEachLanguage(() =>
        {
            m_LevelRichText.Text = Ls("Battle.Level", level);
            m_BossNameRichText.Text = Text(kind.Name);
        });
        if (Battle.World.TryGet(boss, out HPData hp))
            defaultMaxHp = hp.Hp.MaxValue.Value;
        ShowFailedTime();
        // Who goes on with a night finds the boss as weak as he left him.
        await Tween.Run(m_BossHpFillImage, "Intro", 0, hp.Hp.CurrentValue, IntroSeconds, value =>
        {
            m_BossHpFillImage.FillAmount = value / Math.Max(1, defaultMaxHp);
            ShowValue(value);
        }, Ease.Linear);
        isLive = true;
    }

    void ShowValue(float value)
    {
        int hp = (int)MathF.Round(Math.Max(0, value));
        if (shownHp.Changes(hp))
            m_HpValueRichText.Text = $"{hp.InDigits()}/{((long)MathF.Round(defaultMaxHp)).InDigits()}";
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (Battle == null)
            return;
        float step = Time.UnscaledDelta / FadeSeconds;
        m_BossHpBarCanvasGroup.Alpha = Math.Clamp(m_BossHpBarCanvasGroup.Alpha + (HidesSomebody() ? -step : step), Faint, 1);
        if (!isLive)
            return;
        if (!Battle.World.TryGet(boss, out HPData hp) || hp.Hp.CurrentValue <= 0)
        {
            isLive = false;
            UIGroups.ReleaseInstance(SceneObject);
            return;
        }
        float share = hp.Hp.CurrentValue / defaultMaxHp;
        m_BossHpFillImage.FillAmount = share;
        m_BossHpFill_ExtraImage.FillAmount = (share - 1) / ExtraScale;
        ShowValue(hp.Hp.CurrentValue);
        ShowFailedTime();
    }

    /// <summary>Whether the hero or a boss, be it another one's, stands under the bar. He has to be seen.</summary>
    bool HidesSomebody()
    {
        BattleContext battle = Battle!;
        if (battle.Get<RenderList>().View is not { } view)
            return false;
        SKRect bar = ScreenSpace.Area(Transform);
        float unit = UiRoot.CanvasSize.Y / (2 * view.HalfHeight);
        bool IsUnder(Entity fighter)
        {
            if (!battle.World.TryGet(fighter, out SpriteMatrix picture))
                return false;
            Vector2 place = (picture.Position.AsVector2() - view.Center) * unit;
            Vector2 size = new Vector2(Math.Abs(picture.Axes.X) + Math.Abs(picture.Axes.Z), Math.Abs(picture.Axes.Y) + Math.Abs(picture.Axes.W)) * unit;
            return bar.IntersectsWith(SKRect.Create(UiRoot.CanvasSize.X / 2 + place.X - size.X / 2, UiRoot.CanvasSize.Y / 2 - place.Y - size.Y / 2,
                size.X, size.Y));
        }
        return IsUnder(battle.Hero) || Parent!.Spawned.OfType<BossHpBar>().Any(other => IsUnder(other.boss));
    }

    void ShowFailedTime()
    {
        if (!isTimed || !Battle!.World.TryGet(boss, out Boss limit) || !Battle.World.TryGet(boss, out LifeData life))
            return;
        int seconds = (int)Math.Max(0, limit.EndGameTime - life.Timer);
        if (shownSeconds.Changes(seconds))
            m_FailedTimeRichText.Text = seconds.AsClock();
    }
}
