namespace Vornhald.Game;

/// <summary>There are no advertisements on the desktop. A card says so once; from then on the reward comes at once.</summary>
public sealed class BuiltInAds : IAdsPlatform
{
    const float Seconds = 3;

    public void Init(InitEvent? initEvent) => initEvent?.OnInitResult(true);
    public void LoadRewardedVideoAd(string placeId, RewardVideoLoadEvent? loadEvent) => loadEvent?.OnLoadResult(placeId, true);
    public bool IsRewardVideoReady(string placeId) => true;

    public void ShowRewardedVideoAd(string placeId, RewardVideoPlayEvent playEvent)
    {
        playEvent.OnPlay(placeId);
        if (Account.Instance.AdsData.HasSeeAds)
            Pay();
        else
            UniversalDialogData.Create(Ls("Ads.Title"), Ls("Ads.None")).AddWarningBtn(Ls("Ads.Take"), Pay, Seconds);

        void Pay()
        {
            playEvent.OnPlayEnd(placeId);
            playEvent.OnReward(placeId);
            playEvent.OnClose(placeId);
        }
    }
}
