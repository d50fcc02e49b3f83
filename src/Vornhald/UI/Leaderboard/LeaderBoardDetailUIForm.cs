namespace Vornhald.UI;

/// <summary>One board from the first to the last, the player's own row below, and what his place brings.</summary>
public sealed class LeaderBoardDetailUIForm : PageUIForm<LeaderBoardTypeData>
{
    [At("Head/Title")] RichText m_TitleRichText;
    [At("Head/Mode")] RichText m_ModeRichText;
    [At("Head/View/Place")] Image m_PlaceImage;
    [At("Head/Left")] RectTransform m_LeftRectTransform;
    [At("Head/Left/CountDown")] RichText m_CountDownRichText;
    Button m_YesterdayButton;
    Button m_TodayButton;
    RichText m_ScoreTitleRichText;
    ScrollRect m_ViewScrollRect;
    [At("Own/Next")] RichText m_NextRichText;
    [At("Own/Root/PlayerLeaderBoardItem4/Rank")] RichText m_RankRichText;
    [At("Own/Root/PlayerLeaderBoardItem4/PlayerName")] RichText m_PlayerNameRichText;
    [At("Own/Root/PlayerLeaderBoardItem4/Score")] RichText m_ScoreRichText;
    [At("Own/Reward")] Button m_RewardButton;
    [At("Own/Reward/CurRewardIcon")] Image m_CurRewardIconImage;
    LeaderBoardTypeData today = null!, shown = null!;
    Shown shownSeconds;

    static LeaderBoardData Boards => Account.Instance.LeaderBoardData;

    public override void OnInit()
    {
        base.OnInit();
        today = Given;
        m_YesterdayButton.Do(ShowBefore);
        m_TodayButton.Do(() => Show(today));
        m_RewardButton.Click += () => LeaderBoardRewardDetailUIForm.Open((shown, PlaceOf(shown)));
        m_RewardButton.Object.SetLabel(Ls("Watch.PrizeSoFar"));
        Show(today).Forget();
    }

    static int PlaceOf(LeaderBoardTypeData board) =>
        1 + (Boards.LeaderBoardItemDataDic.GetValueOrDefault(board.Name) ?? []).FindIndex(static entry => entry.UserId == Account.Instance.UserId);

    async Task ShowBefore()
    {
        string? reply = await GameHost.Current.Server.Post("getYesterdayLeaderBoardInfo", ("leaderBoardName", today.Name));
        if (!SceneObject.IsAlive())
            return;
        if (reply is not { Length: > 0 } || ServiceJson.Read<LeaderBoardTypeData>(reply) is not { } before)
        {
            RightTips.ShowTips(Ls("Watch.NoAnswer"));
            return;
        }
        before.Init();
        await Show(before);
    }

    async Task Show(LeaderBoardTypeData board)
    {
        shown = board;
        (m_YesterdayButton.Object.Active, m_TodayButton.Object.Active) = (board == today, board != today);
        m_LeftRectTransform.Object.Active = board == today;
        MapConfig? map = Content.Maps.Find(board.MapGuid); // boards that follow each other are about different places
        (m_TitleRichText.Text, m_ModeRichText.Text, m_ScoreTitleRichText.Text) =
            (map == null ? board.GetLocName() : Text(map.Name), board.ModeName(), board.GetLocName());
        Bind.Sprite(this, m_PlaceImage, map?.IconReference ?? "scenes/quay");
        (m_PlayerNameRichText.Text, m_RankRichText.Text, m_ScoreRichText.Text) = (Ls("Watch.You", Boards.PlayerName), "-", "-"); // until the board is here
        await Boards.QueryRanking(board.Name);
        if (!SceneObject.IsAlive() || shown != board)
            return;
        List<LeaderBoardItemData> entries = Boards.LeaderBoardItemDataDic.GetValueOrDefault(board.Name) ?? []; // as it was last, if nobody answers
        int place = PlaceOf(board);
        m_RankRichText.Text = place > 0 ? $"{place}" : "-";
        m_ScoreRichText.Text = place > 0 ? Scores.ConvertToStandardScore(board.Type, entries[place - 1].Score ?? "") : "-";
        m_NextRichText.Text = board == today || place > 0 ? Standing.Next(board) : ""; // what is over can't be joined any more
        RectTransform rows = m_ViewScrollRect.Content!;
        Cells.Clear(rows);
        for (int i = 0; i < entries.Count; i++)
        {
            var data = (board, entries[i], i + 1);
            UIGroupBase row = i switch
            {
                0 => await Add<PlayerLeaderBoardItem1>(data),
                1 => await Add<PlayerLeaderBoardItem2>(data),
                2 => await Add<PlayerLeaderBoardItem3>(data),
                _ => await Add<PlayerLeaderBoardItem4>(data),
            };
            if (shown == board)
                continue;
            UIGroups.ReleaseInstance(row.SceneObject); // it would stand among those of the other board
            return;
        }
        LeaderBoardRankReward? band = (await LeaderBoardRewardDetailUIForm.Bands(board)).Find(band => band.Start <= place && place <= band.End);
        if (SceneObject.IsAlive())
            Bind.Sprite(this, m_CurRewardIconImage, band?.RewardConfigs().FirstOrDefault()?.GetItemIcon() ?? "items/medal");

        Task<T> Add<T>((LeaderBoardTypeData, LeaderBoardItemData, int) data) where T : PlayerLeaderBoardItem =>
            Cells.Add<T, (LeaderBoardTypeData, LeaderBoardItemData, int)>(this, rows, data);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        shownSeconds.CountDown(m_CountDownRichText, today.EndDateTime);
    }
}

/// <summary>Somebody's place on a board. Pressing it shows more of him.</summary>
public abstract class PlayerLeaderBoardItem : Cell<(LeaderBoardTypeData, LeaderBoardItemData, int)>
{
    [At("")] Button m_Button;
    RichText m_RankRichText;
    RichText m_PlayerNameRichText;
    RichText m_ScoreRichText;

    public override void OnInit()
    {
        base.OnInit();
        (LeaderBoardTypeData board, LeaderBoardItemData entry, int rank) = Given;
        (m_RankRichText.Text, m_PlayerNameRichText.Text, m_ScoreRichText.Text) = ($"{rank}", TextMarks.Plain(entry.Name),
            Scores.ConvertToStandardScore(board.Type, entry.Score ?? ""));
        m_Button.Do(async () =>
        {
            string? reply = await GameHost.Current.Server.Post("queryPlayerRecordDetail", ("leaderBoardName", board.Name), ("userId", entry.UserId ?? ""));
            if (!UIComponent.Current.Has<LeaderBoardDetailUIForm>())
                return; // the player has left meanwhile
            if (PlayerRecord.Read(reply) is { } detail)
                LeaderBoardPlayerDetailUIForm.Open(new PlayerRecord(board, entry, rank, detail));
            else
                RightTips.ShowTips(Ls("Watch.NoAnswer"));
        });
    }
}

public sealed class PlayerLeaderBoardItem1 : PlayerLeaderBoardItem;
public sealed class PlayerLeaderBoardItem2 : PlayerLeaderBoardItem;
public sealed class PlayerLeaderBoardItem3 : PlayerLeaderBoardItem;
public sealed class PlayerLeaderBoardItem4 : PlayerLeaderBoardItem;
