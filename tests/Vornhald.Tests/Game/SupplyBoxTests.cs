using Vornhald.PlayerData;

namespace Tests.Game;

public sealed class SupplyBoxTests : IDisposable
{
    readonly GameDriver game = new();
    readonly Account account;

    public SupplyBoxTests() => account = game.NewPlayer();

    public void Dispose() => game.Dispose();

    static List<SupplyBoxBaseConfig> Boxes => Database.Get<SupplyBoxDataBase>().Values;

    [Fact]
    public void Chances_are_those_that_are_shown()
    {
        const int Draws = 100_000;
        var random = new Random(3);
        foreach (SupplyBoxBaseConfig box in Boxes)
        {
            var found = new Dictionary<RewardBaseConfig, int>();
            for (int i = 0; i < Draws; i++)
            {
                found.Append(SupplyBoxes.Draw(box, 1, random)[0], 1);
                account.SupplyBoxData.ResetSupplyBoxTimes(box.Guid);
            }
            List<ChanceGroup> groups = SupplyBoxes.Chances(box);
            Assert.Equal(1, groups.Sum(static group => group.Share), 1e-9);
            Assert.All(groups.SelectMany(static group => group.Chances), chance =>
            {
                Assert.Equal(chance.Share, found.GetValueOrDefault(chance.Reward) / (double)Draws, 0.005);
                Assert.NotEqual("", chance.Reward.GetFullName(game.Game.Texts));
            });
        }
    }

    /// <summary>Whoever opened a few singly before still has them.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(3, true)]
    [InlineData(10, false)]
    public void The_first_ten_at_once_are_on_the_house(int opened, bool isFree)
    {
        BeginnerSupplyBoxConfig first = Boxes.OfType<BeginnerSupplyBoxConfig>().First();
        account.SupplyBoxData.BeginnerBoxDic[first.Guid] = new BeginnerBoxData { Count = opened };
        Assert.Equal((isFree, isFree), (SupplyBoxes.IsFree(first), SupplyBoxes.PriceOf(first, 10).Amount == 0));
    }

    /// <summary>Ten draws more than once round, whatever was lucky in between.</summary>
    [Fact]
    public void So_many_draws_without_a_best_one_make_it_certain()
    {
        var random = new Random(5);
        foreach (SupplyBoxBaseConfig box in Boxes)
        {
            List<RewardBaseConfig> best = box.GetBestRewardList();
            int most = box.GetMaxTime(), since = 0, certain = 0;
            for (int i = 0; i < 40 * most; i++)
            {
                since++;
                if (!best.Contains(SupplyBoxes.Draw(box, 1, random)[0]))
                {
                    Assert.True(since < most, $"{box.Name.Key} owes a best reward.");
                    continue;
                }
                certain += since == most ? 1 : 0;
                since = 0;
            }
            Assert.NotEqual(0, certain);
        }
    }

    [Fact]
    public void A_draw_is_paid_given_and_saved_at_once()
    {
        SupplyBoxBaseConfig box = SupplyBoxes.OnOffer.First(static box => box is RotateSupplyBoxConfig);
        Assert.Null(SupplyBoxes.Open(box, 10)); // not without eyes
        Assert.Empty(account.SupplyBoxData.SupplyBoxDrawCountDic);
        account.AddCurrency(8 * box.GetPrice() - account.Diamond.Value, CurrencyType.Diamond);
        account.MaterialPackData.AddMaterial(box.TicketGuid, 2);
        game.Game.SaveAccount();
        IReadOnlyList<DrawnReward> drawn = SupplyBoxes.Open(box, 10)!;
        Assert.Equal((10, 0, 0), (drawn.Count, account.Diamond.Value, account.MaterialPackData.GetMaterialCount(box.TicketGuid)));
        Account saved = game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!,
            before = game.Game.Save.LoadBackup<Account>(GameHost.AccountFile).Value!;
        Assert.Equal((0, 10, 8L * box.GetPrice()), (saved.Diamond.Value, saved.SupplyBoxData.SupplyBoxDrawCountDic[box.Guid], before.Diamond.Value));
        Assert.Equal(account.MaterialPackData.Materials.Sum(static owned => owned.Value.Count),
            saved.MaterialPackData.Materials.Sum(static owned => owned.Value.Count));
        Assert.Null(SupplyBoxes.Open(box, 1));
    }

    /// <summary>New players' crate ends, and the second of a pet is exchanged.</summary>
    [Fact]
    public void Nothing_is_drawn_that_cannot_be_had()
    {
        var first = (BeginnerSupplyBoxConfig)SupplyBoxes.OnOffer[0];
        account.BindDiamond.Modify((first.TotalTimes - 10) * first.Price); // the first ten are on the house
        for (int i = 0; i < first.TotalTimes; i += 10)
            Assert.Equal(10, SupplyBoxes.Open(first, 10)!.Count);
        Assert.Equal(0, account.BindDiamond.Value);
        account.BindDiamond.Modify(first.Price);
        Assert.Null(SupplyBoxes.Open(first, 1));
        Assert.DoesNotContain(first, SupplyBoxes.OnOffer);
        Assert.All(Boxes.SelectMany(SupplyBoxes.Chances).SelectMany(static group => group.Chances), chance =>
        {
            RewardBaseConfig reward = Assert.IsAssignableFrom<RewardBaseConfig>(Payout.ToFixed(chance.Reward));
            Payout.Give([reward]);
            Assert.Single(Payout.Give([reward])); // had already: something comes instead
        });
    }
}
