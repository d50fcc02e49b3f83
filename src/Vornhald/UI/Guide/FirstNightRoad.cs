namespace Vornhald.UI;

/// <summary>The way into the guided night, and out of it.</summary>
public static class FirstNightRoad
{
    /// <summary>Who is new learns before he sees the tavern. False when he knows it all, or there is nothing to teach.</summary>
    public static async Task<bool> Enter()
    {
        if (Account.Instance.HasLearnt(LessonKind.FirstNight) || FirstNight.Map is not { } map)
            return false;
        await GameHost.Current.EnterBattle(map, MapMode.Easy);
        return true;
    }

    /// <summary>Won, given up or skipped: from here on the tavern is his, and what he has found.</summary>
    public static async Task Leave()
    {
        GameHost game = GameHost.Current;
        game.Stage.Director.WriteEnd(BattleResult.Defeat);
        if (game.Stage.Director.Snapshot is not { } night || BattleSettlement.Book(night, night.m_Result) is not { } settlement)
            return;
        game.Stage.Director.BattleFinish();
        await Transition.Show();
        await game.LeaveBattle();
        await Transition.Hide();
        Claim.Tell(settlement.Rewards);
    }
}

/// <summary>What a new player should do now, below the fight.</summary>
public sealed class NightWords : UIGroupBase
{
    const string Group = "新手战斗";
    const float ComesIn = 0.4f;

    RichText m_TitleRichText;
    RichText m_WordsRichText;
    Button m_SkipButton;
    NightTask? now;
    int tasks;
    float shown;

    public override void OnInit()
    {
        base.OnInit();
        InEachLanguage(Write);
        m_SkipButton.Do(() =>
        {
            Reports.CompleteGuide(Group, tasks, ifSkip: true);
            return FirstNightRoad.Leave();
        });
    }

    /// <summary>Whatever lies over the fight has the screen for itself, and so has the end.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        bool goesOn = BattleContext.Current is { Clock.IsPaused: false, IsDecided: false };
        shown = goesOn ? Math.Min(1, shown + Time.UnscaledDelta / ComesIn) : 0;
        SceneObject.GetOrAdd<CanvasGroup>().Alpha = shown;
    }

    void Write()
    {
        m_TitleRichText.Text = Text(now?.Title ?? default);
        m_WordsRichText.Text = Text(now?.Words ?? default);
    }

    /// <summary>Shows the task of the guided night. Null hides it.</summary>
    public void Show(NightTask? task)
    {
        now = task;
        if (tasks > 0)
            Reports.CompleteGuide(Group, tasks, ifSkip: false);
        tasks += task == null ? 0 : 1;
        SceneObject.Active = task != null;
        if (task == null)
            return;
        Write();
        SceneObject.GetOrAdd<CanvasGroup>().Alpha = shown = 0;
        Sounds.Play(Sounds.Tab);
    }
}
