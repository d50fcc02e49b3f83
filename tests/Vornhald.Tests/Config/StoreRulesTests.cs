using Vornhald.PlayerData;

namespace Tests.Config;

public class StoreRulesTests
{
    /// <summary>Clear eyes become violet ones, and those coins.</summary>
    [Theory]
    [InlineData(1000, 120, 0, 5, false)]
    [InlineData(1000, 120, 0, 9, true)]
    [InlineData(1000, 0, 1001, 5, true)]
    [InlineData(1000, 100, 500, 5, false)]
    [InlineData(1000, 101, 500, 5, true)]
    public void Nobody_gets_rich_by_shopping(int price, int eyes, int coins, int rate, bool isGain)
    {
        var basket = new MoneyChange("basket", price, CurrencyType.Coin, (CurrencyType.Diamond, eyes), (CurrencyType.Coin, coins));
        MoneyChange[] changes = [basket, new("clear", 1, CurrencyType.Diamond, (CurrencyType.BindDiamond, 1)),
            new("violet", 1, CurrencyType.BindDiamond, (CurrencyType.Coin, rate))];
        Assert.Equal(isGain ? basket : null, StoreRules.FindGain(changes));
        Assert.Equal(isGain ? basket : null, StoreRules.FindGain([.. changes.Reverse()]));
    }
}
