using Vornhald.PlayerData;

namespace Tests.UI;

public class SupplyBoxTests
{
    [Theory]
    [InlineData("en"), InlineData("zh-Hans")]
    public void The_first_crate_is_on_the_house_and_the_next_costs_eyes(string locale)
    {
        using var game = new GameDriver(540, 960, locale: locale);
        Account account = game.NewPlayer();
        game.Open<SupplyBoxUIForm>();
        game.Pass(0.5);
        game.Photograph("crate-first-" + locale);
        game.Press("BeginnerFreeOpenOneButton");
        game.Pass(1.2);
        game.Photograph("crate-shut-" + locale);
        game.Press("ClickOpenEffectArea");
        game.WaitFor("the first thing", () => game.Find("SupplyBoxShowItemPanel") != null);
        game.Pass(0.6);
        game.Photograph("crate-thing-" + locale);
        game.Press("SkipButton");
        game.Pass(0.6);
        game.Photograph("crate-all-" + locale);
        Vector2 put = game.Find("ContinueButton")!.Rect().Center;
        game.Press("ContinueButton");
        game.Click(put);
        game.Pass(1);
        Assert.Null(game.Find("OpenComfirm")); // below it lies the button for ten more

        account.AddCurrency(900, CurrencyType.Diamond);
        SupplyBoxUIForm form = game.Forms.Get<SupplyBoxUIForm>()!;
        form.Select(SupplyBoxes.OnOffer.First(static box => box is RotateSupplyBoxConfig));
        form.Refresh();
        game.Pass(0.5);
        game.Photograph("crates-" + locale);
        System.Globalization.CultureInfo.CurrentCulture = new("de-DE"); // of the computer, which doesn't matter
        game.Press("Probability");
        game.Pass(0.6);
        Assert.Matches(@"^\d+\.\d\d%$", game.Text("ProbabilityCount"));
        game.Photograph("crate-chances-" + locale);
        game.Press("SupplyBoxProbabilityPanel/Window/Exit");
        game.Pass(0.3);
        game.Press("OpenTenButton");
        game.Pass(0.5);
        game.Photograph("crate-question-" + locale);
        game.Press("OpenComfirm");
        Assert.Equal(900 - 10 * form.Selected.GetPrice(), account.Diamond.Value);
        game.Pass(1.2);
        foreach (Key hasty in (Key[])[Key.Enter, Key.Enter, Key.Escape])
            game.Strike(hasty); // none of them leads out of the page below
        game.WaitFor("the first thing", () => game.Find("SupplyBoxShowItemPanel") != null);
        game.Pass(0.5);
        for (int i = 0; i < 10; i++)
        {
            Assert.True(game.Find("SupplyBoxShowItemPanel") != null);
            if (i % 2 == 0)
                game.Press("SupplyBoxShowItemPanel");
            else
                game.Strike(Key.Enter); // that doesn't mean the button below, which opens ten more
        }
        Assert.Equal(900 - 10 * form.Selected.GetPrice(), account.Diamond.Value);
        game.Press("ContinueButton");
        game.ExpectNoErrors();
    }

    [Fact]
    public void What_lacks_is_exchanged_and_the_crate_opened()
    {
        using var game = new GameDriver(540, 960);
        Account account = game.NewPlayer();
        SupplyBoxes.Open(SupplyBoxes.OnOffer[0], 10);
        account.AddCurrency(200, CurrencyType.Diamond);
        SupplyBoxUIForm form = game.Open<SupplyBoxUIForm>();
        int price = form.Selected.GetPrice(), violet = (int)account.BindDiamond.Value;
        game.Press("OpenOneButton");
        game.Pass(0.5);
        game.Photograph("crate-lacks");
        game.Press("ExchangeComfirm");
        Assert.Equal((0, 200 - (price - violet)), (account.BindDiamond.Value, account.Diamond.Value));
        game.Pass(1.2);
        game.Press("ClickOpenEffectArea");
        game.Pass(1.5);
        game.Press("SupplyBoxShowItemPanel");
        account.SupplyBoxData.CanBuySale = true;
        form.Refresh();
        game.Press("DailySpecialOffer/Buybutton");
        game.Pass(0.4);
        game.Photograph("crate-ticket");
        game.Press("BuyDailySale/Window/Confirm");
        Assert.Equal((1, false), (account.MaterialPackData.GetMaterialCount(form.Selected.TicketGuid), account.SupplyBoxData.CanBuySale));
        game.WaitFor<RewardUIForm>();
        game.Forms.Close<RewardUIForm>();

        // He comes back from the shop with more.
        game.Open<StoreOverSeaUIForm>();
        account.AddCurrency(5000, CurrencyType.Diamond);
        game.Press("StoreOverSeaUIForm/TopBar/Return");
        game.WaitFor("the crates", () => game.Forms.Top == form);
        Assert.Equal(account.Diamond.Value.InDigits(), game.Text("PureDiamondCount"));
        game.ExpectNoErrors();
    }

    /// <summary>Somebody opened enough crates and never took the certain one. Then his clock goes wrong for a while.</summary>
    [Fact]
    public void What_a_crates_turn_has_earned_is_paid_when_it_ends()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        SupplyBoxData counts = account.SupplyBoxData;
        int now = Database.Get<SupplyBoxDataBase>().GetRotateBoxRound();
        counts.ResetGuaranteeCount(now - 1);
        counts.RotateBoxGuaranteeCount = 100;
        SupplyBoxes.TakeTurns();
        Assert.Equal((1, 0, now), (account.OrnamentData.OrnamentItemList.Count, counts.RotateBoxGuaranteeCount, counts.RotateBoxRound));
        counts.RotateBoxGuaranteeCount = 40;
        counts.ResetGuaranteeCount(now - 1);
        Assert.True(counts.GuaranteeRewardObtained);
        SupplyBoxes.TakeTurns();
        Assert.Equal((1, 40), (account.OrnamentData.OrnamentItemList.Count, counts.RotateBoxGuaranteeCount));
    }
}
