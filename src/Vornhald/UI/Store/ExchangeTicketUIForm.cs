namespace Vornhald.UI;

/// <summary>Tickets, so many a day: to get up again, or for other offers. Every tenth brings both.</summary>
public sealed class ExchangeTicketUIForm : BaseUIForm
{
    const int BothEvery = 10;
    const double BothByLuck = 0.1;

    Toggle m_RebornTicketToggle;
    Toggle m_RefreshTicketToggle;
    RichText m_RebornTicketCountRichText;
    RichText m_RefreshTicketCountRichText;
    Button m_ShowRewardButton;
    [At("Window/Exit")] Button m_CloseButton;

    static AdsData Today => Account.Instance.AdsData;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_CloseButton.Do(Close);
        m_ShowRewardButton.Do(Exchange);
        RegisterUIMessageReceiver(TavernNews.DayBegan, Refresh); // there are more of them then
        Refresh();
    }

    void Refresh()
    {
        m_RebornTicketCountRichText.Text = Ls("Tickets.Have", Account.Instance.RebornTicket.Value);
        m_RefreshTicketCountRichText.Text = Ls("Tickets.Have", Account.Instance.RefreshTicket.Value);
        m_ShowRewardButton.ShowPrice(AdPlaceId.ExchangeTicket, Ls("Ads.Left", Ls("Tickets.Get"), Today.ExchangeTicketCount));
        m_ShowRewardButton.Interactable = Today.ExchangeTicketCount > 0;
    }

    async Task Exchange()
    {
        bool isReborn = m_RebornTicketToggle.IsOn;
        if (!Payout.HasRoom(isReborn ? new RebornTicketRewardConfig() : new RefreshTicketRewardConfig()))
        {
            RightTips.ShowTips(Ls("Store.PurseFull"));
            return;
        }
        if (Today.ExchangeTicketCount <= 0 || !await Videos.Pay(AdPlaceId.ExchangeTicket, isReborn ? new AssetGet("复活券", "1", 1) : new AssetGet("刷新券", "2", 1)))
            return;
        bool isBoth = Today.ExchangeTicketCount % BothEvery == 1 || Luck.Dice.NextDouble() < BothByLuck;
        List<RewardBaseConfig> tickets = [];
        if (isReborn || isBoth)
            tickets.Add(new RebornTicketRewardConfig { Count = 1 });
        if (!isReborn || isBoth)
            tickets.Add(new RefreshTicketRewardConfig { Count = 1 });
        Claim.Pay(tickets, static () => Today.ExchangeTicketCount--);
        Refresh();
    }
}
