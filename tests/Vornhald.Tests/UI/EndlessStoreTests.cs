using Vornhald.PlayerData;

namespace Tests.UI;

public sealed class EndlessStoreTests : InBattle
{
    static EndlessDeals Deals => BattleContext.Current!.Get<EndlessDeals>();

    [Fact]
    public void Between_loops_battle_coins_buy_room_and_help_and_a_bet_pays_twice()
    {
        Gains.MaxWeaponCount = 1;
        Gains.ModifyCoinWithOutAddition(9000);
        Task left = new BattleScreens().OpenEndlessStore(isSmall: false,
            Database.Get<EnemyDatabase>().Values.First(static kind => kind.Name.Key == "Enemy.Mayor.Name").Drawing);
        game.WaitFor<EndlessBossStoreUIForm>();
        game.WaitFor("shelf", () => game.Find("Items")!.Children.Count >= 4);
        game.Pass(1);
        game.Photograph("endless-store");
        Assert.True(BattleContext.Current!.Clock.IsPaused);
        RectTransform host = game.Find("Host")!.Rect(), bet = game.Find("BossHuntImg")!.Rect();
        Assert.True(host.Center.Y - host.Size.Y / 2 >= bet.Center.Y + bet.Size.Y / 2, "The shopkeeper stands before the bet");
        game.Display.Resize(960, 540);
        game.Frames(3);
        ScrollRect shelf = game.Find("ItemScrollView")!.Get<ScrollRect>()!;
        Assert.True(game.Find("Items")!.Children.Count > 12 || shelf.Excess.Y < 1, "Some of the shelf lies below the edge");
        game.Display.Resize(540, 960);
        game.Frames(3);

        int price = Database.Get<EndlessSellItemDatabase>().Values[0].GetPrice(Gains);
        game.Click(game.Find("Items")!.Children[0].Rect().Center);
        game.Pass(0.5);
        game.Photograph("endless-buy");
        Vector2 buy = game.Find("Buy")!.Rect().Center;
        game.Click(buy);
        game.Click(buy); // too late
        game.Pass(0.5);
        Assert.Equal((2, 9000 - price), (Gains.MaxWeaponCount, (int)Gains.Coin));

        game.Press("Hunting");
        game.Press("Button");
        game.WaitFor("bet", () => Deals.HasSignHuntingContract);
        Assert.Equal(0, Gains.Coin);
        game.Press("Continue");
        game.Finish(left);
        Assert.False(BattleContext.Current.Clock.IsPaused);

        Gains.ModifyCoinWithOutAddition(1000);
        Deals.Settle(Gains);
        left = new BattleScreens().OpenEndlessStore(isSmall: false);
        game.WaitFor<RewardUIForm>();
        Assert.Equal(9000 - price + 2000, (int)Gains.Coin);
        game.Pass(1);
        game.Click(new Vector2(540, 960));
        game.Press("Continue");
        game.Finish(left);
        game.ExpectNoErrors();
    }

    /// <summary>What is sold can't be chosen again, and the window with its price has lain over it.</summary>
    [Fact]
    public void Keys_go_on_beside_what_they_have_bought()
    {
        Gains.ModifyCoinWithOutAddition(9000);
        new BattleScreens().OpenEndlessStore(isSmall: false).Forget();
        game.WaitFor<EndlessBossStoreUIForm>();
        game.Pass(1);
        foreach (Key key in (Key[])[Key.Down, Key.Down, Key.Down])
            game.Strike(key);
        RectTransform bought = game.Ui.Keys.Widget!.Rect;
        for (int i = 0; i < 2; i++)
        {
            game.Strike(Key.Enter);
            game.Pass(0.6);
        }
        Assert.True(Gains.Coin < 9000);
        game.Strike(Key.Down);
        Assert.InRange(Vector2.Distance(game.Ui.Keys.Widget!.Rect.Center, bought.Center), 1, bought.Size.Y * 1.5f);
    }

    [Fact]
    public void Who_has_no_place_for_a_weapon_finds_something_on_the_shelf()
    {
        Gains.MaxWeaponCount = 0;
        Task left = new BattleScreens().OpenEndlessStore(isSmall: false);
        game.WaitFor<EndlessBossStoreUIForm>();
        game.Pass(1);
        game.ExpectNoErrors();
        Assert.NotEmpty(game.Find("Items")!.Children);
        game.Press("Continue");
        game.Finish(left);
    }

    [Fact]
    public void Coins_bring_the_ticket_that_was_chosen_and_the_last_one_both()
    {
        Account account = Account.Instance;
        account.AddCoin(400 - account.Coin.Value);
        account.AdsData.ExchangeTicketCount = 1;
        game.Open<ExchangeTicketUIForm>();
        game.Pass(0.6);
        game.Photograph("tickets");
        game.Press("RefreshTicket");
        game.Press("ShowReward");
        game.WaitFor<RewardUIForm>();
        Assert.Equal((1, 1, 0, 0), (account.RebornTicket.Value, account.RefreshTicket.Value, account.AdsData.ExchangeTicketCount, account.Coin.Value));
        game.Pass(1);
        game.Click(new Vector2(540, 960));
        game.Pass(0.5);
        Assert.False(game.Find("ShowReward")!.Get<Button>()!.Interactable);
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_lost_bet_is_given_back_once_to_whoever_asks()
    {
        game.Game.Ads.Init(new PaidVideos());
        Gains.ModifyCoinWithOutAddition(6000);
        Deals.Sign(Gains);
        ResultUIForm.Show(BattleResult.EndlessTaskOver);
        game.WaitFor<ResultUIForm>();
        game.Pass(1);
        long coins = Account.Instance.Coin.Value;
        game.Press("Ads");
        game.WaitFor<RewardUIForm>();
        game.Pass(1);
        game.Photograph("stake-back");
        Assert.Equal("Your stake back", game.Text("Panel/Head/Bg/Title"));
        Assert.Equal(coins + 6000, Account.Instance.Coin.Value);
        Assert.Null(game.Find("Panel/Ads"));
        game.ExpectNoErrors();
    }

    [Fact]
    public void After_a_small_boss_fate_deals_a_hand_and_a_new_loop_tells_its_curses()
    {
        Assert.Null(game.Find("Full"));
        Gains.ModifyCoinWithOutAddition(Gains.CoinLimit);
        game.Pass(0.5);
        Assert.NotNull(game.Find("Full"));
        game.Photograph("hud-full-purse");
        Task left = new BattleScreens().OpenEndlessStore(isSmall: true);
        game.WaitFor("shelf", () => game.Find("Items")?.Children.Count >= 2);
        game.Pass(1);
        game.Click(game.Find("Items")!.Children[0].Rect().Center);
        game.Pass(0.5);
        float coins = Gains.Coin;
        game.Press("NextCard");
        game.Click(game.Find("NextCard")!.Rect().Center); // nobody pays for a third hand before he has seen the second
        game.Pass(0.5);
        game.Photograph("endless-fate");
        Assert.Equal(("2/3", coins - 200), (game.Text("Index"), Gains.Coin));
        Assert.Contains(game.Text("CardNum"), (string[])["I", "II", "III"]);
        Account.Instance.RefreshTicket.Modify(1);
        game.Strike(Key.R);
        game.Pass(0.5);
        Assert.Equal(1, Account.Instance.RefreshTicket.Value); // nobody pays for what a window covers
        game.Press("GetCard");
        game.WaitFor("cards", static () => BattleContext.Current!.Get<EndlessFate>().Cards.Count > 0);
        game.Pass(0.5);
        game.Strike(Key.R);
        game.Pass(1);
        Assert.Equal(0, Account.Instance.RefreshTicket.Value);
        Assert.False(game.Find("Items")!.Children[0].Get<Button>()!.Interactable, "Whoever has taken his hand gets no other one from a new shelf");
        game.Press("Continue");
        game.Finish(left);

        List<CurseEntryConfig> curses = Database.Get<CurseDataBase>().Values;
        left = new BattleScreens().ShowCurses("Config/Enemy.Mayor.Name", curses[..2], curses[2..3]);
        game.Pass(1);
        Assert.True(BattleContext.Current!.Clock.IsPaused);
        game.Pass(1.5);
        game.Photograph("endless-curses");
        game.Press("Exit");
        game.Finish(left);
        Assert.False(BattleContext.Current.Clock.IsPaused);
        left = new BattleScreens().ShowCursesLifted("Config/Enemy.Tram.Name", curses[3..5]);
        game.Pass(3);
        game.Photograph("endless-lifted");
        game.Press("Exit");
        game.Finish(left);
        game.ExpectNoErrors();
    }
}
