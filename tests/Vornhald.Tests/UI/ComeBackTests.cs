using System.Net;
using Tests.Services;
using Vornhald.PlayerData;
using Vornhald.Services;

namespace Tests.UI;

public sealed class ComeBackTests : IDisposable
{
    readonly GameDriver game = new();

    public ComeBackTests() => game.OldPlayer();

    public void Dispose() => game.Dispose();

    /// <summary>What he had found, and his wages for 95 easy seconds.</summary>
    const long Worth = 120 + 39;
    /// <summary>Who falls early gets a little more than for his time. A night that was over so soon doesn't pay twice.</summary>
    const int Defeat = 185;

    internal static BattleSnapshot Night()
    {
        HeroConfig hero = Database.Get<HeroDatabase>().Values[0];
        WeaponConfig own = Database.Get<WeaponDatabase>().Find(hero.WeaponParam.Guid)!,
            other = Database.Get<WeaponDatabase>().Values.First(weapon => weapon != own);
        var night = new BattleSnapshot
        {
            m_IsValid = true, m_MapGuid = Database.Get<MapDatabase>().Values[0].Guid, m_MapMode = MapMode.Easy, m_HeroGuid = hero.Guid,
            m_HeroSkinGuid = hero.HeroSkinConfigs[0].Guid, m_Hp = 37.6f, m_MaxHp = 120, m_Coin = 120.9f, m_Time = 95, m_Level = 3,
            m_StartDateTime = new DateTime(2026, 5, 1, 21, 0, 0),
            m_TypeStoreObjectQueue =
            {
                [typeof(DamageSystem)] = new([0f]), [typeof(NightLedger)] = new([12, 1, new Dictionary<int, int> { [0] = 12 }]),
            },
        };
        night.AddWeapon(own.Guid, isDefault: true, 0);
        night.AddWeapon(other.Guid, isDefault: false, 1);
        night.AddPart(1, other.Guid, new WeaponPart(other.GetPartConfigList()[0]));
        return night;
    }

    void Interrupt(BattleSnapshot night)
    {
        game.Game.Save.BinarySave(BattleSnapshot.FileName, night);
        game.Game.Start();
        game.Press("Agreement");
        game.Press("StartGame");
    }

    [Theory]
    [InlineData("Continue")]
    [InlineData("GiveUp")]
    public void An_interrupted_battle_is_offered_once(string choice)
    {
        BattleSnapshot night = Night();
        night.EvoWeapon(1, night.m_BattleWeaponDetails[1].m_WeaponGuid, (WeaponEvoType)99); // the game has it no longer
        if (choice == "GiveUp")
        {
            night.m_BattleSnapshotEvents.Insert(1, new BattleSnapshotGetWeapon { m_Index = 1, m_WeaponGuid = Guid.NewGuid() }); // nor this
            night.m_Deeds.Stake = 900;
        }
        Account.Instance.CurrentHeroGuid = Database.Get<HeroDatabase>().Values[1].Guid;
        Interrupt(night);
        ComeBackUIForm form = game.WaitFor<ComeBackUIForm>();
        game.Pass(0.6);
        game.Photograph("come-back");
        Assert.Equal(("38/120", "01:35"), (game.Text("LifeValueText"), game.Text("TimeText")));
        game.Strike(Key.Down);
        Assert.Equal("Continue", game.Ui.Keys.Widget?.Object.Name);
        game.Press(choice);
        if (choice == "Continue")
        {
            game.WaitFor<BattleInfoUIForm>();
            Assert.InRange(game.Game.Stage.Director.Time, 95, 110);
            Assert.Equal(night.m_HeroGuid, Account.Instance.CurrentHeroGuid);
        }
        else
        {
            game.WaitFor<UniversalDialogUIForm>();
            game.Pass(0.5);
            Assert.Contains("900", game.Text("Background/Content"));
            game.Press("ButtonGroup/SecondButton");
            game.WaitFor<ResultUIForm>();
            Assert.Equal((Defeat, 12), (Account.Instance.Coin.Value, Account.Instance.StatisticsData.GetStatisticsCount(AchievementDataType.Fight,
                "Kill")));
            Assert.Null(game.Game.Stage.FindInterrupted());
            game.Game.Save.BinarySave(BattleSnapshot.FileName, Night()); // as if the game had ended before it could say so
            Assert.Null(game.Game.Stage.FindInterrupted());
        }
        game.ExpectNoErrors();
    }

    /// <summary>The captain had led him to the boat, and doesn't do so again when the window was closed in that night.</summary>
    [Fact]
    public void What_he_learnt_before_the_night_stays_learnt()
    {
        Account.Instance.BeginLessons();
        game.Game.SaveAccount();
        Account.Instance.Learn(LessonKind.Map);
        game.Game.EnterBattle(Database.Get<MapDatabase>().Values[0], MapMode.Easy).Forget();
        game.WaitFor("the night", static () => BattleContext.Current != null);
        Assert.True(game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!.HasLearnt(LessonKind.Map));
    }

    /// <summary>The map repeats, and only the copy around him exists.</summary>
    [Fact]
    public void The_street_is_there_as_soon_as_he_sees_it_again()
    {
        BattleSnapshot night = Night();
        night.m_HeroPos = new Vector2(0, 200);
        Interrupt(night);
        game.WaitFor<ComeBackUIForm>();
        game.Pass(0.6);
        game.Press("Continue");
        game.WaitFor<LoadingMapUIForm>();
        game.WaitFor("the street around him", () => BattleContext.Current?.World is { } world && world.Query<MapItem, SpriteMatrix>().ToList()
            .Exists(thing => world.Get<SpriteMatrix>(thing).Position.Y > night.m_HeroPos.Y + 10));
        Assert.True(game.Forms.Has<LoadingMapUIForm>());
    }

    /// <summary>Won is won and fallen is fallen, whenever the game was closed.</summary>
    [Theory]
    [InlineData(BattleResult.Victory, 2)]
    [InlineData(BattleResult.Defeat, 2)]
    [InlineData(BattleResult.Defeat, 0)]
    public void A_night_that_was_over_goes_on_at_its_end(BattleResult result, int lives)
    {
        BattleSnapshot night = Night();
        (night.m_IsOver, night.m_Result, night.m_Rules) = (true, result, new MechanicsData(0, lives));
        Account.Instance.ModifyRebornTick(3);
        game.Game.SaveAccount();
        Interrupt(night);
        game.WaitFor<BattleFinishUIForm>();
        game.Pass(1);
        game.Photograph($"come-back-{result}");
        Assert.Equal(0, Account.Instance.Coin.Value);
        if (result == BattleResult.Defeat)
        {
            game.Press(lives > 0 ? "Reborn" : "AdReborn");
            game.WaitFor<BattleInfoUIForm>();
            Assert.Equal(lives > 0 ? 3 : 2, Account.Instance.RebornTicket.Value);
            game.Pass(0.5);
            game.Photograph("come-back-revived");
            HPData hp = BattleContext.Running.World.Get<HPData>(BattleContext.Running.Hero);
            Assert.InRange(hp.Hp.FillAmount, 0.9f, 1);
            Assert.False(game.Game.Save.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value!.m_IsOver);
        }
        else
        {
            game.WaitFor<ResultUIForm>(); // by itself: there is nothing to choose
            game.Pass(1);
            game.Photograph("come-back-result");
            Assert.Equal(2 * (Worth + 375), Account.Instance.Coin.Value);
            game.Press("Confirm");
            game.WaitFor<HallUIForm>();
        }
        game.ExpectNoErrors();
    }

    [Theory]
    [InlineData(false, false, 0)]
    [InlineData(true, false, 1)]
    [InlineData(true, true, 0)]
    public void Whoever_gives_up_his_first_night_alone_still_gets_the_first_crate(bool hasLearned, bool hasPlayed, int crates)
    {
        Account account = Account.Instance;
        account.BeginLessons(); // it waits in the storeroom until he has been there
        (account.IsCompleteBeginnerTutorial, account.IsCompletePlayIndependently) = (hasLearned, hasPlayed);
        Bartender.Held.Add(new());
        Assert.Equal(1 + crates, BattleSettlement.Book(Night(), BattleResult.Defeat)!.Rewards.Count);
        Assert.Null(BattleSettlement.Book(Night(), BattleResult.Defeat));
        Assert.Empty(Bartender.Held); // it was for this night
        MaterialBoxMaterial crate = Database.Get<MaterialBaseDatabase>().GetMaterials<MaterialBoxMaterial>()[0];
        Assert.Equal((crates, Defeat, true), (account.MaterialPackData.GetMaterialItemData(crate.Guid)?.Count ?? 0, account.Coin.Value,
            account.IsCompleteBeginnerTutorial));
    }

    [Theory]
    [InlineData(BattleResult.Victory, true, 600, 0, 2, 0)]
    [InlineData(BattleResult.Victory, false, 600, 0, 1, 0)]
    [InlineData(BattleResult.Victory, false, 600, 3, 2, 2)]
    [InlineData(BattleResult.Defeat, false, 300, 3, 2, 2)]
    [InlineData(BattleResult.Defeat, false, 107, 3, 1, 3)]
    public void The_first_nights_of_a_day_and_first_victories_pay_twice(BattleResult result, bool isFirst, int seconds, int left, int times, int leftThen)
    {
        Account account = Account.Instance;
        BattleSnapshot night = Night();
        (night.m_Time, account.DoubleCoinCount) = (seconds, left);
        if (!isFirst)
            account.FindPlace(night.m_MapGuid)!.FirstRewards[MapMode.Easy] = Vornhald.PlayerData.TaskStatus.Claim;
        BattleSettlement settled = BattleSettlement.Book(night, result)!;
        Assert.Equal((times * settled.Coins, leftThen), (settled.Pay, account.DoubleCoinCount));
        Assert.Equal(settled.Pay, account.StatisticsData.GetStatisticsCount(AchievementDataType.Collect, "Coin")); // the tally says what the result said
    }

    /// <summary>On watch he drinks what everybody has, and without end what he buys there. His own waits on the counter.</summary>
    [Theory]
    [InlineData(MapMode.Normal, true), InlineData(MapMode.Standard, false), InlineData(MapMode.Endless, false)]
    public void Only_a_night_that_empties_his_own_glasses_says_so(MapMode mode, bool isEmpty)
    {
        Bartender.Held.Add(new());
        BattleSnapshot night = Night();
        (night.m_MapMode, night.m_LiquorPossessEffectData) = (mode, [new()]);
        Assert.Equal((isEmpty, isEmpty ? 0 : 1), (BattleSettlement.Book(night, BattleResult.Defeat)!.HasEmptiedGlasses, Bartender.Held.Count));
    }

    [Fact]
    public void What_an_older_game_has_left_is_paid_out()
    {
        BattleSnapshot night = Night();
        night.m_Deeds.KilledKinds[9999] = 3; // a creature that this version doesn't know
        night.m_TypeStoreObjectQueue.Clear();
        Interrupt(night);
        game.WaitFor<RewardUIForm>();
        Assert.Equal((Defeat, Account.DoublesPerDay), (Account.Instance.Coin.Value, Account.Instance.DoubleCoinCount));
        Assert.Null(game.Game.Stage.FindInterrupted());
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_night_whose_file_is_damaged_is_found_as_it_was_before()
    {
        game.Game.Save.BinarySave(BattleSnapshot.FileName, Night());
        game.Game.Save.BinarySave(BattleSnapshot.FileName, Night());
        File.WriteAllText(Path.Combine(game.Game.Save.DirPath, BattleSnapshot.FileName), "half a nig");
        Assert.NotNull(game.Game.Stage.FindInterrupted());
        Assert.NotNull(game.Game.Stage.FindInterrupted());
    }

    [Fact]
    public void Whoever_cannot_go_on_as_all_files_of_his_night_are_damaged_is_told_so_once()
    {
        for (int i = 0; i < 2; i++)
            game.Game.Save.BinarySave(BattleSnapshot.FileName, Night());
        foreach (string file in Directory.GetFiles(game.Game.Save.DirPath, BattleSnapshot.FileName + "*"))
            File.WriteAllText(file, "half a nig");
        game.Game.Start();
        game.Press("Agreement");
        game.Press("StartGame");
        game.WaitFor<UniversalDialogUIForm>();
        Assert.Contains("last night", game.Text("Background/Content"));
        Assert.Null(game.Game.Stage.FindInterrupted());
        Assert.False(game.Game.Stage.HasLostNight);
    }

    [Theory]
    [InlineData(null, true)]
    [InlineData("", true)]
    [InlineData("somebody before him", false)]
    public void A_night_is_offered_to_whoever_began_it(string? player, bool isOffered)
    {
        BattleSnapshot night = Night();
        night.m_Loadout = player == null ? Account.Instance.Pack(night.m_HeroGuid, Database.Get<MapDatabase>().Values[0]) : new Loadout { Player = player };
        game.Game.Save.BinarySave(BattleSnapshot.FileName, night);
        Assert.Equal(isOffered, game.Game.Stage.FindInterrupted() != null);
    }

    [Fact]
    public void A_report_is_sent_once_in_half_an_hour()
    {
        using var server = new MailServer(takesMail: true);
        game.Game.Mail = MailServer.Sender(server);
        Interrupt(Night());
        game.WaitFor<ComeBackUIForm>();
        game.Pass(0.6);
        game.Press("Feedback");
        game.Pass(0.4);
        game.Press("InputField");
        game.Type("ab");
        game.Press("Confirm");
        Assert.Equal("A few more words, please.", game.Text("ResultDesc"));
        game.Press("InputField");
        game.Type(" door at the end of the quay is stuck, and whoever knocks on it for long enough falls through the floor");
        game.Pass(1.2);
        game.Photograph("feedback");
        game.Press("Confirm");
        game.WaitFor<UniversalDialogUIForm>();
        Assert.Contains(BattleSnapshot.FileName, server.Heard);
        game.Press("Button");
        game.Press("Feedback");
        game.Pass(0.4);
        game.Press("InputField");
        game.Type("And another thing");
        game.Press("Confirm");
        Assert.Contains("half an hour", game.Text("ResultDesc"));
        game.ExpectNoErrors();
    }

    [Theory]
    [InlineData("1.0.0", "2026-05-01T00:00:00", null)]
    [InlineData("any", "2026-05-01T00:00:00", null)]
    [InlineData("99.0", "2026-05-01T00:00:00", "LeaderBoardBattleExpire")]
    [InlineData("1.0.0", "2026-05-01T21:00:00", "LeaderBoardBattleExpire")]
    [InlineData(null, "", "ServerErrorCode5")]
    public void A_ranked_battle_goes_on_while_its_board_is_open(string? leastVersion, string opened, string? fault)
    {
        BattleSnapshot night = Night();
        string map = night.m_MapGuid.ToString();
        var server = new ServerComponent(new HttpClient(new Boards(function => function switch
        {
            "minVersion" => leastVersion,
            "getLeaderBoardRule" => """{"seasonName":"Spring"}""",
            _ => $$"""[{"name":"Spring_HonorLevel"},{"name":"{{map}},wild,kill","startTime":"{{opened}}","endTime":"2026-05-08T00:00:00"}]""",
        })), new ServiceSettings { GameServer = "http://localhost" });
        var boards = new LeaderBoardData();
        Assert.Equal(fault, game.Finish(LeaderBoardTypeData.WhyNot(server, "desktop", boards, night.m_MapGuid, MapMode.Wild, night.m_StartDateTime)));
    }

    sealed class Boards(Func<string, string?> answer) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation) =>
            Task.FromResult(answer(request.RequestUri!.Segments[^1]) is { } body
                ? new HttpResponseMessage(HttpStatusCode.OK) { Content = new StringContent(body) } : new HttpResponseMessage(HttpStatusCode.BadGateway));
    }
}
