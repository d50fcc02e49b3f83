using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>Screens that only other editions have.</summary>
public sealed class FirstEditionTests : IDisposable
{
    readonly GameDriver game = new(1080, 1920);
    readonly Account account;

    public FirstEditionTests()
    {
        account = game.NewPlayer();
        ChannelSetting.Edition = new ChannelSetting
        {
            FormerScreens = [nameof(HeroUIForm), nameof(GlobalEnhancementUIForm), nameof(DaysSignInUIForm), nameof(OverseasMapUIForm), nameof(BlindBoxUIForm),
                nameof(StoreUIForm),
                nameof(WeekRewardUIForm)],
        };
        game.Game.HasNoAds = true; // who needs no videos is given at once
    }

    public void Dispose()
    {
        ChannelSetting.Edition = null;
        game.Dispose();
    }

    void Open(string screen)
    {
        game.Forms.Open(UIForms.Find("UIForm." + screen)!);
        game.WaitFor(screen, () => game.Forms.Top?.GetType().Name == screen);
        game.Pass(1);
        game.Photograph("first-edition/" + screen);
    }

    [Fact]
    public void Without_the_edition_there_are_none()
    {
        ChannelSetting.Edition = null;
        Assert.Null(UIForms.Find(nameof(HeroUIForm)));
        Assert.NotNull(UIForms.Find(nameof(OverseasHeroManageUIForm)));
    }

    [Theory]
    [InlineData(nameof(HeroUIForm), "TopBar/Return")]
    [InlineData(nameof(GlobalEnhancementUIForm), "TopBar/Return")]
    [InlineData(nameof(StoreUIForm), "TopBar/Return")]
    [InlineData(nameof(BlindBoxUIForm), "TopBar/Return")]
    [InlineData(nameof(OverseasMapUIForm), "ExitButton")]
    [InlineData(nameof(DaysSignInUIForm), null)]
    public void Each_is_left_by_mouse(string screen, string? wayOut)
    {
        Open(screen);
        if (wayOut != null)
            game.Press(wayOut);
        else
            game.Click(new Vector2(540, 60)); // beside the window
        game.WaitFor("the end of " + screen, () => game.Forms.Top?.GetType().Name != screen);
        game.ExpectNoErrors();
    }

    [Fact]
    public void The_chest_of_the_week_is_opened_by_hand()
    {
        account.DailyTaskData.AddTaskEnergy(100);
        game.Open<DailyWeeklyOverSeaTaskUIForm>();
        game.Press("Orders");
        game.Press("OpenChest");
        game.WaitFor<WeekRewardUIForm>();
        game.Pass(0.5);
        game.Press("WeekRewardUIForm/Open");
        game.WaitFor<RewardUIForm>();
        Assert.True(account.DailyTaskData.AdvanceReceive);
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_stranger_comes_along_for_a_night_or_for_good()
    {
        HeroConfig captain = Database.Get<HeroDatabase>().Values.First(static hero => hero.LockStateConfig is CoinUnlockStateConfig);
        account.AddCoin(((CoinUnlockStateConfig)captain.LockStateConfig!).UnlockCoin + (int)Videos.PriceOf(AdPlaceId.TrialHero).Amount);
        long coins = account.Coin.Value;
        Open(nameof(HeroUIForm));
        game.Press("HonorButton");
        game.Pass(0.5);
        game.Photograph("first-edition/ranks");
        HeroUIForm form = game.Forms.Get<HeroUIForm>()!;
        form.Meet(captain);
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(0.6);
        game.Photograph("first-edition/stranger");
        game.Press("AdButton");
        game.WaitFor("the end of the page", () => !game.Forms.Has<HeroUIForm>());
        Assert.Equal((captain.Guid, coins - Videos.PriceOf(AdPlaceId.TrialHero).Amount, null), (account.CurrentHeroGuid, account.Coin.Value,
            account.HeroData.GetHeroItemData(captain.Guid)));
        Open(nameof(HeroUIForm));
        Assert.NotNull(game.Find("EnableHero")); // the player can still change his mind
        game.Finish(game.Game.EnterBattle(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        game.WaitFor<BattleInfoUIForm>();
        game.Open<PauseUIForm>();
        string name = game.Text("HeroName");
        game.Forms.Close<PauseUIForm>();
        ResultUIForm.Show(BattleResult.Defeat);
        game.WaitFor<ResultUIForm>();
        Assert.Equal((captain.HeroSkinConfigs[0].Name.Of(game.Game.Texts), name), (name, game.Text("HeroName")));
        game.Finish(game.Game.LeaveBattle());
        Assert.NotEqual(captain.Guid, account.CurrentHeroGuid); // it was for one night

        Open(nameof(HeroUIForm));
        game.Forms.Get<HeroUIForm>()!.Meet(captain);
        game.WaitFor<UniversalDialogUIForm>();
        game.Press("ButtonGroup/Button");
        game.WaitFor<HeroUnLockUIForm>();
        game.Pass(0.8);
        game.Photograph("first-edition/unlocked");
        game.Press("Btn/Left");
        game.WaitFor("the list", () => !game.Forms.Has<HeroUnLockUIForm>());
        Assert.NotNull(account.HeroData.GetHeroItemData(captain.Guid));
        Assert.True(account.Coin.Value < coins);
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_patron_sells_levels_and_takes_them_back_for_half()
    {
        account.AddCoin(1000 - account.Coin.Value);
        Open(nameof(GlobalEnhancementUIForm));
        game.Press("UpGrade");
        game.WaitFor<UniversalDialogUIForm>();
        game.Press("ButtonGroup/Button");
        game.WaitFor("the level", () => account.GlobalEnhancementData.GetTotalLevel(GlobalEnhancementType.PlayerEnhancementType) == 1);
        long left = account.Coin.Value;
        Assert.InRange(left, 1, 999);
        game.WaitFor("the page", () => !game.Forms.Has<UniversalDialogUIForm>());
        game.Press("ButtonArea/Back");
        game.WaitFor<UniversalDialogUIForm>();
        game.Press("ButtonGroup/Button");
        game.WaitFor("the refund", () => account.Coin.Value == left + (1000 - left) / 2);
        Assert.Equal(0, account.GlobalEnhancementData.GetTotalLevel(GlobalEnhancementType.PlayerEnhancementType));
        game.ExpectNoErrors();
    }

    [Fact]
    public void The_day_that_is_due_pays_when_it_is_pressed()
    {
        account.SignInData.CanSignIn = true;
        Open(nameof(DaysSignInUIForm));
        game.Press("SignIn");
        game.WaitFor<RewardUIForm>();
        Assert.Equal((1, false), (account.SignInData.CurSignNum, account.SignInData.CanSignIn));
        game.Forms.Close<RewardUIForm>();
        game.WaitFor("the end of the calendar", () => !game.Forms.Has<DaysSignInUIForm>());
        game.ExpectNoErrors();
    }

    [Fact]
    public void Older_boxes_open_for_tickets_coins_or_a_video()
    {
        FormerSupplyBoxConfig[] boxes = [.. Database.Get<BlindBoxDataBase>().Values.OfType<BlindBoxConfig>().Select(FormerSupplyBoxConfig.Of)];
        (FormerSupplyBoxConfig parcel, FormerSupplyBoxConfig flotsam) = (boxes[0], boxes[1]);
        account.AddCoin(10 * parcel.Price - account.Coin.Value);
        account.StoreData.AddBlindBoxTicket(parcel.Guid, 4);
        Open(nameof(BlindBoxUIForm));
        game.Press("OpenTenButton");
        game.Press("OpenComfirm");
        Assert.Equal((4 * parcel.Price, 0), (account.Coin.Value, parcel.Tickets));
        Assert.Equal(1, SupplyBoxes.Left(flotsam));
        Assert.NotNull(SupplyBoxes.Open(flotsam, 1));
        Assert.Null(SupplyBoxes.Open(flotsam, 1)); // the next one drifts by later
        game.ExpectNoErrors();
    }

    [Fact]
    public void The_older_shop_sells_what_it_has_today_and_can_have_other_things()
    {
        account.AddCoin(10_000);
        account.StoreData.DailyReset();
        Open(nameof(StoreUIForm));
        game.Press("CommonStore");
        game.Pass(0.6);
        game.Photograph("first-edition/store-today");
        Guid[] today = [.. account.StoreData.DailySpecial];
        void Buy(int place) => game.Click(game.Find("ItemScrollView/Content")!.Children[place].Find("Buy")!.Rect().Center);
        Buy(0);
        game.WaitFor("other things", () => !account.StoreData.DailySpecial.SequenceEqual(today));
        long coins = account.Coin.Value;
        game.Pass(0.6);
        Buy(5); // of what there always is
        game.Press("StoreOverSeaPurchasePanel/Window/Buy");
        Assert.True(account.Coin.Value < coins);
        game.WaitFor<RewardUIForm>();
        game.ExpectNoErrors();
    }

    [Fact]
    public void Levels_lead_out_into_the_night()
    {
        Open(nameof(OverseasMapUIForm));
        game.Click(game.Find("LevelScrollView/Content")!.Children[0].Rect().Center);
        game.Pass(0.6);
        game.Photograph("first-edition/level");
        game.Press("StartBattle");
        game.WaitFor<BattleInfoUIForm>();
        game.ExpectNoErrors();
    }

    /// <summary>Who has to tell his name is asked for it; where that doesn't help, the answer is no.</summary>
    [Theory, InlineData(4), InlineData(5)]
    public void Markets_with_rules_for_minors_ask_who_is_there(int code)
    {
        var answer = new TaskCompletionSource<bool>();
        game.Open<TitleUIForm>().LoginFail(code, answer);
        game.WaitFor<UniversalDialogUIForm>();
        game.Press("ButtonGroup/Button");
        if (code == 5)
        {
            game.WaitFor<AntiAdditionUIForm>();
            game.Pass(0.6);
            game.Photograph("first-edition/real-name");
            game.Press("Cancel");
        }
        Assert.False(game.Finish(answer.Task));
        game.ExpectNoErrors();
    }
}
