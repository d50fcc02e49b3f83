using Engine.Services;
using Vornhald.PlayerData;

namespace Tests.UI;

public class StoreTests
{
    /// <summary>Coins come in and go out while the shelves are seen.</summary>
    [Fact]
    public void A_price_looks_as_the_purse_is_now()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        game.Finish(game.Game.LoadHall()); // there the till opens
        game.Open<StoreOverSeaUIForm>();
        game.Press("Packs");
        game.Pass(0.5);
        Image plate = game.Find("GoodsScrollView/Content")!.Children[0].Find("Price")!.Get<Image>()!;
        foreach (long purse in (long[])[0, 1_000_000, 0])
        {
            account.Coin.Modify(purse - account.Coin.Value);
            game.Pass(0.3);
            Assert.Equal(purse == 0, plate.Grey > 0);
        }
    }

    [Fact]
    public void Things_are_paid_counted_and_given()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.ResetIfDue(TrustedClock.Now);
        game.Finish(game.Game.LoadHall());
        account.AddCurrency(120, CurrencyType.BindDiamond);
        long coins = account.Coin.Value;
        game.Open<StoreOverSeaUIForm>();
        Assert.Equal(coins + 300, account.Coin.Value); // what is free today is his at once
        game.Photograph("store");
        string look = game.Text("SkinName");
        game.Pass(5.2);
        game.Photograph("store-turns"); // by itself
        Assert.NotEqual(look, game.Text("SkinName"));
        game.Press("Looks");
        game.Pass(0.5);
        game.Photograph("store-looks");
        game.Click(game.Find("SkinPageScrollView/Content")!.Children[0].Rect().Center);
        game.Pass(0.5);
        game.Photograph("store-look");
        game.Press("ExitSkinButton");
        game.Press("Packs");
        game.Pass(0.5);
        game.Photograph("store-baskets");
        game.Press("Things");
        game.Pass(0.5);
        game.Photograph("store-things");
        game.Click(game.Find("Shelves")!.Children[1].Rect().Center);
        game.Pass(0.5);
        game.Photograph("store-bar");
        game.Click(game.Find("Shelves")!.Children[0].Rect().Center);
        game.Pass(0.3);

        SceneObject Shelf(Index place) => game.Find("GoodsScrollView/Content")!.Children[place];
        game.Pass(0.5);
        Assert.Equal((true, false), (Shelf(0).Find("Buy")!.Active, Shelf(^1).Find("Buy")!.Active)); // what is sold out stands last

        // Violet eyes for coins, in steps.
        game.Press("GetCoin");
        game.Pass(0.4);
        game.Press("ExchangeCurrencyPanel/Window/Add");
        game.Photograph("store-exchange");
        game.Press("Confirm");
        Assert.Equal((coins + 500, 112), (account.Coin.Value, account.BindDiamond.Value));
        account.AddCurrency(account.Coin.MaxValue, CurrencyType.Coin);
        game.Press("GetCoin");
        game.Pass(0.4);
        game.Press("Confirm");
        Assert.Equal(112, account.BindDiamond.Value); // nothing is taken for what a full purse can't hold
        game.Press("ExchangeCurrencyPanel/Window/Exit");

        game.Game.Texts.Locale = "zh-Hans"; // the store's own list of goods was made before
        game.Press("Eyes");
        game.Pass(0.5);
        game.Photograph("store-eyes");
        SceneObject FirstEyes() => game.Find("EyesScrollView/Content")!.Children[0];
        string eyes = FirstEyes().Find("PropName")!.Get<RichText>()!.Text;
        game.Click(FirstEyes().Find("Buy")!.Rect().Center);
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(0.5);
        Assert.Equal(eyes, game.Text("TitleContent/Title"));
        game.Press("ButtonGroup/Button");
        game.WaitFor<RewardUIForm>();
        Assert.Equal((120, account.Coin.MaxValue - 1000), (account.Diamond.Value, account.Coin.Value)); // the first time brings double
        game.WaitFor("an empty place on the shelf", () => !FirstEyes().Find("Buy")!.Active);
        string told = File.ReadAllText(Path.Combine(game.PrivateFolder, "analytics.log"));
        Assert.Contains("iap_on_pay", told);
        Assert.Contains("iap_pay_success", told);
        string file = Path.Combine(game.PrivateFolder, "purchases.json");
        Assert.DoesNotContain("eyes60", File.ReadAllText(file));

        // The game ended before the store heard of it: at the next start it tells the purchase once more.
        account.StoreOverSeaData.HandedOver.Add("7");
        File.WriteAllText(file, """[{ "ProductId": "vornhald.eyes60", "TransactionId": "7" }]""");
        game.Finish(game.Game.Store.Initialize(game.Game.Store.Products));
        Assert.Equal((120, account.Coin.MaxValue - 1000), (account.Diamond.Value, account.Coin.Value));
        Assert.DoesNotContain("eyes60", File.ReadAllText(file));
        Assert.Empty(game.Errors);
    }

    /// <summary>What couldn't be saved stays open at the store: whoever quits then has his coins, and is asked for them again.</summary>
    [Fact]
    public void A_full_disk_neither_loses_nor_doubles_a_purchase()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.AddCoin(5000 - account.Coin.Value);
        game.Finish(game.Game.LoadHall());
        string saves = game.Game.Save.DirPath, open = Path.Combine(game.PrivateFolder, "purchases.json");
        game.Game.SaveAccount();
        Directory.Move(saves, saves + ".full");
        File.WriteAllText(saves, "no room");
        Task bought = game.Game.Purchases!.Buy("vornhald.eyes60");
        game.WaitFor<UniversalDialogUIForm>();
        game.Press("ButtonGroup/Button");
        game.Finish(bought);
        Assert.Equal((4000, 120), (account.Coin.Value, account.Diamond.Value));
        Assert.Contains("eyes60", File.ReadAllText(open));

        // He goes on playing, and there is room again: the next start hears of the purchase, and knows it.
        File.Delete(saves);
        Directory.Move(saves + ".full", saves);
        Account before = game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!;
        Assert.Equal((5000, 0), (before.Coin.Value, before.Diamond.Value));
        game.Game.SaveAccount();
        game.Finish(game.Game.Store.Initialize(game.Game.Store.Products));
        Assert.Equal((4000, 120), (account.Coin.Value, account.Diamond.Value));
        Assert.DoesNotContain("eyes60", File.ReadAllText(open));
    }

    [Fact]
    public void Three_cost_as_much_as_three_and_leave_none()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.AddCoin(2000 - account.Coin.Value);
        ShopOffer eyes = ShopOffer.Of(Database.Get<StoreItemOverSeaCommonPropDataBase>().Values.First(static goods =>
            goods is { MaxBuyTimes: 3, Prop: BindDiamondRewardConfig }));
        Assert.Equal((false, true, false), (eyes.Buy(4), eyes.Buy(3), eyes.Buy()));
        Assert.Equal((500, 15), (account.Coin.Value, account.BindDiamond.Value));
    }

    /// <summary>The storeroom tells of each thing where there is more of it.</summary>
    [Fact]
    public void What_is_said_to_come_from_the_shop_is_sold_there()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        HashSet<Guid> sold =
        [
            .. StoreGoods.Everything.SelectMany(StoreGoods.ContentsOf).OfType<MaterialRewardConfig>().Select(static thing => thing.MaterialGuid),
            .. new[] { SellItemDatabase.Common, SellItemDatabase.Special, SellItemDatabase.Limited }
                .SelectMany(static shelf => Database.Get<SellItemDatabase>(shelf)!.Values).Select(static goods => goods.Itemguid),
        ];
        Assert.Empty(Database.Get<MaterialBaseDatabase>().Values.Where(thing => thing.GetWay.Exists(static way => way.Key == "Way.Store")
            && !sold.Contains(thing.Guid)).Select(static thing => thing.Name.Key));
    }

    [Fact]
    public void Nobody_pays_for_a_ticket_that_he_cannot_hold()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.AddCoin(2000);
        ShopOffer ticket = ShopOffer.Of(Database.Get<StoreItemOverSeaCommonPropDataBase>().Values.First(static goods =>
            goods.Prop is DoubleCoinTicketRewardConfig));
        account.ModifyDoubleCoinTicket(5);
        Assert.Equal((false, 2000), (ticket.Buy(), account.Coin.Value));
        account.ModifyDoubleCoinTicket(-1);
        Assert.Equal((true, 1500, 5), (ticket.Buy(), account.Coin.Value, account.DoubleCoinTicket.Value));

        var videos = new PaidVideos();
        game.Game.Ads.Init(videos);
        StoreOverSeaUIForm shop = game.Open<StoreOverSeaUIForm>();
        StoreItemOverSeaCommonPropConfig life =
            Database.Get<StoreItemOverSeaCommonPropDataBase>().Values.First(static goods => goods.Prop is RebornTicketRewardConfig);
        account.ModifyRebornTick((int)account.RebornTicket.MaxValue);
        game.Finish(shop.Choose(ShopOffer.Of(life)));
        Assert.Equal(0, videos.Watched);
        account.ModifyRebornTick(-1);
        game.Finish(shop.Choose(ShopOffer.Of(life)));
        Assert.Equal((1, account.RebornTicket.MaxValue), (videos.Watched, account.RebornTicket.Value));
    }

    /// <summary>Baskets earn points, points earn thanks, and each of them once.</summary>
    [Fact]
    public void The_house_says_thanks_once()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.AccumulatedRechargeData.CurrentPoint = 60;
        game.Open<StoreOverSeaUIForm>();
        game.Press("Packs");
        game.Pass(0.5);
        game.Photograph("store-thanks");
        List<Guid> reached = [.. Database.Get<AccumulatedRechargeDatabase>().Values.Where(static thanks => thanks.NeedNum <= 60)
            .Select(static thanks => thanks.Guid)];
        Assert.Equal(reached.Order(), account.AccumulatedRechargeData.RechargeRewards.Order());
        game.ExpectNoErrors();
    }

    /// <summary>Whoever sells violet eyes and has none isn't led on to give his clear ones for them.</summary>
    [Fact]
    public void Selling_eyes_costs_no_others()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.AddCurrency(60, CurrencyType.Diamond);
        game.Open<StoreOverSeaUIForm>();
        game.Pass(0.5);
        long coins = account.Coin.Value;
        game.Press("GetCoin");
        game.Pass(0.4);
        game.Press("ExchangeCurrencyPanel/Window/Confirm");
        game.Pass(0.6);
        Assert.False(game.Forms.Has<SkipToStoreCurrencyUIForm>());
        Assert.Equal((coins, 0, 60), (account.Coin.Value, account.BindDiamond.Value, account.Diamond.Value));
    }

    [Fact]
    public void Too_few_eyes_lead_to_more()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Open<StoreOverSeaUIForm>();
        game.Press("Looks");
        game.Pass(0.5);
        game.Click(game.Find("SkinPageScrollView/Content")!.Children[0].Rect().Center);
        game.Pass(0.5);
        game.Press("SkinPreviewPanel/PurchaseSkinButton");
        game.WaitFor<SkipToStoreCurrencyUIForm>();
        game.Pass(0.5);
        game.Photograph("store-lacks");
        game.Press("Confirm");
        game.Pass(0.8);
        Assert.True(game.Find("Eyes")!.Get<Toggle>()!.IsOn);
        Assert.Null(game.Find("SkinPreviewPanel"));
    }

    [Fact]
    public void Whoever_buys_from_the_lowest_shelf_stays_there()
    {
        using var game = new GameDriver();
        game.NewPlayer().AddCurrency(1000, CurrencyType.BindDiamond);
        game.Open<StoreOverSeaUIForm>();
        game.Press("Things");
        game.Pass(0.5);
        ScrollRect list = game.Find("GoodsScrollView")!.Get<ScrollRect>()!;
        list.Offset = list.Excess;
        game.Pass(0.2);
        float place = list.Offset.Y;
        Assert.True(place > 100);
        Button buy = game.Find("GoodsScrollView/Content")!.GetAll<Button>().Last(static buy => buy.CanPress);
        game.Click(buy.Rect.Center);
        game.Pass(0.5);
        game.Press("StoreOverSeaPurchasePanel/Window/Buy");
        game.WaitFor<RewardUIForm>();
        game.Forms.Close<RewardUIForm>();
        game.Pass(0.6);
        Assert.Equal(place, list.Offset.Y, 1f);
    }

    /// <summary>Each day others.</summary>
    [Fact]
    public void Whatever_is_picked_for_tonight_has_room_for_its_words()
    {
        using var game = new GameDriver();
        game.OldPlayer();
        StoreOverSeaUIForm shop = game.Open<StoreOverSeaUIForm>();
        game.Finish(GiftPackItem.Fill(shop, game.Find("HomePageItemContent")!.Rect(),
            Database.Get<StoreItemOverSeaCommonPropDataBase>().Values.Select(ShopOffer.Of)));
        game.Frames(2);
        Assert.Empty(new KinOfTexts(game).Crammed(shop.SceneObject));
    }

    /// <summary>He may buy lessons for others from the shelf; nobody recommends them.</summary>
    [Fact]
    public void Nothing_is_picked_for_heroes_whom_he_does_not_have()
    {
        using var game = new GameDriver(960, 540);
        Account account = game.NewPlayer();
        HashSet<string> Month() => [.. Enumerable.Range(1, 30).SelectMany(day =>
        {
            account.ResetIfDue(TrustedClock.Now.AddDays(day));
            return StoreOverSeaUIForm.Picked.Select(static offer => offer.Name).ToArray();
        })];
        Assert.DoesNotContain("Odette's cap badge", Month());
        account.HeroData.AddHero(Database.Get<HeroDatabase>().Values.First(static hero => hero.Name.Key == "Hero.Captain.Name").Guid);
        Assert.Contains("Odette's cap badge", Month());
    }

    /// <summary>Each day others, but no baskets for a month's coins as long as there is anything else.</summary>
    [Fact]
    public void What_is_picked_for_tonight_lies_within_reach()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.AddCoin(1400 - account.Coin.Value);
        var first = new HashSet<string>();
        for (int day = 1; day < 15; day++)
        {
            account.ResetIfDue(TrustedClock.Now.AddDays(day));
            ShopOffer[] picked = [.. StoreOverSeaUIForm.Picked];
            Assert.All(picked, static offer => Assert.InRange(offer.Lacking(), 0, 0.5f));
            first.Add(picked[^1].Name);
        }
        Assert.InRange(first.Count, 3, 15);
    }

    /// <summary>Once a day, when nothing else waits for him and he can pay it, in editions that live on it.</summary>
    [Fact]
    public void The_house_recommends_what_he_can_still_have()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        game.Game.Ads.Init(new PaidVideos());
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 10);
        account.StoreOverSeaData.ShowProductReCommend = true;
        (account.SignInData.CanSignIn, account.SignInData.CanMonthlySignIn) = (false, false);
        account.AddCoin(1200 - account.Coin.Value);
        game.Finish(game.Game.LoadHall());
        game.WaitFor<ProductRecommendOverseaUIForm>();
        game.Pass(0.6);
        game.Photograph("store-recommended");
        game.Click(game.Find("Offers")!.Children[0].Find("Buy")!.Rect().Center);
        game.WaitFor<UniversalDialogUIForm>();
        game.Press("ButtonGroup/Button");
        game.WaitFor<RewardUIForm>();
        Assert.Equal((200, 60), (account.Coin.Value, account.Diamond.Value));
        Assert.False(ProductRecommendOverseaUIForm.IsDue);
        game.ExpectNoErrors();
    }

    /// <summary>From the third night on the player simply has it; only a video is worth a question.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Now_and_then_the_hall_has_something_left_over(bool showsVideos)
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        if (showsVideos)
            game.Game.Ads.Init(new PaidVideos());
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 5);
        game.Finish(game.Game.LoadHall());
        game.Pass(13);
        game.Photograph($"hall-side-{showsVideos}");
        Assert.Equal(showsVideos ? 0 : 1, account.AdsData.RightAdTipCounterDic.Values.Sum());
        if (!showsVideos)
            return;
        game.Press("SideTips/Offer");
        game.WaitFor<RightAdTipUIForm>();
        game.Pass(0.5);
        game.Press("Take");
        game.WaitFor<RewardUIForm>();
        Assert.Equal(1, account.AdsData.RightAdTipCounterDic.Values.Sum());
        game.Forms.Close<RewardUIForm>();

        // Who comes from his pets is offered food at once, and once.
        account.AdsData.ResetAdsCount(); // that may have been it
        for (int visit = 0; visit < 2; visit++)
        {
            game.Open<PetUIForm>();
            game.Press("PetUIForm/TopBar/Return");
            game.WaitFor("the hall", () => game.Forms.Top is HallUIForm);
            game.Pass(1);
            Assert.Equal(visit == 0, game.Find("SideTips/Offer")!.Rect().AnchoredPosition.X < 0);
        }
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_held_button_goes_on_counting()
    {
        using var game = new GameDriver();
        game.NewPlayer().AddCurrency(120, CurrencyType.BindDiamond);
        game.Open<StoreOverSeaUIForm>();
        game.Press("GetCoin");
        game.Pass(0.4);
        int Chosen() => int.Parse(game.Text("Target"), System.Globalization.NumberStyles.Number, game.Game.Texts.Culture);
        int step = Chosen();
        Vector2 add = game.Find("ExchangeCurrencyPanel/Window/Add")!.Rect().Center;
        game.Pointer(PointerPhase.Down, add);
        game.Pass(0.4);
        Assert.Equal(step, Chosen());
        game.Pass(0.6);
        Assert.InRange(Chosen(), 5 * step, 9 * step);
        game.Pointer(PointerPhase.Moved, add + new Vector2(0, 200)); // slipped off
        int chosen = Chosen();
        game.Pass(1);
        Assert.Equal(chosen, Chosen());
        game.Pointer(PointerPhase.Moved, add);
        game.Pass(1);
        Assert.InRange(Chosen(), chosen + 4 * step, chosen + 9 * step);
        game.Pointer(PointerPhase.Up, add);
        chosen = Chosen();
        game.Pass(1);
        Assert.Equal(chosen, Chosen());
    }

    /// <summary>All or nothing: he is told, keeps his coins, and isn't asked for them at the next start.</summary>
    [Fact]
    public void What_goes_wrong_half_way_costs_nothing()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        game.Open<StoreOverSeaUIForm>(); // with today's gift
        Account.Instance.AddCoin(5000 - Account.Instance.Coin.Value);
        game.Game.SaveAccount();
        Account.Instance.Diamond.OnModify += static _ => throw new InvalidOperationException("A lamp fell down.");
        Buy();
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(0.6);
        game.Photograph("store-went-wrong");
        Assert.Equal((5000, 0), Purses);
        Assert.Contains("can't be handed over", Assert.Single(game.Errors));
        game.Press("ButtonGroup/Button");
        game.WaitFor("the hall", () => game.Forms.Top is HallUIForm);
        Assert.NotNull(MailBoxUIForm.Store); // his letters are still there
        game.Finish(game.Game.Store.Initialize(game.Game.Store.Products)); // as at the next start
        Assert.Equal((5000, 0), Purses);

        Buy();
        Assert.Equal((4000, 120), Purses);
        Assert.Equal((4000, 120), Saved(game));

        void Buy()
        {
            Task bought = game.Game.Purchases!.Buy("vornhald.eyes60");
            game.WaitFor<UniversalDialogUIForm>();
            game.Press("ButtonGroup/Button");
            game.Finish(bought);
        }
    }

    static (long, long) Purses => (Account.Instance.Coin.Value, Account.Instance.Diamond.Value);

    static (long, long) Saved(GameDriver game)
    {
        Account saved = game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!;
        return (saved.Coin.Value, saved.Diamond.Value);
    }

    /// <summary>The account was saved, and then the disk was full: the store tells what he has had already.</summary>
    [Fact]
    public void What_the_store_cannot_note_is_not_sold_twice()
    {
        using var game = new GameDriver();
        game.NewPlayer().AddCoin(5000 - Account.Instance.Coin.Value);
        game.Finish(game.Game.LoadHall());
        string open = Path.Combine(game.PrivateFolder, "purchases.json");
        File.WriteAllText(open, """[{ "ProductId": "vornhald.eyes60", "TransactionId": "8" }]""");
        string inTheWay = Directory.CreateDirectory(open + ".new").FullName;
        for (int start = 0; start < 3; start++)
        {
            game.Finish(game.Game.Store.Initialize(game.Game.Store.Products));
            Assert.Equal((4000, 120), Purses);
            game.Game.SaveAccount();
            if (start == 1)
                Directory.Delete(inTheWay);
        }
        Assert.DoesNotContain("eyes60", File.ReadAllText(open));
        Assert.Empty(Account.Instance.StoreOverSeaData.HandedOver);
    }

    /// <summary>A store that has taken real money keeps what couldn't be given.</summary>
    [Fact]
    public void What_was_paid_but_cannot_be_given_is_tried_again()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        (long coins, _) = Purses;
        var store = new PaidStore { Open = { new("vornhald.eyes60", "1"), new("sold.long.ago", "2") } };
        Account.Instance.Diamond.OnModify += static _ => throw new InvalidOperationException("A lamp fell down.");
        game.Finish(Purchases.Start(store));
        Assert.Equal(2, store.Open.Count);
        Assert.All(game.Errors, static error => Assert.Contains("can't be handed over", error));
        Assert.Equal((coins, 0), Purses);
        game.Finish(store.Initialize(store.Products)); // as at the next start
        Assert.Equal("sold.long.ago", Assert.Single(store.Open).ProductId);
        Assert.Equal((coins, 120), Purses);

        store.Open.Add(new("vornhald.eyes60", "3"));
        Account.LoadSave(null); // the store takes its time, and he has gone back to the title
        game.Finish(store.Initialize(store.Products));
        Assert.Equal((2, false), (store.Open.Count, Account.HasInstance));
    }

    sealed class PaidStore : IStore
    {
        public List<Purchase> Open { get; } = [];
        public IReadOnlyList<StoreProduct> Products { get; private set; } = [];
        public bool TakesMoney => true;
        public event Action<Purchase>? Purchased;

        public Task Initialize(IReadOnlyList<StoreProduct> declared)
        {
            Products = declared;
            foreach (Purchase purchase in Open.ToArray())
                Purchased?.Invoke(purchase);
            return Task.CompletedTask;
        }

        public Task<PurchaseResult> Buy(string productId) => Task.FromResult(PurchaseResult.Unavailable);
        public bool Confirm(Purchase purchase) => Open.Remove(purchase);
    }
}
