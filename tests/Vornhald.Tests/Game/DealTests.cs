using Vornhald.PlayerData;

namespace Tests.Game;

public class DealTests
{
    static readonly Guid napkin = new("dd25b193-60d8-57f3-83cf-fa2bde835044");

    /// <summary>Eyes alone, or coins and napkins in any mixture.</summary>
    static Price Of(int coins, int eyes, int napkins) => eyes > 0 ? new(eyes, CurrencyType.Diamond)
        : new(new ItemNeeds { Coin = coins, MaterialList = napkins > 0 ? [new() { Material = new(napkin.ToString()), Count = napkins }] : [] });

    static (long Coins, long Eyes, int Napkins) Purse(Account account) =>
        (account.Coin.Value, account.Diamond.Value, account.MaterialPackData.GetMaterialCount(napkin));

    [Theory]
    [InlineData(300, 0, 0), InlineData(0, 7, 0), InlineData(0, 0, 5), InlineData(100, 0, 2), InlineData(0, 0, 0)]
    public void A_purchase_takes_its_price_and_is_saved_once(int coins, int eyes, int napkins)
    {
        using var game = new GameDriver();
        Account account = Rich(game);
        game.Game.SaveAccount();
        int marks = 0;
        Assert.True(Deal.Run(Of(coins, eyes, napkins), [new BindDiamondRewardConfig { BindDiamondNum = 3 }], () => marks++));
        Assert.Equal((1000 - coins, 50 - eyes, 5 - napkins), Purse(account));
        Assert.Equal((3, 1), (account.BindDiamond.Value, marks));
        // The backup is the state before the last save. A second save would have put half a purchase or all of it there.
        Assert.Equal((1000, 50, 5), Purse(game.Game.Save.LoadBackup<Account>(GameHost.AccountFile).Value!));
        Account saved = game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!;
        Assert.Equal((Purse(account), 3), (Purse(saved), saved.BindDiamond.Value));
    }

    [Theory]
    [InlineData(1001, 0, 0), InlineData(0, 51, 0), InlineData(0, 0, 6), InlineData(1001, 0, 2), InlineData(100, 0, 6)]
    public void Whoever_cannot_afford_it_keeps_all_and_gets_nothing(int coins, int eyes, int napkins)
    {
        using var game = new GameDriver();
        Account account = Rich(game);
        Assert.False(Deal.Run(Of(coins, eyes, napkins), [new BindDiamondRewardConfig { BindDiamondNum = 3 }], () => Assert.Fail("Nothing was bought.")));
        Assert.Equal(((1000, 50, 5), 0), (Purse(account), account.BindDiamond.Value));
    }

    static Account Rich(GameDriver game)
    {
        Account account = game.NewPlayer();
        account.AddCoin(1000 - account.Coin.Value);
        account.AddCurrency(50 - account.Diamond.Value, CurrencyType.Diamond);
        account.AddBinddiamond(-account.BindDiamond.Value);
        account.MaterialPackData.AddMaterial(napkin, 5);
        return account;
    }
}
