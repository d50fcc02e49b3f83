using Tests.Accounts;
using Vornhald.PlayerData;

namespace Tests.UI;

public class FestivalTests
{
    [Fact]
    public void A_festival_decorates_the_hall_and_the_boxes_take_their_turn()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        BaseActivityConfig festival = Database.Get<ActivityDatabase>().Values.First(static config => config.ContentConfigs.OfType<SpecialHallEntryConfig>()
            .Any());
        PlayedDays.SetClock(PlayedDays.Evening);
        account.ActivityData.AddNewActivity(festival.CreateAccountData("lanterns", PlayedDays.Evening, PlayedDays.Evening.AddDays(1))!);
        account.AccumulatedRechargeData.CurrentPoint = 5;
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        game.Photograph("festival");
        Assert.NotNull(game.Find("Festival/Lanterns"));
        Assert.Equal((Database.Get<SupplyBoxDataBase>().GetRotateBoxRound(), 0), (account.SupplyBoxData.RotateBoxRound,
            account.AccumulatedRechargeData.CurrentPoint));
        game.ExpectNoErrors();
    }

    /// <summary>A window that stays open for days gets each day's gift, and follows the festivals.</summary>
    [Fact]
    public void The_days_go_on_for_whoever_stays_in_the_hall()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 6);
        void Sleep(int month, int day, int hour)
        {
            PlayedDays.SetClock(new DateTime(month == 12 ? 2026 : 2027, month, day, hour, 0, 0));
            game.Pass(3);
        }
        Sleep(12, 18, 20);
        game.Finish(game.Game.AccountServices.Init(game.Game.Channel));
        game.Game.Login.OnLoginIn();
        game.Finish(game.Game.LoadHall());
        game.Pass(3);
        Assert.Equal((1, null), (account.SignInData.MonthlySignInNum, game.Find("Festival/Stars")));
        Sleep(12, 19, 5);
        Assert.NotNull(game.Find("Festival/Stars"));
        Sleep(12, 20, 5);
        Assert.Equal(3, account.SignInData.MonthlySignInNum);
        Sleep(1, 4, 5);
        Assert.Null(game.Find("Festival/Stars"));
        game.Open<MapOverseaUIForm>();
        Assert.Null(game.Find("TaruNetwork"));
        Sleep(1, 5, 5);
        Assert.NotNull(game.Find("TaruNetwork"));
        Assert.Equal(2, account.SignInData.MonthlySignInNum);
        game.Photograph("fair-begins");
        Sleep(1, 4, 20); // his clock was ahead
        Assert.Null(game.Find("TaruNetwork"));
        Sleep(1, 5, 5);
        Assert.NotNull(game.Find("TaruNetwork"));
        Assert.Equal(2, account.SignInData.MonthlySignInNum);
        game.ExpectNoErrors();
    }

    static T Begin<T>(GameDriver game, string key, int day) where T : BaseActivityItemData
    {
        Account account = game.NewPlayer();
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 6);
        DateTime start = TrustedClock.Now.AddHours(-4).Date.AddHours(5).AddDays(1 - day); // days begin at four
        var record = Database.Get<ActivityDatabase>().Values.Select(config => config.CreateAccountData(key, start, start.AddDays(8))).OfType<T>().First();
        record.ResetData(TrustedClock.Now);
        account.ActivityData.AddNewActivity(record);
        return record;
    }

    /// <summary>Goes from the mark in the hall to what it means, which takes two presses.</summary>
    static void GoThere(GameDriver game)
    {
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        game.WaitFor("the mark", () => game.Find("EventArea/EventRedTips") != null);
        game.Press("EventArea/Event");
        game.WaitFor<EventUIForm>();
        game.Pass(0.6);
        game.Photograph("events-festival");
        game.Click(game.Find("EntryScrollView/Content")!.Children[0].Rect().Center);
    }

    [Fact]
    public void A_festivals_coins_buy_what_there_is_only_now()
    {
        using var game = new GameDriver();
        var record = Begin<StoreActivityItemData>(game, "lanterns", 2);
        Account.Instance.AddCoin(400);
        GoThere(game);
        game.WaitFor<ActivityUIForm>();
        record.CoinCount = 720;
        Vector2 more = game.Find("MoreCoins")!.Rect().Center;
        foreach (PointerPhase phase in (PointerPhase[])[PointerPhase.Down, PointerPhase.Up, PointerPhase.Down, PointerPhase.Up])
            game.Display.Pending.Enqueue(input => input.Add(new PointerEvent(phase, 0, more))); // the second press is here before the parcel
        game.WaitFor<RewardUIForm>();
        Assert.Equal(740, record.CoinCount);
        game.Forms.Close<RewardUIForm>();
        game.Pass(0.5);
        game.Photograph("festival-shop");
        game.Press("BuySkin");
        game.Press("PurchasePanel/Window/Buy");
        game.WaitFor<RewardUIForm>();
        game.Forms.Close<RewardUIForm>();
        SellHeroSkinConfig look = record.Goods.OfType<SellHeroSkinConfig>().First();
        Assert.True(Account.Instance.HeroData.HasSkin(look.HeroGuid, look.SkinGuid));
        int left = 740 - look.Price;
        Assert.Equal(left, record.CoinCount);
        game.Click(game.Find("ItemScrollView/Content")!.Children[0].Rect().Center);
        game.Pass(0.5);
        game.Press("PurchasePanel/Window/Max");
        game.Photograph("festival-buy");
        game.Press("PurchasePanel/Window/Buy");
        Assert.True(record.CoinCount < 30);
        game.WaitFor<RewardUIForm>();
        game.Forms.Close<RewardUIForm>();

        Account.Instance.AddCoin(Account.Instance.Coin.MaxValue); // so others would be wasted
        record.CoinCount = 500;
        game.Forms.Get<ActivityUIForm>()!.Open(record.Goods.OfType<SellExchangeItemConfig>().First());
        game.Pass(0.5);
        game.Press("PurchasePanel/Window/Buy");
        Assert.Equal(500, record.CoinCount);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Todays_envelope_opens_by_itself_and_a_missed_one_has_a_price()
    {
        using var game = new GameDriver();
        var record = Begin<SignUpActivityItemData>(game, "envelopes", 3);
        Account.Instance.AddCoin(250);
        game.Finish(game.Game.LoadHall());
        SpringRedPacketUIForm.Open(record);
        game.WaitFor<RewardUIForm>();
        game.Forms.Close<RewardUIForm>();
        game.Pass(0.5);
        long left = Account.Instance.Coin.Value - Videos.PriceOf(AdPlaceId.ActivitySignUp).Amount;
        game.Click(game.Find("SpringRedPacketUIForm/Days")!.Children[1].Rect().Center);
        game.Press("Open");
        game.WaitFor<RewardUIForm>();
        game.Forms.Close<RewardUIForm>();
        game.Pass(0.5);
        game.Photograph("envelopes-late");
        Assert.Equal([3, 2], record.SignClearRewardDic.Keys);
        Assert.Equal(left, Account.Instance.Coin.Value);
        Assert.DoesNotContain(SignUpActivityRewardType.NewCanReward, record.SignClearRewardDic.Values);
        game.ExpectNoErrors();
    }

    /// <summary>Whoever stands there at four in the morning is offered nothing more of it.</summary>
    [Fact]
    public void Each_page_closes_with_its_festival()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        DateTime now = TrustedClock.Now;
        foreach (BaseActivityConfig festival in Database.Get<ActivityDatabase>().Values)
        {
            BaseActivityItemData? record = festival.CreateAccountData($"{festival.Guid}", now.AddDays(-2), now.AddDays(1));
            if (record == null || Festivals.Screen(record) is not { } page)
                continue;
            account.ActivityData.AddNewActivity(record);
            Festivals.Open(record);
            game.WaitFor(page.Name, IsOpen);
            game.Pass(1);
            Assert.True(IsOpen());
            record.UpdateDateTime(now.AddDays(-2), now);
            record.Enable = false;
            game.WaitFor($"end of {page.Name}", () => !IsOpen(), 5);

            bool IsOpen() => game.Forms.GetAll().Any(form => form.GetType() == page);
        }
        game.ExpectNoErrors();
    }

    /// <summary>The player only passes through the calendar, and both rewards are his.</summary>
    [Fact]
    public void What_a_festival_has_left_keeps_no_calendar_waiting()
    {
        using var game = new GameDriver();
        var record = Begin<SignUpActivityItemData>(game, "envelopes", 3);
        record.UpdateDateTime(TrustedClock.Now.AddDays(-9), TrustedClock.Now.AddDays(-2));
        record.Enable = false;
        Account.Instance.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 1);
        Account.Instance.SignInData.CanMonthlySignIn = true;
        game.Finish(game.Game.LoadHall());
        Assert.DoesNotContain(SignUpActivityRewardType.NewCanReward, record.SignClearRewardDic.Values);
        Assert.Equal(1, Account.Instance.SignInData.MonthlySignInNum);
        game.ExpectNoErrors();
    }

    static FestivalNightConfig Fair => Database.Get<ActivityDatabase>().Values.OfType<FestivalNightConfig>().First();

    /// <summary>Somebody who knows festivals, in the last hours of one that has a night of its own.</summary>
    static FestivalNightItemData BeginFair(GameDriver game)
    {
        Account account = game.NewPlayer();
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 6);
        account.IsCompleteBeginnerTutorial = true;
        TrustedClock.Synchronise(TrustedClock.Computer.GetUtcNow());
        account.ActivityData.AddNewActivity(Database.Get<ActivityDatabase>().Values.OfType<StoreActivityConfig>().First(static shop =>
            shop.ActivityBaseDropConfigList.OfType<ActivityCoinMapDropConfig>().Any(static drop => drop.MapGuid == Fair.Map.Value!.Guid))
            .CreateAccountData("shop", TrustedClock.Now.AddDays(-3), TrustedClock.Now.AddDays(3)));
        var night = (FestivalNightItemData)Fair.CreateAccountData("fair", TrustedClock.Now.AddDays(-3), TrustedClock.Now.AddHours(5))!;
        account.ActivityData.AddNewActivity(night);
        account.ActivityData.ResetAllActivityData(TrustedClock.Now);
        return night;
    }

    static void Win(GameDriver game)
    {
        game.WaitFor<BattleInfoUIForm>();
        game.Pass(1);
        ResultUIForm.Show(BattleResult.Victory);
        game.WaitFor<ResultUIForm>();
        game.Pass(2);
    }

    [Fact]
    public void A_festivals_own_night_is_won_from_the_map_and_counts_for_no_place()
    {
        using var game = new GameDriver(1080, 1920);
        FestivalNightItemData night = BeginFair(game);
        Account account = Account.Instance;
        game.Open<MapOverseaUIForm>();
        game.Photograph("fair-map");
        Assert.StartsWith("04:", game.Text("TaruNetworkCountDown").Trim());
        game.Press("TaruNetwork");
        game.WaitFor("the way in", () => game.Find("Easy/Btn") != null);
        game.Pass(0.6);
        game.Photograph("fair-place");
        game.Press("Easy/Btn");
        Win(game);
        game.Photograph("fair-won");
        Assert.True(night.Place.HasWon(MapMode.Easy));
        Assert.Equal(100, account.BindDiamond.Value);
        Assert.True(account.ActivityData.OpenActivityItemList.OfType<StoreActivityItemData>().First().CoinCount >= 40);
        Assert.Null(account.MapData.GetMapItemData(night.Place.Guid));
        account.ActivityData.Announce([]); // the fair closes while he looks at what he has won
        game.Press("Again");
        game.WaitFor<HallUIForm>();
        game.ExpectNoErrors();
    }

    /// <summary>The way in is shut, but nobody loses a night that he was in.</summary>
    [Fact]
    public void A_festivals_night_goes_on_after_the_festival()
    {
        using var game = new GameDriver();
        FestivalNightItemData night = BeginFair(game);
        game.Finish(game.Game.EnterBattle(Fair.Map.Value!, MapMode.Easy));
        game.WaitFor<BattleInfoUIForm>();
        game.Game.Stage.Director.Night.Diary.SaveBattleSnapshot();
        game.Finish(game.Game.LeaveBattle());
        Account.Instance.ActivityData.Announce([]);
        game.Open<MapOverseaUIForm>();
        Assert.Null(game.Find("TaruNetwork"));
        game.Forms.CloseAll();
        BattleSnapshot interrupted = game.Game.Stage.FindInterrupted()!;
        Assert.True(BattleStage.CanResume(interrupted));
        game.Finish(game.Game.Stage.Resume(interrupted));
        Win(game);
        Assert.Equal((true, 100), (night.Place.HasWon(MapMode.Easy), Account.Instance.BindDiamond.Value));
        Assert.Null(game.Find("Again"));
        game.ExpectNoErrors();
    }

    /// <summary>The day changes at four, also for whoever looks at the map or at the list of what is on.</summary>
    [Fact]
    public void What_begins_or_ends_is_seen_by_whoever_looks_on()
    {
        using var game = new GameDriver();
        BeginFair(game);
        List<BaseActivityItemData> festivals = Account.Instance.ActivityData.OpenActivityItemList;
        string shop = festivals[0].GetActivityConfig()!.Name.Of(game.Game.Texts);
        foreach ((Func<UIFormBase> open, Func<bool> shows) in ((Func<UIFormBase>, Func<bool>)[])
            [(game.Open<MapOverseaUIForm>, () => game.Find("TaruNetwork") != null),
            (game.Open<EventUIForm>, () => game.Find("EntryScrollView")!.GetAll<RichText>().Any(text => text.Text == shop))])
        {
            festivals.ForEach(static festival => festival.Enable = false);
            open();
            foreach (bool isOn in (bool[])[false, true, false])
            {
                festivals.ForEach(festival => festival.Enable = isOn);
                game.Pass(1);
                Assert.Equal(isOn, shows());
            }
        }
        game.ExpectNoErrors();
    }

    /// <summary>The story goes from the first word to the applause, and then nothing of it is left on the door.</summary>
    [Fact]
    public void A_festival_tells_a_story_and_its_heroine_stays()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 6);
        BaseActivityConfig opera = Database.Get<ActivityDatabase>().Values.OfType<TheShadowOfThePastStoryConfig>().First();
        BaseActivityItemData record = opera.CreateAccountData("opera", TrustedClock.Now.AddDays(-1), TrustedClock.Now.AddDays(9))!;
        StoryItemData story = account.StoryData.StoryList[^1];

        // Before the festival nobody stands there.
        game.Finish(game.Game.LoadHall());
        Assert.Null(game.Ui.Object.Descendants().FirstOrDefault(static thing => thing.Name == "Balena"));
        game.Game.UnloadHall();
        game.Forms.CloseAll();
        account.ActivityData.AddNewActivity(record);
        GoThere(game);
        game.WaitFor<ActivityStoryUIForm>();
        game.Pass(0.5);
        game.Photograph("opera");
        game.Press("ActivityStoryUIForm/TopBar/Return");
        game.Pass(0.5);
        game.Press("EventUIForm/TopBar/Return");
        game.WaitFor("the hall", () => game.Forms.GetOpeningFormCount() == 1);
        Listen();
        Assert.Equal(1, story.ItemStageIndex);
        account.StoryData.GoOn(new() { KilledKinds = { [-1] = 15 } });
        account.StoryData.CheckStoryProgress(EffectScene.Hall, invokeEffect: true);
        Assert.Equal(2, story.ItemStageIndex);
        CreateItemOnMap score = Database.Get<StoryDatabase>().Find(story.StoryGuid)!.StoryStageList[2].EffectList.OfType<CreateItemOnMap>().First();
        account.CollectionData.AddCollectionData(score.CollectionGuid);
        account.StoryData.CheckStoryProgress(EffectScene.Hall, invokeEffect: true);
        game.Game.Hall!.Guests.RestartDialog();
        Listen();
        Assert.Equal(StoryState.Finish, story.ItemStoryState);
        Assert.True(record.HasNews);
        game.Open(ActivityStoryUIForm.OpenAsync(record));
        game.WaitFor<RewardUIForm>();
        game.Photograph("opera-told");
        Assert.Contains(account.HeroData.HeroItemList, static hero => Database.Get<HeroDatabase>().Find(hero.Guid)!.HallTemplateName == "Balena");
        Assert.True(opera.IsOver);
        game.ExpectNoErrors();

        // She stands on the square, is greeted, and goes on with her story at once.
        void Listen()
        {
            for (int stage = story.ItemStageIndex; story.ItemStageIndex == stage;)
            {
                if (game.Find("Front")!.Get<CanvasGroup>()!.Alpha < 1)
                {
                    game.Press("Near/Doorway/Sign/Label/Above/Press"); // nothing else is open outside, and still a sign leads there
                    game.WaitFor("the square", () => game.Find("Front")!.Get<CanvasGroup>()!.Alpha == 1);
                }
                game.Pass(1.5);
                game.Press("Balena/Above/Bubble");
                game.WaitFor<StoryUIForm>();
                game.Pass(0.8);
                game.Photograph("opera-talk");
                for (; game.Forms.Has<StoryUIForm>(); game.Pass(1.8))
                    game.Press(game.Find("Answers/Answer") != null ? "Answers/Answer" : "StoryUIForm/Next");
            }
        }
    }
}
