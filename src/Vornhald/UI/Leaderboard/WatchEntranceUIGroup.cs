namespace Vornhald.UI;

/// <summary>Below the places on the map: the way to the Watch, with the hours that tonight's boards still count.</summary>
public sealed class WatchEntranceUIGroup : UIGroupBase
{
    Button m_ChaoticSpaceButton;
    Image m_ChaoticSpaceRedPointImage;
    RichText m_CountDownRichText;
    Shown shownSeconds;

    static LeaderBoardData Boards => Account.Instance.LeaderBoardData;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        SceneObject.Active = false;
        m_ChaoticSpaceButton.Do(async () =>
        {
            await ((MapUIForm)Parent).Close();
            await ChaoticSpaceUIForm.Visit();
        });
    }

    /// <summary>Until enough nights are over, or while nobody answers, somebody of the house keeps the place.</summary>
    public async Task Show(SceneObject host)
    {
        string? lastPlace = Boards.LastSawMapId;
        bool isOpen = HallScene.Nights >= ChaoticSpaceUIForm.FirstNight && await Boards.QueryLeaderBoardData();
        if (!SceneObject.IsAlive())
            return;
        (SceneObject.Active, host.Active) = (isOpen, !isOpen);
        m_ChaoticSpaceRedPointImage.Object.Active = isOpen && lastPlace != Boards.LastSawMapId;
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (Boards.CurrentLeaderBoardRule?.MapData is { } tonight)
            shownSeconds.CountDown(m_CountDownRichText, tonight.EndTime, "<sprite name=clock> ");
    }
}
