namespace Vornhald.UI;

/// <summary>All boards of the term with the player's place on each, and his card on top as others see it.</summary>
public sealed class LeaderBoardUIForm : PageUIForm
{
    const double LikeSeconds = 30;

    PlayerCard m_PlayerCard;
    Button m_HonorLeaderBoardItemButton;
    [At("HonorLeaderBoardItem/Desc")] RichText m_HonorRichText;
    [At("LeaderBoardItemView")] ScrollRect m_BoardsScrollRect;
    RectTransform m_Kudos_effectRectTransform;
    double sinceLikes = LikeSeconds;

    static LeaderBoardData Boards => Account.Instance.LeaderBoardData;
    static LeaderBoardTypeData? Honour => Boards.CurrentLeaderBoardTypeDataList.Find(static board => board.Type == "honor");

    public override void OnInit()
    {
        base.OnInit();
        m_HonorLeaderBoardItemButton.Click += static () => Open(Honour);
        RegisterUIMessageReceiver(UIMessageKey.SyncPlayerCard, ShowCard);
        LeaderBoardGroup.Fill(this, m_BoardsScrollRect.Content!, Boards.CurrentLeaderBoardTypeDataList.Where(static board => board.Type != "honor")
            .GroupBy(static board => (board.StartTime, board.EndTime, board.MapGuid))).Forget();
        ShowCard();
    }

    async void ShowCard()
    {
        m_PlayerCard.ShowOwn();
        if (Honour is not { } board)
            return;
        await Boards.QueryRanking(board.Name);
        if (!SceneObject.IsAlive())
            return;
        (string score, string rank) = Account.Instance.GetLeaderBoardScoreAndRank(board.Name);
        m_HonorRichText.Text = rank == "-" ? Ls("Watch.NoHonour") : Ls("Watch.HonourAhead", rank, score);
        m_PlayerCard.ShowOwn();
    }

    internal static void Open(LeaderBoardTypeData? board)
    {
        if (board != null)
            LeaderBoardDetailUIForm.Open(board);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if ((sinceLikes += Time.UnscaledDelta) < LikeSeconds)
            return;
        sinceLikes = 0;
        AskForLikes().Forget();
    }

    /// <summary>What came since the player last looked is counted up.</summary>
    async Task AskForLikes()
    {
        string? reply = await GameHost.Current.Server.Post("querySelfLikeCount", ("userId", Account.Instance.UserId));
        if (!long.TryParse(reply, out long total) || total < 0 || !SceneObject.IsAlive() || total <= PlayerCard.Likes)
            return;
        long before = PlayerCard.Likes;
        PlayerCard.Likes = total;
        Account.Instance.AchievementData.SetProgress("Likes", (int)total);
        m_Kudos_effectRectTransform.Object.Active = true;
        Sounds.Play("event:/UI/Button/Button-Like");
        await Tween.Run(this, nameof(AskForLikes), before, total, Math.Min(1, 0.1f * (total - before)), count => m_PlayerCard.ShowLikes((long)count));
        if (SceneObject.IsAlive())
            m_Kudos_effectRectTransform.Object.Active = false;
    }
}

/// <summary>Boards that run for the same time, with what is left of it.</summary>
public sealed class LeaderBoardGroup : Cell<IEnumerable<LeaderBoardTypeData>>
{
    [At("Head/Name")] RichText m_NameRichText;
    [At("Head/CountDown")] RichText m_CountDownRichText;
    [At("")] RectTransform m_BoardsRectTransform;
    DateTime end;
    Shown shownSeconds;

    public override void OnInit()
    {
        base.OnInit();
        LeaderBoardTypeData[] boards = [.. Given];
        end = boards[0].EndDateTime;
        m_NameRichText.Text = Text(Content.Maps.Find(boards[0].MapGuid)?.Name ?? default);
        foreach (LeaderBoardTypeData board in boards)
            LeaderBoardItem.Add(this, m_BoardsRectTransform, board).Forget();
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        shownSeconds.CountDown(m_CountDownRichText, end, "<sprite name=clock> ");
    }
}

/// <summary>A board, and where the player stands on it.</summary>
public sealed class LeaderBoardItem : Cell<LeaderBoardTypeData>
{
    [At("")] Button m_Button;
    RichText m_LabelRichText;
    RichText m_RankRichText;
    RichText m_ScoreTitleRichText;
    RichText m_ScoreRichText;
    Image m_StandardImage;
    Image m_WildImage;
    Image m_EndlessImage;

    public override async void OnInit()
    {
        base.OnInit();
        LeaderBoardTypeData board = Given;
        m_Button.Click += () => LeaderBoardUIForm.Open(board);
        (m_StandardImage.Object.Active, m_WildImage.Object.Active, m_EndlessImage.Object.Active) =
            (board.MapMode == MapMode.Standard, board.MapMode == MapMode.Wild, board.MapMode == MapMode.Endless);
        m_LabelRichText.Text = board.ModeName();
        m_ScoreTitleRichText.Text = board.GetLocName();
        await Account.Instance.LeaderBoardData.QueryRanking(board.Name);
        if (!SceneObject.IsAlive())
            return;
        (m_ScoreRichText.Text, string rank) = Account.Instance.GetLeaderBoardScoreAndRank(board.Name);
        m_RankRichText.Text = rank != "-" ? Ls("Watch.Rank", rank) : Account.Instance.LeaderBoardData.LeaderBoardItemDataDic.ContainsKey(board.Name)
            ? Ls("Watch.NoPlace") : rank; // nobody knows
    }
}
