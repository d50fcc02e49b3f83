namespace Vornhald.UI;

/// <summary>Asks what the player thinks of the game, after his first boss or his first evolved weapon, and at most twice more.</summary>
public sealed class CommentUIForm : BaseUIForm
{
    [At("Wnd/CommentGroup/CommentButton_1")] Button m_RateButton;
    [At("Wnd/CommentGroup/CommentButton_2")] Button m_LaterButton;
    [At("Wnd/CommentGroup/CommentButton_3")] Button m_NeverButton;

    protected override FormMotion Motion => FormMotion.Default with { Appear = "CommentUIFormOpen", Disappear = "CommentUIFormClose", Release = true };

    const int Never = -1;
    /// <summary>Whole days until he is asked again, by how often he has put it off.</summary>
    static readonly int[] pause = [0, 3, 5];

    static CommentData Answers => Account.Instance.CommentData;

    /// <summary>Whether to ask the player for a review: this edition has a page for it, and now is a good moment.</summary>
    public static bool IsDue(DateTime now)
    {
        CommentData answers = Answers;
        int asked = answers.NextToSureClickCount;
        if (ChannelSetting.Current.ReviewPage == "" || !answers.isFromBattleEnd || asked is Never || asked >= pause.Length)
            return false;
        StatisticsData deeds = Account.Instance.StatisticsData;
        return asked > 0 ? (now - answers.LastPopTime).Days >= pause[asked]
            : deeds.GetStatisticsCount(AchievementDataType.Fight, "KillBoss") > 0 || deeds.GetStatisticsCount(AchievementDataType.Collect, "SuperWeapon") > 0;
    }

    public override void OnInit()
    {
        base.OnInit();
        m_RateButton.Do(() =>
        {
            Browser.Open(ChannelSetting.Current.ReviewPage);
            return Answer(Never);
        });
        m_LaterButton.Do(() => Answer(Answers.NextToSureClickCount + 1));
        m_NeverButton.Do(() => Answer(Never));
    }

    Task Answer(int next)
    {
        (Answers.NextToSureClickCount, Answers.LastPopTime) = (next, TrustedClock.Now);
        GameHost.Current.SaveAccount();
        return Close();
    }
}
