using Vornhald.PlayerData;
using TaskStatus = Vornhald.PlayerData.TaskStatus;

namespace Tests.UI;

/// <summary>Runs alone, as it changes for a moment what a place pays, and all tests share the content.</summary>
[CollectionDefinition(nameof(VictoryTests), DisableParallelization = true)]
[Collection(nameof(VictoryTests))]
public sealed class VictoryTests : InBattle
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_victory_pays_at_once_and_twice_for_a_ticket_or_as_the_first_but_its_first_reward_comes_once(bool isFirst)
    {
        Account account = Account.Instance;
        Entity hero = BattleContext.Current!.Hero;
        BattleContext.Current.World.Get<Player>(hero).CoinAddition = 0.5f;
        Gains.ModifyCoinWithOutAddition(100);
        var first = new BindDiamondRewardConfig { BindDiamondNum = 7 };
        MapConfig quay = game.Game.Stage.MapConfig!;
        quay.CompletionReward.TryGetValue(MapMode.Easy, out RewardBaseConfig? usual);
        quay.CompletionReward[MapMode.Easy] = first;
        if (!isFirst)
            account.FindPlace(quay.Guid)!.FirstRewards[MapMode.Easy] = TaskStatus.Claim;
        account.DoubleCoinTicket.Modify(2);
        account.DoubleCoinCount = 0; // the nights that pay twice by themselves are over for today
        BattleFinishUIForm.Open(BattleResult.Victory);
        game.WaitFor<BattleFinishUIForm>();
        game.Pass(1);
        Assert.Matches("66[2-5]$", game.Text("CoinText")); // what he found, 375 and half as much, and a little for the time
        Vector2 confirm = game.Find("Comfirm")!.Rect().Center;
        game.Click(confirm);
        game.Click(confirm);
        game.WaitFor<ResultUIForm>();
        if (usual == null)
            quay.CompletionReward.Remove(MapMode.Easy);
        else
            quay.CompletionReward[MapMode.Easy] = usual;
        game.Pass(1.5);
        game.Photograph("result-victory");
        long coins = isFirst ? account.Coin.Value / 2 : account.Coin.Value;
        Assert.InRange(coins, 662, 665);
        Assert.Contains($"\"gold_get\":{coins},\"is_win\":true", File.ReadAllText(Path.Combine(game.PrivateFolder, "analytics.log")));
        Assert.Equal(!isFirst, game.Find("Ads") is { Active: true });
        if (!isFirst)
        {
            Vector2 twice = game.Find("Ads")!.Rect().Center;
            game.Click(twice);
            game.Click(twice);
            game.WaitFor<RewardUIForm>();
        }
        Assert.Equal((2 * coins, isFirst ? 2 : 1, 0), (account.Coin.Value, account.DoubleCoinTicket.Value, account.DoubleCoinCount));
        Assert.Equal((isFirst ? 7 : 0, 7), (account.BindDiamond.Value, first.BindDiamondNum));
        game.Pass(1);
        Assert.Equal((2 * coins).InDigits(), game.Text("Facts/Coin/Value"));
        game.ExpectNoErrors();
    }
}
