using Tests.Accounts;
using Vornhald.PlayerData;
using Vornhald.Services;
using Vornhald.Services.Local;

namespace Tests.UI;

public class WatchTests
{
    static Account Experienced(GameDriver game)
    {
        Account account = game.NewPlayer();
        PlayedDays.SetClock(PlayedDays.Evening);
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", ChaoticSpaceUIForm.FirstNight);
        return account;
    }

    [Fact]
    public void Another_name_costs_nothing()
    {
        using var game = new GameDriver(1080, 1920);
        Account account = Experienced(game);
        account.LeaderBoardData.PlayerName = "Mara";
        game.Game.SaveAccount();
        game.Open<PlayerInfoSettingUIForm>();
        game.Press("EditName");
        game.Pass(0.6);
        game.Type("Nilo"); // instead of the old one
        game.Press("EditNameBackground/Confirm");
        game.WaitFor("the name", () => account.LeaderBoardData.PlayerName == "Nilo");
        game.Pass(0.2);
        Assert.Equal(("Nilo", 0), (game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!.LeaderBoardData.PlayerName, account.BindDiamond.Value));
        game.ExpectNoErrors();
    }

    /// <summary>The way leads from the map to the board, past everything that stands on it.</summary>
    [Fact]
    public void A_guest_signs_the_board_looks_at_the_others_and_goes_out()
    {
        using var game = new GameDriver(1080, 1920);
        Account account = Experienced(game);
        game.Open<MapOverseaUIForm>();
        game.WaitFor("the way in", () => game.Find("ChaoticSpace") != null);
        game.Photograph("watch-map");
        game.Press("ChaoticSpace");
        game.WaitFor<EnterChaoticSpaceUIForm>();
        game.Pass(0.6);
        game.Photograph("watch-sign");
        game.Press("Enter");
        game.WaitFor<ChaoticSpaceUIForm>();
        game.Pass(0.6);
        game.Photograph("watch");
        Assert.NotEqual("", account.LeaderBoardData.PlayerName);
        game.Press("LeaderBoard");
        game.WaitFor<LeaderBoardUIForm>();
        game.Pass(0.6);
        game.Photograph("watch-boards");
        game.Press("Settings");
        game.WaitFor<PlayerInfoSettingUIForm>();
        game.Pass(0.6);
        game.Photograph("watch-profile");
        game.Press("Switch");
        game.Pass(0.6);
        game.Photograph("watch-cards");
        game.Press("SwitchCardBackground/Cancel");
        game.Pass(0.6);
        game.Press("EditName");
        game.Pass(0.6);
        game.Photograph("watch-name");
        game.Press("EditNameBackground/Cancel");
        game.Pass(0.6);
        game.Press("HonorRoom");
        game.WaitFor<LeaderBoardHonorShowroomUIForm>();
        game.Pass(0.6);
        game.Photograph("watch-showroom");
        game.Forms.Close<LeaderBoardHonorShowroomUIForm>();
        game.Forms.Close<PlayerInfoSettingUIForm>();
        game.Pass(0.6);
        game.Press("LeaderBoardItem");
        game.WaitFor<LeaderBoardDetailUIForm>();
        game.Pass(0.6);
        game.Photograph("watch-board");
        int rows = Rows();
        game.Press("Yesterday");
        game.Press("Today"); // before all of yesterday's are there
        game.Pass(0.6);
        Assert.Equal(rows, Rows());
        int Rows() => game.Find("LeaderBoardDetailUIForm")!.Descendants()
            .Count(static thing => thing.Name.StartsWith("PlayerLeaderBoardItem", StringComparison.Ordinal));
        game.Press("Reward");
        game.WaitFor<LeaderBoardRewardDetailUIForm>();
        game.Pass(0.6);
        game.Photograph("watch-prizes");
        game.Forms.Close<LeaderBoardRewardDetailUIForm>();
        game.Pass(0.6);
        game.Press("PlayerLeaderBoardItem1");
        game.WaitFor<LeaderBoardPlayerDetailUIForm>();
        game.Pass(0.6);
        game.Photograph("watch-neighbour");
        game.Press("Like");
        game.WaitFor("the bag", () => game.Find("EquipmentItem") != null);
        game.Pass(0.6);
        game.Photograph("watch-bag");
        game.ExpectNoErrors();
    }

    [Fact]
    public void The_map_marks_a_new_board_until_it_was_looked_at()
    {
        using var game = new GameDriver();
        Sign(game, Experienced(game));
        Assert.Equal([true, true, false], [IsMarked(), IsMarked(), Look()]);

        bool IsMarked()
        {
            game.Open<MapOverseaUIForm>();
            game.WaitFor("the way in", () => game.Find("ChaoticSpace") != null);
            bool isMarked = game.Find("ChaoticSpaceRedPoint") != null;
            game.Finish(game.Forms.Get<MapOverseaUIForm>()!.Close());
            return isMarked;
        }

        bool Look()
        {
            game.Finish(ChaoticSpaceUIForm.Visit());
            game.Finish(game.WaitFor<ChaoticSpaceUIForm>().Close());
            return IsMarked();
        }
    }

    /// <summary>The next start, later that evening.</summary>
    static void ComeBack(GameDriver game)
    {
        game.Game.Start();
        game.Press("Agreement");
        game.WaitFor("the time", static () => TrustedClock.IsSynchronised); // which is today's
        PlayedDays.SetClock(PlayedDays.Evening.AddHours(1));
        game.Press("StartGame");
    }

    static void Sign(GameDriver game, Account account)
    {
        account.LeaderBoardData.PlayerName = "Lio";
        Assert.Equal(0, game.Finish(game.Game.Server.Ask("modifyName", ("userId", account.UserId), ("playerName", "Lio"))));
    }

    static void GoOutWild(GameDriver game)
    {
        game.Finish(ChaoticSpaceUIForm.Visit());
        game.WaitFor<ChaoticSpaceUIForm>();
        game.Pass(0.6);
        game.Press("WildMode");
        game.Pass(0.6);
        game.Photograph("watch-wild");
        game.Press("Enter");
        game.WaitFor<BattleInfoUIForm>();
    }

    static int Kills
    {
        get => BattleContext.Current!.Frame.Find<LevelStatisticsSystem>()!.KillEnemyCnt;
        set => BattleContext.Current!.Frame.Find<LevelStatisticsSystem>()!.KillEnemyCnt = value;
    }

    /// <summary>What stands on the board of the wild watch for this player.</summary>
    static string Score(GameDriver game, Account account)
    {
        LeaderBoardData boards = account.LeaderBoardData;
        string board = boards.CurrentLeaderBoardTypeDataList.First(static board => board.MapMode == MapMode.Wild && board.Type == "kill").Name;
        return Assert.Single(game.Finish(boards.QueryRanking(board))!, entry => entry.UserId == account.UserId).Score!;
    }

    /// <summary>The first victory of the day, with what everybody drinks that night.</summary>
    [Fact]
    public void A_wild_watch_is_won_and_counted()
    {
        using var game = new GameDriver();
        Account account = Experienced(game);
        Sign(game, account);
        GoOutWild(game);
        BattleSnapshot night = game.Game.Stage.Director.Snapshot!;
        Assert.Equal((true, MapMode.Wild, 2), (night.m_IsLeaderBoard, night.m_MapMode, game.Game.Stage.Director.BartendPossessEffectDatas.Count));
        game.Pass(2);
        Kills = 120;
        ResultUIForm.Show(BattleResult.Victory);
        game.WaitFor<ResultUIForm>();
        game.Pass(2);
        Assert.Equal("120", Score(game, account));
        Assert.True(account.LeaderBoardData.ClaimTodayReward);
        game.Press("Again");
        game.WaitFor<ChaoticSpaceUIForm>();
        game.Pass(1);
        game.Photograph("watch-again");
        game.ExpectNoErrors();
    }

    [Fact]
    public void Whoever_comes_home_after_his_board_has_closed_is_told()
    {
        using var game = new GameDriver();
        Account account = Experienced(game);
        Sign(game, account);
        GoOutWild(game);
        game.Game.Stage.Director.Snapshot!.m_StartDateTime = PlayedDays.Evening.AddYears(-1);
        Kills = 120;
        ResultUIForm.Show(BattleResult.Defeat);
        game.WaitFor<ResultUIForm>();
        game.WaitFor("word", () => game.Ui.Object.GetAll<RichText>()
            .Any(static text => text.PlainText.StartsWith("This night no longer counts", StringComparison.Ordinal)));
        game.ExpectNoErrors();
    }

    [Fact]
    public void Whatever_shows_boards_closes_with_them()
    {
        using var game = new GameDriver();
        Sign(game, Experienced(game));
        game.Finish(ChaoticSpaceUIForm.Visit());
        foreach (string way in (string[])["LeaderBoard", "LeaderBoardItem", "Reward"])
        {
            game.Press(way);
            game.Pass(0.6);
        }
        Assert.Equal(4, game.Forms.GetOpeningFormCount());
        PlayedDays.SetClock(PlayedDays.Evening.AddDays(7));
        game.WaitFor("word of it alone", () => game.Forms.GetAll() is [UniversalDialogUIForm], 9);
        game.ExpectNoErrors();
    }

    /// <summary>It strikes four, and pages are made anew.</summary>
    [Fact]
    public void What_he_has_chosen_or_poured_is_there_on_the_next_day()
    {
        using var game = new GameDriver();
        Account account = Experienced(game);
        Sign(game, account);
        game.Game.Login.OnLoginIn();
        game.Pass(0.2);
        game.Finish(ChaoticSpaceUIForm.Visit());
        game.Press("WildMode");
        UIFormBase before = game.Forms.Top!;
        PlayedDays.SetClock(PlayedDays.Evening.AddDays(1));
        game.WaitFor("new page", () => game.Forms.Top != before);
        Assert.NotNull(game.Find("WildMode/Chosen"));
        game.Forms.CloseAll();
        game.Open<BartendingUIForm>();
        game.Press("BartendMateralItem");
        game.Press("BartendMateralItem");
        PlayedDays.SetClock(PlayedDays.Evening.AddDays(2));
        game.Pass(2);
        Assert.True(game.Find("BlendedClick")!.Get<Button>()!.Interactable);
        game.ExpectNoErrors();
    }

    /// <summary>The game ends in the middle of it, and the next start asks what shall become of that night.</summary>
    [Theory]
    [InlineData("Continue")]
    [InlineData("GiveUp")]
    public void An_interrupted_watch_counts_once(string choice)
    {
        string home = Directory.CreateTempSubdirectory("vornhald-watch-").FullName;
        using (var game = new GameDriver(privateFolder: home))
        {
            Account account = Experienced(game);
            account.IsCompleteBeginnerTutorial = true;
            Sign(game, account);
            game.Game.SaveAccount();
            GoOutWild(game);
            Kills = 77;
            game.WaitFor("the night", () => game.Game.Stage.Director.Start);
        } // it knows how to go
        byte[] interrupted = File.ReadAllBytes(Path.Combine(home, "Save", BattleSnapshot.FileName));
        using (var game = new GameDriver(privateFolder: home))
        {
            ComeBack(game);
            game.WaitFor<ComeBackUIForm>();
            game.Pass(0.6);
            game.Press(choice);
            int kills = 77;
            if (choice == "Continue")
            {
                game.WaitFor<BattleInfoUIForm>();
                Assert.Equal(77, Kills);
                kills = Kills += 13;
                ResultUIForm.Show(BattleResult.Defeat);
                game.WaitFor<ResultUIForm>();
                game.Pass(2);
                Assert.Matches(@"^Defeated: No\. \d+ of \d+$", game.Text("Warning"));
            }
            game.Pass(2);
            Assert.Equal($"{kills}", Score(game, Account.Instance));
            File.WriteAllBytes(Path.Combine(home, "Save", BattleSnapshot.FileName), interrupted); // as if the game had ended before it could say so
            Assert.Null(game.Game.Stage.FindInterrupted());
            game.ExpectNoErrors();
        }
        Directory.Delete(home, recursive: true);
    }

    /// <summary>The boards don't answer, and he closes the window on the question what to do.</summary>
    [Fact]
    public void A_score_that_nobody_took_is_sent_at_the_next_start()
    {
        string home = Directory.CreateTempSubdirectory("vornhald-watch-").FullName;
        using (var game = new GameDriver(privateFolder: home))
        {
            Account account = Experienced(game);
            Sign(game, account);
            GoOutWild(game);
            Kills = 77;
            game.Game.Server.CustomUrl = LocalServers.NoticeServer; // which knows no scores, and says so at once
            ResultUIForm.Show(BattleResult.Defeat);
            game.WaitFor<UniversalDialogUIForm>();
            game.Pass(0.6);
            game.Photograph("watch-unsent");
            Assert.Equal([typeof(ResultUIForm), typeof(UniversalDialogUIForm)], game.Forms.GetAll().Select(static form => form.GetType()).TakeLast(2));
        }
        using (var game = new GameDriver(privateFolder: home))
        {
            ComeBack(game);
            game.WaitFor<HallUIForm>();
            game.Pass(1);
            Assert.Equal("77", Score(game, Account.Instance));
            game.ExpectNoErrors();
        }
        Directory.Delete(home, recursive: true);
    }

    [Fact]
    public void A_score_that_the_boards_refuse_is_sent_once()
    {
        using var game = new GameDriver();
        Account account = Experienced(game);
        Sign(game, account);
        GoOutWild(game);
        Kills = 1_000_000;
        ResultUIForm.Show(BattleResult.Defeat);
        game.WaitFor("word", () => game.Ui.Object.GetAll<RichText>()
            .Any(static text => text.PlainText.StartsWith("The harbour office doesn't take", StringComparison.Ordinal)));
        int Refusals() => game.Logged.Count(static line => line.Contains("The boards refuse a score.", StringComparison.Ordinal));
        game.Finish(account.LeaderBoardData.SendNights());
        Assert.Equal(1, Refusals());
        game.ExpectNoErrors();
    }

    /// <summary>The player's progress comes from another computer, and the boards here have never heard of him.</summary>
    [Theory]
    [InlineData("Lio", "Lio")]
    [InlineData("Odile", null)] // somebody else's here
    public void Who_has_signed_elsewhere_is_known_here(string name, string? kept)
    {
        using var game = new GameDriver();
        LeaderBoardData boards = Experienced(game).LeaderBoardData;
        boards.PlayerName = name;
        Assert.True(game.Finish(boards.QueryLeaderBoardData()));
        Assert.Equal(kept, boards.PlayerName);
        string board = boards.CurrentLeaderBoardTypeDataList.First(static board => board.Type == "kill").Name;
        if (kept != null)
        {
            game.Finish(boards.UploadLeaderBoardData(board, 50, "{}"));
            Assert.Contains(game.Finish(boards.QueryRanking(board))!, entry => entry.Name == kept);
        }
        game.ExpectNoErrors();
    }

    /// <summary>Nobody has to start the game again for it.</summary>
    [Fact]
    public void Boards_that_were_being_mended_or_are_those_of_another_week_are_asked_again()
    {
        using var game = new GameDriver();
        LeaderBoardData boards = Experienced(game).LeaderBoardData;
        Assert.True(game.Finish(boards.QueryLeaderBoardData()));
        boards.CurrentLeaderBoardRule = boards.CurrentLeaderBoardRule! with { Maintenance = true };
        Assert.True(game.Finish(boards.QueryLeaderBoardData()));
        Assert.False(boards.CurrentLeaderBoardRule!.Maintenance);
        LeaderBoardMapData week = boards.CurrentLeaderBoardRule.MapData!;
        LeaderBoardMapData next = week with { StartTime = week.EndTime, EndTime = week.EndTime.AddDays(7) };
        boards.CurrentLeaderBoardRule = boards.CurrentLeaderBoardRule with { MapData = next };
        Assert.True(game.Finish(boards.QueryLeaderBoardData())); // the clock was ahead when they were asked for
        Assert.Equal(week, boards.CurrentLeaderBoardRule!.MapData);
    }

    /// <summary>Somebody plays a newer version, or calls himself something that would be obeyed.</summary>
    [Fact]
    public void What_nobody_here_knows_is_left_out_of_a_neighbours_record()
    {
        using var game = new GameDriver();
        LeaderBoardData boards = Experienced(game).LeaderBoardData;
        Assert.True(game.Finish(boards.QueryLeaderBoardData()));
        Guid weapon = Database.Get<WeaponDatabase>().Values[0].Guid;
        LeaderBoardItemDetailData detail = new()
        {
            ConfigVisible = true,
            Detail = $$"""{ "LeaderBoardWeaponDetails": [{ "WeaponGuid": "{{weapon}}", "WeaponEvoType": 99 }, { "WeaponGuid": "{{weapon}}" }] }""",
        };
        game.Open(LeaderBoardPlayerDetailUIForm.OpenAsync(
            new PlayerRecord(boards.CurrentLeaderBoardTypeDataList[0], new LeaderBoardItemData(Account.Instance.UserId, "<size=200>Mara", "7"), 1, detail)));
        Assert.Equal(("Mara", 1), (game.Find("PlayerName")!.Get<RichText>()!.Text, game.Find("Panel/Weapons")!.Children.Count));
        LeaderBoardTypeData board = boards.CurrentLeaderBoardTypeDataList[0];
        boards.LeaderBoardItemDataDic[board.Name] = [new("other", "<size=200>Odile", "9"), new(Account.Instance.UserId, "Mara", "7")];
        Assert.DoesNotContain("<size", Standing.Next(board), StringComparison.Ordinal);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Whatever_a_watch_pours_has_a_name_and_does_something()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        Assert.All(Database.Get<LeaderBoardBartendingDatabase>().Values.Select(static drink => drink.ConvertToBartendPossessEffectData()), static drink =>
        {
            Assert.NotEqual("", BartendingLiquorUIForm.NameOf(drink));
            Assert.True(drink.BartendingFormula != null || drink.LevelDic.Count == 2);
        });
    }
}
