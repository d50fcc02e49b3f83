namespace Vornhald.Game;

/// <summary>Rewarded videos, whoever provides them.</summary>
public sealed class AdsComponent : FrameworkComponent
{
    /// <summary>The place that all videos of the game share.</summary>
    public const string PlaceId = "rewarded-video";

    IAdsPlatform? platform;

    public IAdsPlatform? AdsPlatform => platform;

    /// <summary>May be called at every login: the first video is fetched once the service is ready.</summary>
    public void Init(IAdsPlatform adsPlatform)
    {
        platform = adsPlatform;
        var ready = new InitEvent();
        ready.InitResult += success =>
        {
            if (success)
                LoadRewardVideo(PlaceId);
        };
        adsPlatform.Init(ready);
    }

    public bool IsRewardVideoReady(string placeId) => platform?.IsRewardVideoReady(placeId) == true;
    public void LoadRewardVideo(string placeId, RewardVideoLoadEvent? loadEvent = null) => platform?.LoadRewardedVideoAd(placeId, loadEvent);

    /// <summary>A video that isn't there yet is fetched first.</summary>
    public void ShowRewardVideo(string placeId, RewardVideoPlayEvent playEvent, RewardVideoLoadEvent? loadEvent = null)
    {
        if (platform == null)
        {
            playEvent.OnPlayFail(placeId);
            return;
        }
        if (IsRewardVideoReady(placeId))
        {
            platform.ShowRewardedVideoAd(placeId, playEvent);
            return;
        }
        loadEvent ??= new RewardVideoLoadEvent();
        loadEvent.LoadResult += ShowLoaded;
        LoadRewardVideo(placeId, loadEvent);

        void ShowLoaded(string loaded, bool success)
        {
            loadEvent.LoadResult -= ShowLoaded;
            if (success)
                ShowRewardVideo(loaded, playEvent, loadEvent);
        }
    }
}
