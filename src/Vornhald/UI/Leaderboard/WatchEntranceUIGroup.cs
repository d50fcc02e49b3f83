namespace Vornhald.UI;

/// <summary>The way to the Watch, below the places on the map, with the hours that tonight's boards still count.</summary>
public sealed class WatchEntranceUIGroup : UIGroupBase
{
    Button m_ChaoticSpaceButton;
    Image m_ChaoticSpaceRedPointImage;
    RichText m_CountDownRichText;
    Shown shownSeconds;
    DateTime closed;

    static LeaderBoardData Boards => Account.Instance.LeaderBoardData;

    public override void OnInit()
    {
        base.OnInit();
        SceneObject.Active = false;
        m_ChaoticSpaceButton.Do(async () =>
        {
            await ((MapUIForm)Parent).Close();
            await ChaoticSpaceUIForm.Visit();
        });
    }

    /// <summary>It isn't there until enough nights are over, or while nobody answers.</summary>
    public async Task Show()
    {
        bool isOpen = Openings.IsOpen<ChaoticSpaceUIForm>() && await Boards.QueryLeaderBoardData();
        if (!SceneObject.IsAlive())
            return;
        m_ChaoticSpaceRedPointImage.Object.Active = isOpen && Boards.LastSawMapId != Boards.CurrentLeaderBoardRule?.MapData?.MapId;
        SceneObject.Active = isOpen;
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (Boards.CurrentLeaderBoardRule?.MapData is not { } tonight)
            return;
        shownSeconds.CountDown(m_CountDownRichText, tonight.EndTime, "<sprite name=clock tint> ");
        if (tonight.EndTime > TrustedClock.Now || closed == tonight.EndTime)
            return;
        closed = tonight.EndTime;
        Show().Forget(); // the next ones are open by now
    }
}
