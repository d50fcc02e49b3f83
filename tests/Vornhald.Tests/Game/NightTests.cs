using Vornhald.PlayerData;

namespace Tests.Game;

/// <summary>Every night counts once, whenever he leaves it and whatever happens to its files.</summary>
[TakesLong]
public sealed class NightTests : LeftNights
{
    public static IEnumerable<TheoryDataRow<string, MapMode>> AllKinds =>
        Kinds.Select(static kind => new TheoryDataRow<string, MapMode>(kind.Place, kind.Mode));

    /// <summary>Each kind tries other ways at each moment, so that all of them are tried. <c>bench -- nights</c> tries each everywhere.</summary>
    [Theory]
    [MemberData(nameof(AllKinds))]
    public void A_night_is_worth_the_same_to_whoever_leaves_it(string place, MapMode mode)
    {
        int kind = Kinds.Index().First(one => one.Item == (place, mode)).Index;
        List<string> losses = FindLosses(place, mode, (moment, way) => (moment + way + kind) % Kinds.Count == 0);
        Assert.True(losses.Count == 0, string.Join('\n', losses));
        Assert.DoesNotContain(game.Errors, static error => !error.Contains("didn't open")); // he left before it could
    }

    [Fact]
    public void Who_leaves_before_the_same_cards_again_and_again_loses_no_ticket()
    {
        Arrive(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        Rise();
        for (int leaves = 0; leaves < 3; leaves++)
        {
            game.WaitFor<LevelUpChooseUIForm>();
            Assert.Equal((leaves, Tickets, "Level 2"), (leaves, Account.Instance.RefreshTicket.Value, game.Text("TitleContent/Title")));
            Spend(isReborn: false);
            Director.SaveMoment();
            var files = Files();
            Leave();
            Arrive(game.Game.Stage.Resume(Resume(files)!));
        }
        game.ExpectNoErrors();
    }

    [Fact]
    public void Who_goes_on_far_from_where_nights_begin_sees_himself_at_once()
    {
        Vector2 place = new(-110, 320);
        Arrive(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        BattleContext.Current!.World.Get<Translation>(BattleContext.Current.Hero).XY = place;
        game.Pass(0.1);
        game.Game.SaveAccount();
        Director.SaveMoment();
        var files = Files();
        Leave();
        Task back = game.Game.Stage.Resume(Resume(files)!);
        game.WaitFor("the night", () => Director.Start);
        game.Frames(2);
        Assert.InRange(Vector2.Distance(place, BattleContext.Current!.Get<RenderList>().View!.Value.Center), 0, 5);
        Arrive(back);
    }

    [Fact]
    public void Chests_that_open_after_a_card_are_his_until_each_has_been_opened()
    {
        Arrive(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        int Chests()
        {
            Director.SaveMoment();
            return Director.Snapshot!.m_BattleTreasureChestDetails.Count;
        }
        int lying = Chests();
        Rise();
        game.WaitFor<LevelUpChooseUIForm>();
        for (int i = 0; i < 2; i++)
            OpenChest(Rarity.Normal);
        game.Pass(1);
        game.Click(game.Find("UpgradeInfo")!.Children[0].Rect().Center);
        for (int left = 2; left > 0; left--)
        {
            game.WaitFor("weapons", () => game.Find("Weapons")?.Children.Count == 3);
            Assert.Equal(lying + left, Chests());
            game.Pass(0.5);
            game.Click(game.Find("Weapons")!.Children[0].Rect().Center);
            game.WaitFor("an empty chest", () => Chests() < lying + left);
            game.WaitFor("another one", () => game.Find("Weapons") == null);
        }
        Assert.Equal(lying, Chests());
        game.ExpectNoErrors();
    }

    [Fact]
    public void What_is_left_in_a_chest_is_found_again_and_what_it_gave_is_not()
    {
        Arrive(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Normal));
        Battle.Gains.MaxWeaponCount = 1;
        int lying = Director.Snapshot!.m_BattleTreasureChestDetails.Count;
        OpenChest(Rarity.Epic);
        foreach ((string answer, Rarity[] rest) in new (string, Rarity[])[] { ("Take", [Rarity.Rare]), ("Discard", [Rarity.Normal]), ("Discard", []) })
        {
            game.WaitFor("part", () => game.Find(answer) != null);
            game.Pass(0.5);
            game.Press(answer);
            Director.SaveMoment();
            Assert.Equal(rest, Director.Snapshot!.m_BattleTreasureChestDetails.Skip(lying).Select(static chest => chest.m_Rarity));
            Assert.Equal(rest.Length == 0, Battle.Gains.Coin > 0);
        }
        game.ExpectNoErrors();
    }

    [Fact]
    public void Two_bosses_who_fall_together_have_a_store_each()
    {
        Arrive(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Endless));
        FellSmallBoss();
        FellSmallBoss();
        for (int left = 2; left > 0; left--)
        {
            game.WaitFor($"store {left}", () => game.Forms.Has<EndlessBossStoreUIForm>() && Director.Snapshot!.m_FelledBosses.Count == left);
            game.Pass(2);
            game.Press("Continue");
            game.WaitFor("street", () => Director.Snapshot!.m_FelledBosses.Count == left - 1);
        }
        game.ExpectNoErrors();
    }

    [Fact]
    public void Who_goes_on_with_a_copy_elsewhere_has_the_tickets_that_his_night_took()
    {
        Arrive(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        Spend(isReborn: false);
        Director.SaveMoment();
        var files = Files();
        Leave();
        Directory.Delete(game.Game.Save.DirPath, recursive: true);
        Directory.CreateDirectory(game.Game.Save.DirPath);
        Assert.Null(Resume([files[0]]));
        Assert.Equal(Tickets, Account.Instance.RefreshTicket.Value);
    }

    /// <summary>Players of that game paid for the bet in the store, and had saved the night before that.</summary>
    [Fact]
    public void A_bet_won_in_an_older_game_is_paid_to_whoever_goes_home()
    {
        var night = new BattleSnapshot { m_Number = 1, m_Coin = 100, m_Deeds = { Stake = 500 }, m_FelledBosses = [new() { m_IsSmall = true }] };
        BattleSnapshot.UpgradeBattleSnapshotDataLogic(night, SaveComponent.SubVersion);
        Assert.Equal((100, 500), (night.m_Coin, night.m_Deeds.Stake)); // it is still open
        night.m_FelledBosses.Add(new());
        BattleSnapshot.UpgradeBattleSnapshotDataLogic(night, SaveComponent.SubVersion);
        Assert.Equal((700, 0), (night.m_Coin, night.m_Deeds.Stake));
    }

    /// <summary>Another boss may still fight.</summary>
    [Fact]
    public void The_view_rests_on_the_boss_who_has_fallen()
    {
        Arrive(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Endless));
        ICenterControlComponent view = Battle.Services.CenterControlComponent;
        Battle.World.Put(Call(-9), new Boss { EndGameTime = 1000 });
        game.WaitFor("his coming", () => !view.FollowPlayer);
        game.WaitFor("street", () => view.FollowPlayer && !Battle.Clock.IsPaused);
        FellSmallBoss();
        game.WaitFor("show", () => !view.FollowPlayer);
        Assert.True(view.Position.X > 0, $"It rests on {view.Position}.");
    }

    /// <summary>A damaged save may tell of any number of loops.</summary>
    [Theory]
    [InlineData(-1)]
    [InlineData(int.MaxValue)]
    public void However_many_loops_a_run_had_it_pays_what_was_found(int loops) => Assert.InRange(NightPay.Coins(
        new BattleSnapshot { m_MapMode = MapMode.Endless, m_EndlessLoopRound = loops, m_Coin = 300 }, isVictory: false).All, 300, 1_000_000);

    /// <summary>Wages only fill the purse, and all that was found is his.</summary>
    [Theory]
    [InlineData(3000, 4500)]
    [InlineData(7500, 8000)]
    [InlineData(9000, 9000)]
    public void A_night_brings_a_full_purse_at_most(int found, int brought) => Assert.Equal(brought, NightPay.Coins(
        new BattleSnapshot { m_MapMode = MapMode.Nightmare, m_Time = 900, m_Coin = found }, isVictory: true).All);

    /// <summary>A run up the lane is over in a minute and a half.</summary>
    [Fact]
    public void Whoever_is_caught_halfway_up_the_lane_has_earned_a_third()
    {
        ParkourMapConfig lane = Database.Get<MapDatabase>().Values.OfType<ParkourMapConfig>().First();
        int Earned(float seconds, bool isVictory) => NightPay.Coins(
            new BattleSnapshot { m_MapMode = MapMode.Easy, m_MapGuid = lane.Guid, m_Time = seconds }, isVictory).All;
        Assert.InRange(3f * Earned(lane.VictoryTime / 2, isVictory: false) / Earned(lane.VictoryTime, isVictory: true), 0.95f, 1.05f);
    }

    [Fact]
    public void A_night_that_cannot_be_saved_as_it_goes_on_is_told_and_saved_later()
    {
        Arrive(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        string file = game.Game.Save.FileOf(BattleSnapshot.FileName);
        byte[] before = File.ReadAllBytes(file);
        Directory.CreateDirectory(file + ".new");
        Director.Time += 30;
        game.WaitFor("words", () => game.Forms.GetOverlay<RightTips>() != null && game.Text("TipsText").Contains("can't be saved"));
        Assert.Equal(before, File.ReadAllBytes(file));
        Directory.Delete(file + ".new");
        Director.Time += 30;
        game.WaitFor("another try", () => !before.AsSpan().SequenceEqual(File.ReadAllBytes(file)));
        game.ExpectNoErrors();
    }

    /// <summary>A directory stands in the way of a file that can't be written: a full disk has room only for the smaller of two.</summary>
    [Theory]
    [InlineData("no room for the progress")]
    [InlineData("no room for the progress, but later")]
    [InlineData("no room for the night")]
    [InlineData("the progress is damaged")]
    [InlineData("the night is gone")]
    public void Whatever_happens_to_its_files_a_night_is_paid_once(string fault)
    {
        Account.LoadSave(begun.Copy());
        game.Game.SaveAccount();
        GoOut();
        Earn();
        (string Name, byte[]? Content)[] before = Files();
        string obstacle = fault.StartsWith("no room", StringComparison.Ordinal) ? Names[fault == "no room for the night" ? 1 : 0] + ".new" : "nothing";
        obstacle = Directory.CreateDirectory(Path.Combine(game.Game.Save.DirPath, obstacle)).FullName;
        ResultUIForm.Show(BattleResult.Defeat);
        Dictionary<string, long> earned = Look();
        Leave();
        BattleSnapshot? offered = fault switch
        {
            "the progress is damaged" => Recover(),
            "the night is gone" => Resume([before[0], before[1] with { Content = null }]),
            _ => GoOutAgain(),
        };
        if (offered != null)
            BattleSettlement.Book(offered, BattleResult.Defeat);
        Assert.Null(Difference(earned, Look()));

        void GoOut()
        {
            Task going = game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Easy);
            if (game.Game.HasUnsaved)
                game.Press("ButtonGroup/Button"); // he has to hear of it first
            game.Finish(going);
            game.WaitFor("start", () => Director.Start);
        }

        BattleSnapshot? GoOutAgain()
        {
            GoOut();
            if (fault.EndsWith("later", StringComparison.Ordinal))
                Directory.Delete(obstacle);
            Director.SaveMoment();
            if (fault == "no room for the night")
            {
                BattleSettlement.Book(Director.Snapshot!, BattleResult.Defeat); // he turns back at once, and the file still has the first one
                earned = Look();
            }
            Leave();
            BattleSnapshot? found = Resume(Files());
            return found?.m_Time < Seconds ? null : found;
        }

        BattleSnapshot? Recover()
        {
            Account.LoadSave(game.Game.Save.LoadBackup<Account>(GameHost.AccountFile).Value);
            game.Game.Stage.TakeBackBook();
            return game.Game.Stage.FindInterrupted();
        }
    }
}
