using Tests.Accounts;
using Vornhald.Framework;
using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>What the tavern gives, it gives once, whatever happens while somebody looks at it.</summary>
public class OnceTests
{
    /// <summary>The player stands before his tasks, with a day of them done, and it strikes four.</summary>
    [Fact]
    public void A_day_that_begins_before_an_open_page_pays_yesterday_once()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        var evening = new DateTime(2027, 1, 4, 20, 0, 0); // a Monday, before the crates take their turn
        PlayedDays.SetClock(evening);
        try
        {
            game.Game.Login.OnLoginIn();
            game.Pass(0.2);
            foreach (DailyTaskOverSeaItemData task in account.DailyTaskOverSeaData.DailyTaskOverSeaItemDatas.ToArray())
                account.AddTaskProgress(task.Key, task.Target);
            foreach (DailyTaskItemData order in account.DailyTaskData.PlayerTaskList.ToArray())
                account.AddTaskProgress(order.Key, order.Target);
            game.Open<DailyWeeklyOverSeaTaskUIForm>();
            game.Pass(0.6);
            if (game.Forms.Has<RewardUIForm>())
                game.Forms.Close<RewardUIForm>(); // a deed has brought somebody
            game.Press("Row/Orders");
            game.Pass(0.6);
            Assert.DoesNotContain(account.DailyTaskData.PlayerTaskList,
                static order => order.DailyTaskStatus == DailyTaskStatus.Complete); // paid when they were seen
            UIFormBase before = game.Forms.Top!;
            long had = Worth(account);

            PlayedDays.SetClock(evening.AddDays(2));
            game.WaitFor("new page", () => game.Forms.Top is DailyWeeklyOverSeaTaskUIForm page && page != before);
            game.Pass(0.6);
            Assert.True(game.Find("Row/Orders")!.Get<Toggle>()!.IsOn);
            Assert.Equal(had, Worth(account));
            Assert.Equal(Database.Get<SupplyBoxDataBase>().GetRotateBoxRound(), account.SupplyBoxData.RotateBoxRound); // for whatever he buys now
            game.ExpectNoErrors();
        }
        finally
        {
            TrustedClock.Synchronise(null);
        }
    }

    /// <summary>The player has scratched his card, thinks about another one, and it strikes four.</summary>
    [Fact]
    public void The_first_card_of_a_day_is_free_however_late_he_presses()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.AddCoin(1000);
        account.LotteryData.Draw(LotteryType.Lucky);
        account.LotteryData.Finish(LotteryType.Lucky);
        game.Open<DailyLotteryUIForm>();
        account.LotteryData.ResetLotteryData();
        long had = account.Coin.Value;
        game.Press("AdsButton");
        Assert.Equal((had, true), (account.Coin.Value, account.LotteryData.lastRandomProbBackUp != null));
        game.ExpectNoErrors();
    }

    static long Worth(Account account) => account.Coin.Value + account.BindDiamond.Value + account.DailyTaskData.TaskEnergy
        + account.MaterialPackData.Materials.Values.Sum(static material => (long)material.Count);

    [Fact]
    public void An_envelope_that_opens_twice_pays_once()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        SignUpActivityItemData festival = AddEnvelopes(account);
        long had = Worth(account);
        SpringRedPacketUIForm.Open(festival); // it opens by itself, and he presses it all the same
        game.WaitFor<SpringRedPacketUIForm>();
        game.Click(game.Find("Stage/Packet")!.Rect().Center);
        game.WaitFor<RewardUIForm>();
        long once = Worth(account) - had;
        game.Pass(2);
        Assert.True(once > 0);
        Assert.Equal(had + once, Worth(account));
        Assert.Equal(((SpringRedPacket)festival.GetActivityConfig()!).SpringSignInConfigs[festival.GetDayIndex(TrustedClock.Now) - 1].RewardList.Sum(
            static reward => reward.GetCount()), once);
        game.ExpectNoErrors();
    }

    static SignUpActivityItemData AddEnvelopes(Account account)
    {
        DateTime start = TrustedClock.Now.AddDays(-1);
        BaseActivityItemData festival = Database.Get<ActivityDatabase>().Values.OfType<SpringRedPacket>().First().CreateAccountData("envelopes", start,
            start.AddDays(7))!;
        festival.ResetData(TrustedClock.Now);
        account.ActivityData.AddNewActivity(festival);
        return (SignUpActivityItemData)festival;
    }

    [Fact]
    public void Who_leaves_an_envelope_while_it_opens_has_what_was_in_it()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        long had = Worth(account);
        SpringRedPacketUIForm.Open(AddEnvelopes(account));
        game.WaitFor<SpringRedPacketUIForm>();
        game.Forms.Close<SpringRedPacketUIForm>();
        game.Forms.Release<SpringRedPacketUIForm>();
        game.WaitFor<RewardUIForm>();
        Assert.True(Worth(account) > had);
        game.ExpectNoErrors();
    }

    [Fact]
    public void The_top_of_a_season_has_no_more_levels_to_sell()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        var season = (PassOverSeaData)Database.Get<ActivityDatabase>().Values.OfType<PassOverSeaActivity>().First().CreateAccountData("season",
            TrustedClock.Now, TrustedClock.Now.AddDays(20));
        account.ActivityData.AddNewActivity(season);
        season.AddLevel(PassOverSeaData.HighestLevel - 1);
        account.AddCurrency(1000, CurrencyType.Diamond);
        game.Open<PassOverSeaUIForm>();
        game.Forms.Close<RewardUIForm>(); // somebody has come with all those lamps
        game.Pass(0.5);
        game.Press("BuyLevel");
        game.Pass(0.4);
        Vector2 confirm = game.Find("BuyLevelPage/Window/Confirm")!.Rect().Center;
        game.Click(confirm);
        game.Click(confirm);
        game.Pass(1);
        Assert.Equal((PassOverSeaData.HighestLevel, 1000 - season.GetPassOverSeaActivity()!.BuyLevelPrice), (season.NowLevel, account.Diamond.Value));
        Assert.Null(game.Find("BuyLevel"));
        game.ExpectNoErrors();
    }

    /// <summary>Two of one ornament in ten crates: a summary shows both, and closes.</summary>
    [Fact]
    public void Twins_come_out_of_crates_like_anything_else()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        foreach (BeginnerSupplyBoxConfig first in Database.Get<SupplyBoxDataBase>().Values.OfType<BeginnerSupplyBoxConfig>())
            account.SupplyBoxData.BeginnerBoxDic[first.Guid] = new BeginnerBoxData { Count = 10 }; // else somebody speaks about them
        SupplyBoxUIForm form = game.Open<SupplyBoxUIForm>();
        var ring = new OrnamentRewardConfig { Guid = Database.Get<OrnamentDatabase>().Values[0].Guid };
        form.Reveal(form.Selected, [new DrawnReward(ring, ring), new DrawnReward(ring, ring)]);
        game.Pass(0.6);
        game.Press("SkipButton");
        game.WaitFor("both", () => game.Find("SupplyBoxShowAllItemPanel")?.Descendants().Count(static thing => thing.Name == "RewardItem") == 2);
        game.Press("ContinueButton");
        game.Pass(0.5);
        Assert.Null(game.Find("SupplyBoxShowAllItemPanel"));
        game.ExpectNoErrors();
    }

    /// <summary>Where the house gives what videos would pay for, other cards are still worth a ticket.</summary>
    [Theory]
    [InlineData(2, 1, 3)] // those of the house go first
    [InlineData(0, 2, 3)]
    [InlineData(0, 0, 2)]
    public void Other_cards_take_what_is_free_then_tickets_then_nothing(int free, int tickets, int presses)
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Game.Ads.Init(new BuiltInAds());
        Account.Instance.RefreshTicket.Modify(tickets - Account.Instance.RefreshTicket.Value);
        Account.Instance.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 4); // he knows the shop, which sells more
        game.Haste = 8;
        game.Finish(game.Game.EnterBattle(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        game.WaitFor<BattleInfoUIForm>();
        game.Haste = 1;
        BattleContext battle = BattleContext.Current!;
        battle.World.Get<MechanicsData>(battle.Hero).FreshCount = free;
        battle.Gains.ModifyExp(battle.Gains.LevelUpNeed(2)).Forget();
        game.WaitFor<LevelUpChooseUIForm>();
        game.Pass(0.8);
        int sets = 0;
        for (int press = 0; press < presses; press++)
        {
            SceneObject before = game.Find("UpgradeInfo")!;
            game.Press("Refresh");
            game.Pass(0.8);
            sets += game.Find("UpgradeInfo") != before ? 1 : 0;
        }
        game.Photograph($"other-cards-{free}-{tickets}");
        Assert.Equal((free + tickets, 0), (sets, (int)Account.Instance.RefreshTicket.Value));
        Assert.True(game.Forms.Has<LevelUpChooseUIForm>());
        game.ExpectNoErrors();
    }
}
