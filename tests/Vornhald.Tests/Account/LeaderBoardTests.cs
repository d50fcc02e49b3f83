using Vornhald.Game;
using Vornhald.PlayerData;
using Vornhald.Services;

namespace Tests.Accounts;

public sealed class LeaderBoardTests : IDisposable
{
    const string Board = "8686fae3-eeea-4842-a53d-9718a63443eb,wild,time";

    readonly TestApp app = new();
    readonly GameHost game;

    public LeaderBoardTests() => game = new GameHost(app.App, withSoundCard: false);

    public void Dispose()
    {
        game.Dispose();
        app.Dispose();
    }

    [Fact]
    public void A_board_shows_the_players_place_or_else_what_he_sent()
    {
        var account = new Account { UserId = "me" };
        (string, string) Shown() => account.GetLeaderBoardScoreAndRank(Board);
        Assert.Equal(("-", "-"), Shown());

        LeaderBoardData.AddSelfUploadData(Board, new LeaderBoardUploadData { UserId = "me", LeaderBoardName = Board, Score = 12.5f });
        Assert.Equal(("12.5", "-"), Shown());
        account.LeaderBoardData.AddLeaderBoardItemData(Board, [new("a", "Ada", "70"), new("b", "Bo", "75"), new("me", "Marlo", "75.25")]);
        account.LeaderBoardData.AddLeaderBoardItemData(Board, null);
        Assert.Equal(("75.25", "3"), Shown());

        var open = new LeaderBoardTypeData { Name = Board };
        open.Init();
        account.LeaderBoardData.CurrentLeaderBoardTypeDataList = [open];
        Assert.Equal(("01:15'250", "3"), Shown());
    }

    [Theory]
    [InlineData("kill", "75.25", "75.25")]
    [InlineData("kill", "7407", "7,407")]
    [InlineData("time", "61.1", "01:01'100")]
    [InlineData("time", "3600", "60:00'000")]
    [InlineData("time", "-", "--:--")]
    [InlineData("time", "1e300", "--:--")]
    public void Times_are_shown_as_times(string type, string score, string shown) =>
        Assert.Equal(shown, Scores.ConvertToStandardScore(type, score));
}
