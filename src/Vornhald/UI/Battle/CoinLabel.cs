namespace Vornhald.UI;

/// <summary>How many coins the hero has in this battle, and that his purse holds no more.</summary>
static class CoinLabel
{
    public static void ShowCoin(this HeroGains gains, RichText label)
    {
        label.Text = ((int)gains.Coin).InDigits();
        label.Object.Find("Full")!.Active = gains.Coin >= gains.CoinLimit;
    }
}
