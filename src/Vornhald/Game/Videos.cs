namespace Vornhald.Game;

/// <summary>Videos that pay.</summary>
public static class Videos
{
    /// <summary>
    /// Give the reward in a listener of <see cref="RewardVideoPlayEvent.Reward"/>, added before. Each showing needs an
    /// event of its own.
    /// </summary>
    public static void Show(AdPlaceId placeId, RewardVideoPlayEvent playEvent, AssetGet assetGet = default, RewardVideoLoadEvent? loadEvent = null)
    {
        AdsComponent ads = GameHost.Current.Ads;
        if (GameHost.Current.HasNoAds)
        {
            playEvent.OnPlay(AdsComponent.PlaceId);
            playEvent.OnReward(AdsComponent.PlaceId);
            playEvent.OnClose(AdsComponent.PlaceId);
            return;
        }
        AdsData seen = Account.Instance.AdsData;
        bool isFirst = !seen.HasSeeAds;
        DateTime start = DateTime.Now;
        playEvent.PlayStart += _ => start = DateTime.Now;
        playEvent.Reward += _ => Reports.TrackOffer("ads_watch_success", placeId, ("is_first_watch", isFirst), ("ads_duration", Reports.SecondsSince(start)),
            ("asset_get", new[] { assetGet }), ("ads_platform", ads.AdsPlatform?.GetType().Name));
        playEvent.PlayClick += _ => seen.HasClickAds = true;
        playEvent.PlayFail += _ => Reports.TrackOffer("ads_ready_failed", placeId);
        playEvent.Close += _ => ads.LoadRewardVideo(AdsComponent.PlaceId);
        seen.HasSeeAds = true;
        ads.ShowRewardVideo(AdsComponent.PlaceId, playEvent, loadEvent);
    }

    /// <summary>True when the player has seen it to its end, and it is gone.</summary>
    public static Task<bool> Watch(AdPlaceId placeId, AssetGet assetGet = default)
    {
        var answer = new TaskCompletionSource<bool>();
        var video = new RewardVideoPlayEvent();
        var load = new RewardVideoLoadEvent();
        bool isRewarded = false;
        video.Reward += _ => isRewarded = true;
        video.Close += _ => answer.TrySetResult(isRewarded);
        video.PlayFail += _ => answer.TrySetResult(false);
        load.LoadResult += (_, isThere) =>
        {
            if (!isThere)
                answer.TrySetResult(false);
        };
        Show(placeId, video, assetGet, load);
        return answer.Task;
    }
}
