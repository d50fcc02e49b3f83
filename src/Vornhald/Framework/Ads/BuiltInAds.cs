namespace Vornhald.Framework;

/// <summary>There are no advertisements on the desktop: a card says so, and after three seconds it pays the reward.</summary>
public sealed class BuiltInAds : IAdsPlatform
{
    const float Seconds = 3;

    public void Init(InitEvent? initEvent) => initEvent?.OnInitResult(true);
    public void LoadRewardedVideoAd(string placeId, RewardVideoLoadEvent? loadEvent) => loadEvent?.OnLoadResult(placeId, true);
    public bool IsRewardVideoReady(string placeId) => true;

    public void ShowRewardedVideoAd(string placeId, RewardVideoPlayEvent playEvent)
    {
        playEvent.OnPlay(placeId);
        UniversalDialogData.Create(Ls("Ads.Title"), Ls("Ads.None"))
            .AddWarningBtn(Ls("Ads.Take"), () =>
            {
                playEvent.OnPlayEnd(placeId);
                playEvent.OnReward(placeId);
                playEvent.OnClose(placeId);
            }, Seconds);
    }
}
