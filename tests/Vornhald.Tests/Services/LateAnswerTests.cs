using Tests.Accounts;
using Vornhald.PlayerData;
using Vornhald.Services;

namespace Tests.Services;

/// <summary>Who doesn't wait for a slow server can leave each page that asks one, and is left in peace by its answer.</summary>
public sealed class LateAnswerTests : IDisposable
{
    readonly string home = Directory.CreateTempSubdirectory("vornhald-").FullName;
    readonly BrokenServer server = new(null, ServerFault.None);
    readonly GameDriver game;

    public LateAnswerTests()
    {
        File.WriteAllText(Path.Combine(home, ServiceSettings.FileName), $$"""
            {
              "serverList": "{{server.Address}}/servers.json", "gameServer": "{{server.Address}}/game",
              "noticeServer": "{{server.Address}}/notices/boardRequest", "recommendServer": "{{server.Address}}/notices/listGames"
            }
            """);
        game = new GameDriver(privateFolder: home);
        game.NewPlayer();
        Account account = AccountAfter.Month.Create();
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", ChaoticSpaceUIForm.FirstNight);
        game.Finish(game.Game.AccountServices.Init(game.Game.Channel));
        PlayedDays.SetClock(PlayedDays.Evening); // as on the boards there
        game.Finish(account.LeaderBoardData.QueryLeaderBoardData());
        game.Finish(game.Game.LoadHall());
        GoHome();
    }

    public void Dispose()
    {
        game.Dispose();
        server.Dispose();
        Directory.Delete(home, recursive: true);
    }

    [Theory]
    [InlineData(ServerFault.None)]
    [InlineData(ServerFault.Status500)]
    public void A_late_answer_opens_nothing_where_the_player_has_left(ServerFault fault)
    {
        (string What, Action Come, Action Ask)[] pages =
        [
            ("the way to the Watch", static () => { }, static () => ChaoticSpaceUIForm.Visit().Forget()),
            ("a name", () => game.Open<EnterChaoticSpaceUIForm>(), () => game.Press("Enter")),
            ("the boards", static () => { }, () => game.Open<LeaderBoardUIForm>()),
            ("a board", () => game.Open<LeaderBoardUIForm>(), () => game.Press("LeaderBoardItem")),
            ("the board before", OpenBoard, () => game.Press("Yesterday")),
            ("its prizes", OpenBoard, () => game.Press("Reward")),
            ("a neighbour", OpenBoard, () => game.Press("PlayerLeaderBoardItem1")),
            ("a kind word", OpenNeighbour, () => game.Press("Like")),
            ("another name", () => OpenProfile("EditName"), () => game.Press("EditNameBackground/Confirm")),
            ("another card", () => OpenProfile("Switch"), () => game.Press("SwitchCardBackground/Confirm")),
            ("a shut bag", () => game.Open<PlayerInfoSettingUIForm>(), () => game.Press("Invisible")),
            ("medals", static () => { }, () => game.Open<LeaderBoardHonorShowroomUIForm>()),
            ("a gift", () => game.Open<CdkeyUIForm>(), () =>
            {
                game.Type("dry socks");
                game.Press("CdkeyUIForm/Confirm");
            }),
            ("a copy", static () => { }, () => game.Open<CloudSaveUIForm>()),
            ("notices", static () => { }, () => game.Open<NoticeBoardUIForm>()),
            ("other games", static () => { }, () => game.Open<RecommendUIForm>()),
        ];
        foreach ((string what, Action come, Action ask) in pages)
        {
            come();
            var answer = new TaskCompletionSource();
            (server.Pause, server.Fault) = (answer.Task, fault);
            ask();
            game.Pass(0.3);
            GoHome();
            game.Open<CollectionUIForm>();
            answer.SetResult();
            server.FinishAnswers(game);
            Assert.True(game.Forms.Top is CollectionUIForm, $"{what} opens {game.Forms.Top}.");
            game.ExpectNoErrors();
            server.Fault = ServerFault.None;
            GoHome();
        }
    }

    [Fact]
    public void While_nobody_answers_a_board_is_shown_as_it_was()
    {
        OpenBoard();
        foreach (List<LeaderBoardItemData> board in Account.Instance.LeaderBoardData.LeaderBoardItemDataDic.Values.Where(static board => board.Count > 0))
            board[^1] = board[^1] with { UserId = Account.Instance.UserId }; // he is on it himself
        GoHome();
        server.Fault = ServerFault.Status500;
        OpenBoard();
        game.Pass(0.5);
        game.ExpectNoErrors();
    }

    void OpenBoard()
    {
        game.Open<LeaderBoardUIForm>();
        game.Press("LeaderBoardItem");
        game.WaitFor("its rows", () => game.Find("PlayerLeaderBoardItem1") != null);
    }

    void OpenNeighbour()
    {
        OpenBoard();
        game.Press("PlayerLeaderBoardItem1");
        game.WaitFor<LeaderBoardPlayerDetailUIForm>();
        game.Pass(0.5);
    }

    void OpenProfile(string button)
    {
        game.Open<PlayerInfoSettingUIForm>();
        game.Press(button);
        game.Pass(0.5);
    }

    void GoHome()
    {
        for (int tries = 0; tries < 9 && game.Forms.Top is not HallUIForm; tries++)
        {
            game.Strike(Key.Escape);
            game.Pass(0.5);
        }
        Assert.IsType<HallUIForm>(game.Forms.Top);
    }
}
