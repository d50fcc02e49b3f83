using System.Text.Json;
using Vornhald.PlayerData;
using Vornhald.Services;
using Vornhald.Services.Local;

namespace Tests.Services;

public sealed class WatchServerTests : IDisposable
{
    readonly GameDriver game = new();
    readonly WatchServer server;
    DateTime now = new(2026, 1, 6, 20, 0, 0);

    public WatchServerTests()
    {
        game.NewPlayer();
        server = new WatchServer(new WatchState(), () => now);
        Assert.Equal(0, Rename("me", "小明"));
    }

    public void Dispose() => game.Dispose();

    string? Ask(string function, params (string Name, string Value)[] fields) =>
        server.Answer(function, string.Join('&', fields.Select(static field => $"{field.Name}={Uri.EscapeDataString(field.Value)}")));

    T Read<T>(string function, params (string, string)[] fields) => JsonSerializer.Deserialize<T>(Ask(function, fields)!, SaveComponent.FieldsToo)!;
    int Rename(string user, string name) => JsonDocument.Parse(Ask("modifyName", ("userId", user), ("playerName", name))!).RootElement.GetProperty("status")
        .GetInt32();

    string Board(string kind, string mode = "wild") =>
        Read<List<LeaderBoardTypeData>>("getLeaderBoardType").Select(static board => board.Name!).First(name => name.Contains($"{mode},{kind}"));

    string? Send(string board, float score, string user = "me", string device = "desk") => Ask("uploadData", ("uploadData",
        JsonSerializer.Serialize(new LeaderBoardUploadData { UserId = user, DeviceId = device, LeaderBoardName = board, Score = score },
            SaveComponent.FieldsToo)));

    int Place(string board) => Read<List<LeaderBoardItemData>>("getLeaderBoardInfo", ("leaderBoardName", board)).FindIndex(static entry => entry.UserId == "me")
        + 1;

    [Fact]
    public void The_best_of_a_board_gets_its_medal_by_post_and_the_next_term_begins_anew()
    {
        string kills = Board("kill"), time = Board("time");
        Assert.Equal("0", Send(kills, 50_000));
        Assert.Equal("0", Send(kills, 20)); // less than before changes nothing
        Assert.Equal("0", Send(time, 400));
        Assert.Equal("0", Send(time, 300)); // sooner is better
        Assert.Equal((1, 1), (Place(kills), Place(time)));
        Assert.Empty(server.MailsFor("me"));

        now = now.AddDays(7);
        Assert.Null(Send(kills, 55_000)); // too late
        Assert.NotEqual(kills, Board("kill"));
        MailInfo[] mails = [.. server.MailsFor("me")];
        Assert.Equal(2, mails.DistinctBy(static mail => mail.Id).Count());
        Assert.Equal(2, mails.DistinctBy(static mail => mail.Content).Count()); // he was first on both, and reads on which
        Assert.All(mails, static mail => Assert.InRange(mail.Id, long.MinValue, -2)); // below letters, and not what another computer's first prize had
        Assert.Equal(2, mails.DistinctBy(static mail => MailText.Localize(mail.Content)).Count()); // they say which board they mean
        MedalRewardConfig medal = RewardText.Read(mails[0].ExtraInfo).OfType<MedalRewardConfig>().Single();
        Assert.Equal(mails.Select(static mail => mail.Id), server.MailsFor("me").Select(static mail => mail.Id)); // once, whoever asks how often
        Assert.Equal(kills, Read<LeaderBoardTypeData>("getYesterdayLeaderBoardInfo", ("leaderBoardName", Board("kill"))).Name);

        int worth = Database.Get<MedalDatabase>().Find(medal.MedalGuid)!.HonorPoint;
        Claim.Pay(RewardText.Read(mails[0].ExtraInfo), popup: false);
        LeaderBoardData mine = Account.Instance.LeaderBoardData;
        mine.CurrentLeaderBoardRule = Read<LeaderBoardRule>("getLeaderBoardRule");
        Assert.Equal(worth, mine.CurrentSeasonHonorPoint);

        string honour = Read<List<LeaderBoardTypeData>>("getLeaderBoardType")[^1].Name!;
        Assert.Equal("0", Send(honour, worth));
        Assert.Contains(Read<List<LeaderBoardItemData>>("getLeaderBoardInfo", ("leaderBoardName", honour)),
            entry => (entry.UserId, entry.Score) == ("me", $"{2 * worth}")); // the other letter is still shut
        now = now.AddDays(28);
        Assert.InRange(Place(honour), 1, 25);
        Assert.Equal($"{Place(honour) - 1}", Ask("queryHonorLevelRank", ("seasonName", honour.Split("_HonorLevel")[0]), ("userId", "me")));
        LeaderBoardItemDetailData card = PlayerRecord.Read(Ask("queryPlayerRecordDetail", ("leaderBoardName", honour), ("userId", "me")))!;
        Assert.Equal(($"{2 * worth}", $"{Place(honour)}"), (card.HonorPoint, card.HonorRank)); // as the board of that term says
        Assert.Contains($"{medal.MedalGuid}", card.MedalList);
        Assert.Equal(0, Place(Read<List<LeaderBoardTypeData>>("getLeaderBoardType")[^1].Name!));
        mine.CurrentLeaderBoardRule = Read<LeaderBoardRule>("getLeaderBoardRule");
        Assert.Equal(0, mine.CurrentSeasonHonorPoint);
    }

    /// <summary>The board of honour has a medal, too, which comes when nothing counts there any more.</summary>
    [Fact]
    public void A_term_that_is_over_shows_the_honour_that_its_board_has_shown()
    {
        string honour = Read<List<LeaderBoardTypeData>>("getLeaderBoardType")[^1].Name!;
        for (int week = 0; week < 4; week++, now = now.AddDays(7))
            Assert.Equal("0", Send(Board("kill"), 50_000));
        foreach (MailInfo mail in server.MailsFor("me"))
            Claim.Pay(RewardText.Read(mail.ExtraInfo), popup: false);
        LeaderBoardData mine = Account.Instance.LeaderBoardData;
        LeaderBoardSeason term = Read<List<LeaderBoardSeason>>("getSeasonData")[0];
        Assert.Equal(5, mine.GetMedalDisplayWindowList(term.StartTime, term.EndTime).Sum(static medal => medal.Count));
        Assert.Equal(Read<List<LeaderBoardItemData>>("getLeaderBoardInfo", ("leaderBoardName", honour)).Find(static one => one.UserId == "me")!.Score,
            $"{mine.HonorOf(term.StartTime, term.EndTime)}");
    }

    [Fact]
    public void A_prize_waits_for_whoever_is_away_for_long()
    {
        string kills = Board("kill");
        Assert.Equal("0", Send(kills, 50_000));
        now = now.AddDays(400);
        Assert.Contains(server.MailsFor("me"), static mail => RewardText.Read(mail.ExtraInfo).OfType<MedalRewardConfig>().Any());
        Assert.Contains(Read<List<LeaderBoardSeason>>("getSeasonData"), static term => term.StartTime.Year == 2026 && term.StartTime.Month == 1);
        now = new DateTime(2015, 1, 1); // an empty battery
        Assert.Empty(Read<List<LeaderBoardSeason>>("getSeasonData"));
    }

    /// <summary>Nights are longer in one place than in another, and whoever first wins where they are short isn't the fastest for that.</summary>
    [Fact]
    public void Neighbours_have_been_where_their_boards_are()
    {
        var best = new HashSet<string>();
        for (int week = 0; week < 4; week++, now = now.AddDays(7))
        {
            foreach (string mode in (string[])["standard", "wild"])
            {
                foreach (string kind in (string[])["kill", "time"])
                {
                    var board = Read<List<LeaderBoardItemData>>("getLeaderBoardInfo", ("leaderBoardName", Board(kind, mode)));
                    Assert.True(board.Count > 5, $"Nobody was there in week {week}: {mode}, {kind}.");
                    Assert.True(best.Add(board[0].Score!));
                }
            }
        }
    }

    [Fact]
    public void Neighbours_did_what_could_be_done_and_not_tomorrow()
    {
        now = now.AddDays(-1); // the board has opened today
        string kills = Board("kill");
        DateTime opened = Read<LeaderBoardRule>("getLeaderBoardRule").MapData!.StartTime;
        var times = new HashSet<DateTime>();
        for (DateTime until = now.AddDays(5); now < until; now = now.AddDays(1))
        {
            foreach (LeaderBoardItemData entry in Read<List<LeaderBoardItemData>>("getLeaderBoardInfo", ("leaderBoardName", kills)))
            {
                LeaderBoardItemDetailData seen = PlayerRecord.Read(Ask("queryPlayerRecordDetail", ("leaderBoardName", kills), ("userId", entry.UserId!)))!;
                var time = DateTime.Parse(seen.RecordTime!, System.Globalization.CultureInfo.InvariantCulture);
                Assert.InRange(time, opened, now);
                times.Add(time.Date);
                var night = JsonSerializer.Deserialize<LeaderBoardBattleConfig>(seen.Detail!, SaveComponent.FieldsToo)!;
                Assert.All(night.LeaderBoardWeaponDetails, static weapon =>
                    Assert.Equal(weapon.WeaponEvoType == WeaponEvoType.Basic ? 0 : 3, weapon.BlessPartTypes.Count)); // as it takes to evolve
            }
        }
        Assert.True(times.Count > 2, "Some nights were better than the first");
    }

    [Fact]
    public void Whoever_is_liked_on_a_board_is_liked_at_least_as_often_in_all()
    {
        string kills = Board("kill");
        Send(kills, 50_000);
        now = now.AddDays(3);
        long all = 0;
        foreach (LeaderBoardItemData entry in Read<List<LeaderBoardItemData>>("getLeaderBoardInfo", ("leaderBoardName", kills)))
        {
            LeaderBoardItemDetailData seen = PlayerRecord.Read(Ask("queryPlayerRecordDetail", ("leaderBoardName", kills), ("userId", entry.UserId!)))!;
            Assert.InRange(long.Parse(seen.LikeCount()), 0, all = long.Parse(seen.TotalLikeCount()));
            if (entry.UserId == "me")
                Assert.Equal(Ask("querySelfLikeCount", ("userId", "me")), $"{all}");
        }
        Assert.Equal("-1", Ask("querySelfLikeCount", ("userId", "nobody")));
    }

    [Theory]
    [InlineData("", 1), InlineData("ThisNameIsLong", 2), InlineData("a<b>", 3), InlineData("Odile", 4), InlineData("小明", 4)]
    public void Names_that_would_not_do_are_refused(string name, int code) => Assert.Equal(code, Rename("somebody", name));

    /// <summary>Whoever begins anew here has his old name, and doesn't play against himself.</summary>
    [Fact]
    public void Who_played_here_before_is_not_in_the_way()
    {
        var state = new WatchState();
        var home = new WatchServer(state, () => now, static () => Account.Instance.UserId);
        string kills = Board("kill");
        string Answer(string function, string fields) => home.Answer(function, fields)!;
        string Score(float score) => "uploadData=" + Uri.EscapeDataString(JsonSerializer.Serialize(
            new LeaderBoardUploadData { UserId = Account.Instance.UserId, LeaderBoardName = kills, Score = score }, SaveComponent.FieldsToo));
        string former = Account.Instance.UserId;
        string Sign() => Answer("modifyName", $"userId={Account.Instance.UserId}&playerName=Rook");
        Assert.Contains("\"status\":0", Sign());
        Assert.Equal("0", Answer("uploadData", Score(50_000)));
        Account.CreateNew(new Version(1, 0, 0));
        Assert.Contains("\"status\":0", Sign());
        Assert.Equal("0", Answer("uploadData", Score(40_000)));
        string board = Answer("getLeaderBoardInfo", "leaderBoardName=" + Uri.EscapeDataString(kills));
        Assert.Contains(Account.Instance.UserId, board);
        Assert.DoesNotContain(former, board);
        Assert.Equal(50_000, state.Players[former].Entries[kills].Score); // should he come back
    }

    [Fact]
    public void Scores_that_cannot_be_are_refused()
    {
        string kills = Board("kill"), time = Board("time"), honour = Read<List<LeaderBoardTypeData>>("getLeaderBoardType")[^1].Name!;
        (string Board, float Score, string User, string Device)[] wrong =
        [
            (kills, 1e9f, "me", "desk"), (kills, -5, "me", "desk"), (time, 1, "me", "desk"), (honour, 1e6f, "me", "desk"),
            ("nowhere", 5, "me", "desk"), (kills, 50, "neighbour:Odile", "desk"), (kills, 50, "nobody", "desk"),
        ];
        Assert.All(wrong, one => Assert.Null(Send(one.Board, one.Score, one.User, one.Device)));
        Assert.Null(Ask("uploadData", ("uploadData", "{ half")));
        Assert.Equal("0", Send(kills, 50));
        Assert.Equal("0", Send(kills, 60, device: "whose settings were lost"));
        Assert.Null(Ask("dropTables"));
    }
}
