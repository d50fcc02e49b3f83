namespace Vornhald.UI;

/// <summary>Something gathers everything that lies about. For a video it is offered for a while, and goes by itself.</summary>
public sealed class MagnetOffer : Instrument
{
    const float OfferSeconds = 8;

    [At("")] Button m_MagnetButton;
    RichText m_CountDownRichText;
    float offerLeft;
    Shown shownSeconds;

    public override void OnInit()
    {
        base.OnInit();
        m_MagnetButton.Do(async () =>
        {
            await UIComponent.Current.OpenAsync<MagnetAdRewardUIForm>();
            offerLeft = 0;
        });
        Slide(isIn: false, 0);
        RegisterUIMessageReceiver(UIMessageKey.ShowMagnetAdReward, () => Offer().Forget());
    }

    async Task Offer()
    {
        if (!Videos.AreShown)
        {
            Battle.Events.Raise(new OnClaimMagnetEvent());
            RightTips.Tell(Ls("Magnet.Came"));
            return;
        }
        bool isThere = offerLeft > 0;
        offerLeft = OfferSeconds;
        if (isThere)
            return; // it stays longer
        Slide(isIn: true);
        Reports.AdExposed(AdPlaceId.Magnet);
        while (offerLeft > 0)
        {
            int seconds = (int)MathF.Ceiling(offerLeft);
            if (shownSeconds.Changes(seconds))
                m_CountDownRichText.Text = seconds.AsClock();
            await Wait.Frame(Released);
            offerLeft -= Math.Min(Time.UnscaledDelta, TimeSystem.DeltaTime); // not while the battle rests
        }
        Slide(isIn: false);
    }
}

/// <summary>Asks whether a video is worth all the experience on the ground.</summary>
public sealed class MagnetAdRewardUIForm : BaseUIForm
{
    Button m_ConfirmButton;
    Button m_DiscardButton;

    protected override bool EnableVolume => true;
    protected override FormMotion Motion => new() { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_DiscardButton.Do(Close);
        m_ConfirmButton.Do(async () =>
        {
            if (!await Videos.Watch(AdPlaceId.Magnet, new AssetGet("磁铁", "11", 1)))
                return;
            BattleContext.Current!.Events.Raise(new OnClaimMagnetEvent());
            await Close();
        });
    }

    public override void OnOpen()
    {
        base.OnOpen();
        TimeSystem.Pause();
    }

    protected override void OnClosed() => TimeSystem.TryResume();
}
