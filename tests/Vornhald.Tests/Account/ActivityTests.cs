using System.Globalization;
using Vornhald.PlayerData;
using Vornhald.Services;
using Vornhald.Services.Local;

namespace Tests.Accounts;

public sealed class ActivityTests
{
    static readonly DateTime start = new(2026, 5, 10, 15, 0, 0);
    readonly Account account;

    public ActivityTests()
    {
        Content.Load<HeroDatabase>();
        account = Account.CreateNew(new Version(1, 0, 0));
    }

    T Open<T>() where T : BaseActivityItemData
    {
        foreach (BaseActivityConfig config in Database.Get<ActivityDatabase>().Values)
        {
            if (config.CreateAccountData(config.Name.Key, start, start.AddDays(20)) is not T record)
                continue;
            record.ResetData(start);
            account.ActivityData.AddNewActivity(record);
            return record;
        }
        throw new InvalidOperationException($"No festival has a {typeof(T).Name}.");
    }

    [Theory]
    [InlineData("2026-05-10 04:00", 1)]
    [InlineData("2026-05-11 03:59", 1)]
    [InlineData("2026-05-11 04:00", 2)]
    [InlineData("2026-05-09 05:00", 1)]
    [InlineData("2026-05-08 03:00", 0)]
    public void Days_of_a_festival_begin_at_four(string now, int day) =>
        Assert.Equal(day, ActivityTimeCalc.GetDayIndex(start, DateTime.Parse(now, CultureInfo.InvariantCulture), 4));

    [Fact]
    public void Festival_coins_have_their_limits_and_buy_only_what_they_suffice_for()
    {
        var record = Open<StoreActivityItemData>();
        StoreActivityConfig config = record.GetStoreActivityConfig()!;
        int byVideos = config.ActivityCoinAdsSingleValue * config.ActivityCoinAdsMaxGetCount;
        for (int i = 0; i < 10; i++)
            record.AddActivityCoin(isUseAds: true, config.ActivityCoinAdsSingleValue);
        Assert.Equal((byVideos, false), (record.CoinCount, record.CanAddActivityCoinByAds()));
        record.AddActivityCoin(isUseAds: false, 100_000);
        Assert.Equal(config.ActivityCoinBasicLimtValue, record.GetCoinCountInBattle);
        record.ResetData(start.AddDays(2));
        record.AddActivityCoin(isUseAds: false, 100_000);
        Assert.Equal(config.ActivityCoinBasicLimtValue * 3 + byVideos, record.CoinCount);

        SellItemBaseConfig goods = config.ContentConfigs.OfType<StoreActivityShop>().First().SellItemBaseConfigs.First(static goods => goods.PurchasesNum > 2);
        record.CoinCount = goods.Price * 2;
        Assert.Equal(2, record.GetCanPurchaseNum(goods.Itemguid));
        Assert.False(record.PurchaseItem(goods.Itemguid, 3));
        Assert.True(record.PurchaseItem(goods.Itemguid, 2));
        Assert.Equal((0, goods.PurchasesNum - 2), (record.CoinCount, record.GetPurchaseNum(goods.Itemguid)));
    }

    /// <summary>It is paid even if the festival wasn't over, as somebody's clock was ahead.</summary>
    [Fact]
    public void What_a_festivals_coins_are_worth_is_paid_once()
    {
        var record = Open<StoreActivityItemData>();
        int Settle(bool isOn)
        {
            record.Enable = isOn;
            return account.ActivityData.SettleEnded(record.EndTime.AddDays(1)).Sum(static reward => ((CoinRewardConfig)reward).RewardCoin);
        }
        int worth = (int)record.Goods.OfType<SellExchangeActivityCoinConfig>().First().ExchangeRatio;
        record.CoinCount = 507;
        Assert.Equal((0, 500 * worth, 0), (Settle(isOn: true), Settle(isOn: false), Settle(isOn: false)));
        Assert.True(record.PurchaseItem(record.Goods.First(static goods => goods.Price == 150).Itemguid, 2));
        record.CoinCount += 340;
        Assert.Equal((0, 40 * worth), (Settle(isOn: true), Settle(isOn: false)));
    }

    [Fact]
    public void A_festival_sells_nobody_what_he_has()
    {
        var record = Open<StoreActivityItemData>();
        SellItemBaseConfig pet = record.Goods.OfType<SellPetConfig>().First();
        record.CoinCount = pet.Price;
        Assert.Equal(1, record.GetCanPurchaseNum(pet.Itemguid));
        pet.ConvertRewardItem(1)!.GetReward();
        Assert.Equal((0, 0), (record.GetPurchaseNum(pet.Itemguid), record.GetCanPurchaseNum(pet.Itemguid)));
    }

    /// <summary>Whoever heard the end of it and didn't come for the applause gets it when the festival is over.</summary>
    [Fact]
    public void A_story_pays_what_it_owes_once()
    {
        var opera = Database.Get<ActivityDatabase>().Values.OfType<TheShadowOfThePastStoryConfig>().First();
        foreach (int time in (int[])[1, 2])
            account.ActivityData.AddNewActivity(opera.CreateAccountData($"opera-{time}", start.AddDays(42 * time), start.AddDays(42 * time + 14))!);
        BaseActivityItemData first = account.ActivityData.ActivityItemDatas[0], second = account.ActivityData.ActivityItemDatas[1];
        StoryItemData story = account.StoryData.Find(opera.StoryGuid)!;
        while (story.ItemStoryState != StoryState.Finish)
            story.UpdateStoryStage();
        first.Enable = false;
        Assert.Empty(account.ActivityData.SettleEnded(second.StartTime)); // it is on again, and he can take it himself
        second.Enable = false;
        Assert.Equal(opera.RewardList, account.ActivityData.SettleEnded(second.EndTime.AddDays(1)));
        Assert.Empty(account.ActivityData.SettleEnded(second.EndTime.AddDays(1)));
    }

    [Fact]
    public void A_season_gives_levels_then_tokens()
    {
        var season = Open<PassOverSeaData>();
        PassOverSeaActivity config = season.GetPassOverSeaActivity()!;
        season.AddExp(config.ExpPerLevel * 3 + 1);
        Assert.Equal((3, 1, PassRewardStatus.CanReceive, PassRewardStatus.InComplete), (season.NowLevel, season.NowExp, season.FreePassReward[3],
            season.PaidPassReward[3]));
        season.AddLevel(config.MaxLevel - 1);
        Assert.Equal((config.PassTokensPerLevel * 2, config.PassTokensPerLevel * 2), (season.StoragePassTokens, season.HighLevelPassStoragePassTokens));
        season.BuyHighLevelPass();
        Assert.Equal((config.PassTokensPerLevel * 4, 0, PassRewardStatus.CanReceive), (season.StoragePassTokens, season.HighLevelPassStoragePassTokens,
            season.PaidPassReward[3]));
        season.AddLevel(1000);
        Assert.Equal(100, season.NowLevel);

        PassOverSeaTaskData task = season.WeekTaskDatas[0];
        account.AddTaskProgress(task.Key, task.Target + 10);
        Assert.Equal((task.Target, Vornhald.PlayerData.TaskStatus.Complete), (task.Progress, task.TaskStatus));
        season.ResetData(start.AddDays(21));
        Assert.Empty(account.ActivityData.OpenActivityItemList);
    }

    [Fact]
    public void Every_day_has_its_envelope()
    {
        var record = Open<SignUpActivityItemData>();
        Assert.True(record.JudgeSingleDayComplete(start));
        record.CompleteActivitySignUp(start, 0);
        record.ResetData(start.AddHours(1));
        Assert.False(record.JudgeSingleDayComplete(start));
        record.ResetData(start.AddDays(1));
        Assert.True(record.JudgeSingleDayComplete(start.AddDays(1)));
    }

    [Fact]
    public void Festivals_come_again_under_another_name()
    {
        var calendar = new FestivalCalendar { Festivals = [new Festival { Key = "fair", Activity = new("x"), First = start, Days = 3, EveryDays = 10 }] };
        string? On(double days) => calendar.On(start.AddDays(days)).Select(static activity => activity.Key).FirstOrDefault();
        Assert.Equal([null, "fair-1", null, "fair-2"], new[] { On(-1), On(2.9), On(3), On(10) });
    }

    /// <summary>The built-in services announce at the login what is on today.</summary>
    [Fact]
    public void The_login_opens_what_is_on_and_begins_the_day()
    {
        using var app = new TestApp();
        var settings = new ServiceSettings();
        using var http = new HttpClient(new LocalServers(settings, new LocalServerState()));
        var services = new FenmarlMailRuntime(http, settings, "1.0");
        app.Finish(services.Init("desktop"));
        using var root = new FrameworkRoot(app.App);
        LoginBookkeeping login = root.Add(new LoginBookkeeping(services, "desktop"));
        login.OnLoginIn();
        app.Finish(Task.Run(async () =>
        {
            while (account.ActivityData.OpenActivityItemList.Count == 0 || account.SignInData.NoviceTaskDay == 0)
                await Task.Delay(1);
            return true;
        }));
        Assert.Contains(account.ActivityData.OpenActivityItemList, static activity => activity is PassOverSeaData);
        Assert.Equal(1, account.SignInData.NoviceTaskDay);
        Assert.DoesNotContain(app.Logged, static line => line.StartsWith("Error", StringComparison.Ordinal));
    }

    [Fact]
    public void Whoever_takes_nothing_in_a_year_loses_nothing()
    {
        var year = new PlayedDays();
        year.Play(new(2026, 12, 14), 364, static day => day % 4 != 3);
        Assert.Empty(year.Mistakes);
        Assert.Contains(year.Runs, static run => run.Closed != null && run is { Record: PassOverSeaData, Rewards: > 20 });
        Assert.Equal((52, 51), (year.Weeks, year.Chests));
    }
}
