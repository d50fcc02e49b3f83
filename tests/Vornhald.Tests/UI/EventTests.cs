using Engine.Services;
using Vornhald.PlayerData;

namespace Tests.UI;

public class EventTests
{
    [Fact]
    public void Calendars_pay_once_a_day()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        account.SignInData.CanSignIn = true;
        game.Open<EventUIForm>();
        game.Pass(0.5);
        game.Photograph("events");
        game.Click(game.Find("EntryScrollView/Content")!.Children[1].Rect().Center); // below the tasks of the first days
        game.WaitFor<DaysSignInOverSeaUIForm>();
        game.Pass(1.5);
        game.Photograph("first-week");
        Assert.Equal((1, 500, false), (account.SignInData.CurSignNum, account.Coin.Value, account.SignInData.CanSignIn));

        StoreProduct week = game.Game.Store.Products.First(static product => product.Id == Database.Get<DaysSignInOverSeaDatabase>().StoreId);
        File.WriteAllText(Path.Combine(game.PrivateFolder, "purchases.json"), $$"""[{ "ProductId": "{{week.Id}}", "TransactionId": "7" }]""");
        game.Finish(game.Game.Store.Initialize(game.Game.Store.Products)); // the game ended as he bought it, and now he lacks the coins
        Assert.Equal((false, true), (account.NoviceSupportReward, account.SignInData.PaidRewardReceived[0]));
        account.AddCoin((int)Purchases.InCoins(week).Amount);
        game.Press("PayButton");
        game.Press("ButtonGroup/Button");
        game.WaitFor("the second column", () => account.NoviceSupportReward);
        game.Pass(0.5);
        Assert.Equal(1500, account.Coin.Value);
        Assert.Equal([false, true], account.SignInData.PaidRewardReceived[..2]);
        game.Forms.Close<RewardUIForm>();

        // The house has said thanks by itself.
        game.Open<AccumulatedRechargeUIForm>();
        game.Photograph("thanks");
        Assert.Equal((30, 1, false), (account.AccumulatedRechargeData.CurrentPoint, account.AccumulatedRechargeData.RechargeRewards.Count,
            account.AccumulatedRechargeData.HasReward));
        game.Press("WhatCounts");
        game.Pass(0.5);
        game.Photograph("thanks-what-counts");
        game.Press("Detail/Window/Exit");
        game.Press("AccumulatedRechargeUIForm/TopBar/Return");
        game.WaitFor("the calendar", () => !game.Forms.Has<AccumulatedRechargeUIForm>());
        game.Press("Return");
        game.WaitFor("the door", () => !game.Forms.Has<DaysSignInOverSeaUIForm>());

        account.SignInData.CanMonthlySignIn = true;
        game.Open<MonthlySignInUIForm>();
        game.Pass(0.5);
        game.Photograph("month");
        Assert.Equal((1, false), (account.SignInData.MonthlySignInNum, account.SignInData.CanMonthlySignIn));
        Assert.Empty(game.Errors);
    }

    /// <summary>The hall signs by itself, so the offer is what still leads to the calendar after the seventh gift.</summary>
    [Fact]
    public void The_second_column_of_the_first_week_is_on_offer_until_it_is_bought()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.SignInData.CurSignNum = 7;
        game.Open<EventUIForm>();
        Assert.NotNull(Week());
        account.NoviceSupportReward = true;
        game.Pass(1);
        Assert.Null(Week());
        game.ExpectNoErrors();

        RichText? Week() => game.Find("EntryScrollView")!.GetAll<RichText>().FirstOrDefault(static text => text.PlainText == "7/7");
    }

    [Fact]
    public void A_scratch_card_keeps_its_prize_until_it_is_scratched()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        game.Open<DailyLotteryUIForm>();
        int prize = account.LotteryData.lastRandomProbBackUp!.awardNumber;
        game.Press("Return");
        game.WaitFor("the door", () => !game.Forms.Has<DailyLotteryUIForm>());
        game.Open<DailyLotteryUIForm>();
        game.Pass(0.5);
        Assert.Equal(prize, account.LotteryData.lastRandomProbBackUp!.awardNumber);
        RectTransform area = game.Find("Card/ScratchArea")!.Rect();
        game.Drag(area.Center - new Vector2(380, 0), area.Center + new Vector2(380, 0), 20);
        account.LotteryData.ResetLotteryData(); // the new day begins while he scratches
        for (int line = -2; line <= 2; line++)
        {
            game.Drag(area.Center + new Vector2(-380, line * 100), area.Center + new Vector2(380, line * 100), 20);
            if (line == -1)
                game.Photograph("scratch-card");
        }
        game.Photograph("scratch-card-won");
        prize = account.LotteryData.lastDailyLotteryBackUp!.awardNumber;
        Assert.Equal((prize, false), (account.Coin.Value, account.LotteryData.CanGetLuckyLottery));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Keys_scratch_a_card_too()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        game.Open<DailyLotteryUIForm>();
        int prize = account.LotteryData.lastRandomProbBackUp!.awardNumber;
        game.Strike(Key.Enter); // the card is chosen
        game.Pass(0.5);
        game.Strike(Key.Enter);
        game.Strike(Key.Enter);
        Assert.Equal((0, true), (account.Coin.Value, account.LotteryData.CanGetLuckyLottery)); // not at one stroke
        for (int i = 0; i < 4; i++)
            game.Strike(Key.Enter);
        Assert.Equal((prize, false), (account.Coin.Value, account.LotteryData.CanGetLuckyLottery));
        game.ExpectNoErrors();
    }
}
