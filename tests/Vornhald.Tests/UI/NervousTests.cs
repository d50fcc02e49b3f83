using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>Somebody who presses everything twice and leaves in the middle gets what he paid for, once.</summary>
public sealed class NervousTests : IDisposable
{
    readonly GameDriver game = new();
    readonly Account account;

    public NervousTests()
    {
        account = game.NewPlayer();
        game.Finish(game.Game.LoadHall());
    }

    public void Dispose() => game.Dispose();

    void PressTwice(SceneObject button)
    {
        Vector2 place = button.Rect().Center;
        game.Click(place);
        game.Click(place);
    }

    [Fact]
    public void Goods_are_given_once()
    {
        long coins = account.Coin.Value;
        for (int visit = 0; visit < 2; visit++)
        {
            game.Open<StoreOverSeaUIForm>(); // what is free today is his at once
            Assert.Equal(coins + 300, account.Coin.Value);
            game.Press("StoreOverSeaUIForm/TopBar/Return");
            game.WaitFor("the hall", () => game.Forms.Top is HallUIForm);
        }
    }

    [Fact]
    public void A_parcel_is_seen_however_hastily_its_word_was_said()
    {
        game.Finish(game.Game.AccountServices.Init(game.Game.Channel));
        game.Open<CdkeyUIForm>();
        game.Type("dry socks");
        Vector2 say = game.Find("CdkeyUIForm/Confirm")!.Rect().Center;
        game.Click(say);
        game.Frames(6);
        game.Click(say);
        game.Pass(1);
        Assert.IsType<RewardUIForm>(game.Forms.Top);
    }

    [Fact]
    public void A_day_that_was_left_before_it_paid_is_still_due()
    {
        account.SignInData.CanSignIn = true;
        game.Forms.Open<DaysSignInOverSeaUIForm>();
        game.WaitFor<DaysSignInOverSeaUIForm>();
        game.Press("DaysSignInOverSeaUIForm/TopBar/Return");
        game.WaitFor("hall", () => !game.Forms.Has<DaysSignInOverSeaUIForm>());
        bool due = account.SignInData.CanSignIn;
        Assert.Equal(due ? 0 : 500, account.Coin.Value);
        game.Open<DaysSignInOverSeaUIForm>();
        game.Pass(1);
        Assert.Equal(500, account.Coin.Value);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Who_presses_the_way_back_twice_is_home_and_not_on_his_way_out()
    {
        for (int frames = 1; frames < 16; frames += 3)
        {
            game.Open<RepositoryUIForm>();
            game.Pass(0.5);
            Vector2 back = game.Find("RepositoryUIForm/TopBar/Return")!.Rect().Center;
            game.Click(back);
            game.Frames(frames);
            game.Click(back);
            game.Pass(1.5);
            Assert.IsType<HallUIForm>(game.Forms.Top);
        }
    }

    [Fact]
    public void The_night_begins_once()
    {
        (account.IsCompletePlayIndependently, account.LastBattleResult) = (true, BattleResult.Defeat); // help lies in the boat
        foreach (MapMode mode in Enum.GetValues<MapMode>())
            account.MapData.MapItemList[0].UnlockMapMode(mode);
        game.Open<MapOverseaUIForm>();
        game.Pass(1);
        PressTwice(game.Find("btnChoose")!);
        game.Haste = 8;
        game.WaitFor<BattleInfoUIForm>();
        BattleContext battle = BattleContext.Current!;
        game.Pass(3);
        Assert.Same(battle, BattleContext.Current);
        Assert.False(account.HasEnterEndlessMode);
        game.ExpectNoErrors();
    }

    /// <summary>Whoever can't decide gets what he pressed first.</summary>
    [Fact]
    public void Of_two_ways_into_the_night_the_first_counts()
    {
        foreach (MapMode mode in Enum.GetValues<MapMode>())
            account.MapData.MapItemList[0].UnlockMapMode(mode);
        game.Open<MapOverseaUIForm>();
        game.Pass(1);
        game.Click(game.Find("MapPreview")!.Rect().Center);
        game.WaitFor("modes", () => game.Find("Easy/Btn") != null);
        game.Pass(1);
        Vector2 other = game.Find("Normal/Btn")!.Rect().Center;
        game.Click(game.Find("Easy/Btn")!.Rect().Center);
        game.Click(other);
        game.Haste = 8;
        game.WaitFor<BattleInfoUIForm>();
        game.Pass(3);
        Assert.Equal(MapMode.Easy, game.Game.Stage.Director.MapMode);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Help_and_no_help_lead_into_one_night()
    {
        (account.IsCompletePlayIndependently, account.LastBattleResult) = (true, BattleResult.Defeat);
        game.Game.Ads.Init(new PaidVideos());
        int entered = 0;
        game.Finish(TimeLimitedReinforcementUIForm.Offer(() =>
        {
            entered++;
            return Task.CompletedTask;
        }, MapMode.Easy));
        game.WaitFor<TimeLimitedReinforcementUIForm>();
        game.Pass(1);
        Vector2 without = game.Find("Enter")!.Rect().Center;
        game.Press("ShowReward");
        game.Click(without);
        game.Click(without);
        game.Pass(2);
        Assert.Equal(1, entered);
    }

    [Fact]
    public void A_page_that_is_called_back_while_it_leaves_comes_back()
    {
        game.Open<EventUIForm>();
        Task leaving = game.Forms.Get<EventUIForm>()!.Close();
        game.Forms.Open<EventUIForm>();
        game.Finish(leaving);
        game.Pass(1);
        Assert.True(game.Forms.Has<EventUIForm>());
        leaving = game.Forms.Get<EventUIForm>()!.Close();
        EventUIForm again = game.Finish(game.Forms.OpenAsync<EventUIForm>());
        Assert.True(leaving.IsCompleted);
        Assert.Same(again, game.Forms.Get<EventUIForm>());
    }

    [Fact]
    public void A_second_answer_to_a_notice_presses_nothing_below_it()
    {
        game.Pass(1);
        UniversalDialogData.Create("Tip", "text").AddOkBtn();
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(0.5);
        SceneObject ok = game.Find("ButtonGroup/Button")!;
        bool isPressed = false;
        SceneObject below = game.Forms.Get<HallUIForm>()!.SceneObject.AddChild("Below");
        below.Rect().Stretch();
        below.Add(new Image { RaycastTarget = true });
        below.Add(new Button()).Click += () => isPressed = true;
        PressTwice(ok);
        Assert.False(isPressed);
        game.WaitFor("end", () => !game.Forms.Has<UniversalDialogUIForm>());
        game.Click(new Vector2(540, 1200));
        Assert.True(isPressed);
    }
}
