using Vornhald.PlayerData;

namespace Tests.UI;

public class RewardTests
{
    [Fact]
    public void Rewards_of_one_kind_come_as_one_entry_and_tell_more_when_pressed()
    {
        using var game = new GameDriver();
        game.Finish(game.Game.LoadResource(null));
        Account account = Account.CreateNew(new Version(1, 0, 0));
        List<RewardBaseConfig> granted = Payout.Give([
            new CoinRewardConfig(100), new BindDiamondRewardConfig { BindDiamondNum = 5 }, new CoinRewardConfig(50),
            new HeroRewardConfig { HeroGuid = Database.Get<HeroDatabase>().Values[1].Guid }, new RebornTicketRewardConfig { Count = 2 }]);
        Assert.Equal((150, 5, 2), (account.Coin.Value, account.BindDiamond.Value, account.RebornTicket.Value));

        bool closed = false;
        game.Open(RewardUIForm.OpenAsync(granted)).OnClose += _ => closed = true;
        SceneObject list = game.Find("RewardScrollView/Content")!, great = game.Find("Panel/Great")!;
        game.WaitFor("five rewards", () => list.Children.Count == 3);
        Assert.Equal(2, great.Children.Count); // the hero comes first, with his weapon
        game.Pass(1);
        game.Photograph("rewards");
        SceneObject[] cells = [.. list.Children];
        Assert.Equal("150", cells[0].GetAll<RichText>().First(label => label.Object.Name == "RewardNum").Text);
        Vector2 picture = game.Find("RewardIcon")!.Rect().Center;
        game.Pointer(PointerPhase.Down, picture);
        game.WaitFor<RewardDetailPage>();
        game.Pointer(PointerPhase.Up, picture);
        game.Pass(1);
        game.Photograph("reward-detail");
        Assert.Equal("2", game.Text("GetedNum"));
        game.Pass(6); // he reads slowly
        game.Click(game.Find("RewardDetailPage/Bg/Head/RewardItem")!.Rect().Center);
        game.WaitFor("closed page", () => !game.Forms.Has<RewardDetailPage>());
        game.Pass(20); // he looks away, and hasn't seen who has come
        Assert.IsType<RewardUIForm>(game.Forms.Top);
        game.Strike(Key.Escape);
        game.WaitFor("closed form", () => closed);
        game.Open(RewardUIForm.OpenAsync(granted)); // the next ones are seen, too
        Assert.Equal(1, game.Forms.Top!.SceneObject.Get<CanvasGroup>()!.Alpha);
        game.ExpectNoErrors();
    }

    /// <summary>Seven in a row have the fourth one where the pointer rests.</summary>
    [Fact]
    public void Whoever_presses_quickly_gets_on_wherever_he_presses()
    {
        using var game = new GameDriver(1280, 720);
        game.NewPlayer();
        void Click(string list, int place) => game.Click(game.Find(list)!.Children[place].GetAll<Button>().Single().Rect.Center);
        Action[] presses = [() => Click("RewardScrollView/Content", 3), () => Click("Panel/Great", 0),
            () => game.Strike(Key.Enter), () => game.Strike(Key.Escape)];
        foreach (Action press in presses)
        {
            RewardUIForm.Show([new WeaponRewardConfig { WeaponGuid = Database.Get<WeaponDatabase>().Values[3].Guid },
                .. Database.Get<MaterialBaseDatabase>().Values.Take(7).Select(static thing => new MaterialRewardConfig(thing.Guid, 1))]);
            game.WaitFor<RewardUIForm>();
            game.Pass(3);
            press();
            game.Pass(0.5);
            Assert.Null(game.Forms.Top);
        }
        game.ExpectNoErrors();
    }

    [Fact]
    public void What_a_kind_of_money_is_for_is_told_when_it_first_comes()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        string[] told = [.. Enumerable.Range(0, 2).Select(_ =>
        {
            RewardUIForm shown = game.Open(RewardUIForm.OpenAsync(Payout.Give([new CoinRewardConfig(5), new BindDiamondRewardConfig { BindDiamondNum = 5 }])));
            string words = game.Find("Panel/Words") == null ? "" : game.Text("Panel/Words");
            game.Finish(shown.Close());
            return words;
        })];
        Assert.Contains("Violet eyes", told[0], StringComparison.Ordinal);
        Assert.Equal("", told[1]);
    }

    [Fact]
    public void A_part_shows_the_weapon_that_it_is_for()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        WeaponConfig weapon = Database.Get<WeaponDatabase>().Values[0];
        PartConfig part = weapon.GetPartConfigList()[0];
        game.Open(RewardUIForm.OpenAsync(new List<RewardBaseConfig>
        {
            new OverseasPartRewardConfig(weapon.Guid, part.Guid), new HeroExpRewardConfig { HeroGuid = Database.Get<HeroDatabase>().Values[0].Guid, Exp = 20 },
            new CoinRewardConfig(1500),
        }));
        SceneObject list = game.Find("RewardScrollView/Content")!;
        game.WaitFor("three rewards", () => list.Children.Count == 3);
        game.Pass(1);
        game.Photograph("reward-part");
        Assert.Equal(UiRoot.CanvasSize.X / 2, list.Children[1].Rect().Center.X, 2f); // of three, larger than usual
        Assert.Equal($"{weapon.Name.Of(game.Game.Texts)} · {part.Name.Of(game.Game.Texts)}",
            list.Children[0].GetAll<RichText>().First(static label => label.Object.Name == "RewardName").Text);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Gifts_that_come_together_are_shown_one_after_the_other()
    {
        using var game = new GameDriver();
        game.OldPlayer();
        Payout.Show([new CoinRewardConfig(22)]); // for which the form is still being made
        Payout.Show([new CoinRewardConfig(333)]);
        Expect("22", "333");
        Payout.Show([new CoinRewardConfig(1), new RebornTicketRewardConfig { Count = 1 }]);
        game.WaitFor<RewardUIForm>();
        game.WaitFor("a reward that is still being made", () => game.Forms.Layouts.IsLoading);
        game.Forms.Close<RewardUIForm>();
        Payout.Show([new CoinRewardConfig(44)]);
        Payout.Show([new CoinRewardConfig(555)]);
        Expect("44", "555");
        game.ExpectNoErrors();

        void Expect(params string[] counts)
        {
            foreach (string count in counts)
            {
                RewardUIForm shown = game.WaitFor<RewardUIForm>();
                game.Pass(1);
                SceneObject cell = Assert.Single(game.Find("RewardScrollView/Content")!.Children);
                Assert.Equal(count, cell.GetAll<RichText>().First(static label => label.Object.Name == "RewardNum").Text);
                game.Finish(shown.Close());
            }
        }
    }

    /// <summary>After a long night there are many kinds, with long names and large numbers.</summary>
    [Theory]
    [InlineData("en")]
    [InlineData("zh-Hans")]
    public void Many_rewards_are_seen_whole(string locale)
    {
        using var game = new GameDriver(607, 1080, locale);
        game.OldPlayer();
        List<RewardBaseConfig> kinds = [.. Database.Get<MaterialBaseDatabase>().Values.OrderByDescending(thing => thing.Name.Of(game.Game.Texts).Length)
            .Select(static RewardBaseConfig (thing) => new MaterialRewardConfig(thing.Guid, 12_345))];
        RewardUIForm got = game.Open(RewardUIForm.OpenAsync(kinds.Take(12)));
        game.Pass(5);
        game.Photograph($"rewards-many-{locale}");
        Assert.Empty(ScreenFaults.Find(got.SceneObject));
        game.Forms.CloseAll();

        game.Finish(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        game.WaitFor<BattleInfoUIForm>();
        ResultUIForm.Show(BattleResult.Victory);
        ResultUIForm result = game.WaitFor<ResultUIForm>();
        result.Given.Rewards.AddRange(kinds.Take(14));
        result.ShowRewards();
        game.Pass(3);
        game.Photograph($"result-many-{locale}");
        Assert.Equal(0, game.Find("RewardScrollView")!.Get<ScrollRect>()!.Excess.Y, 1f);
        game.ExpectNoErrors();
    }
}
