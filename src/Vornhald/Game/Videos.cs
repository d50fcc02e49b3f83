namespace Vornhald.Game;

/// <summary>Videos that pay.</summary>
public static class Videos
{
    const int OnTheHouse = 3;

    public static bool IsOnTheHouse => GameHost.Current.Ads.AdsPlatform is BuiltInAds;

    /// <summary>Somebody really pays to be seen.</summary>
    public static bool AreShown => GameHost.Current.Ads.AdsPlatform is not (null or BuiltInAds);

    /// <summary>
    /// Without any advertisement the house gives, but each thing in the tavern only so often a day. In a battle its rules
    /// count. Null is without end.
    /// </summary>
    public static int? Left(AdPlaceId place) => IsOnTheHouse && Reports.AdPlaceIdConvertToScene(place) == "hall"
        ? Math.Max(0, OnTheHouse - Account.Instance.AdsData.OnTheHouse(place)) : null;

    /// <summary>The same for an offer that may be taken only so often anyway.</summary>
    public static int Left(AdPlaceId place, int own) => Math.Min(own, Left(place) ?? own);

    /// <summary>Stands before what a video pays for.</summary>
    public static string Sign => IsOnTheHouse ? "" : "<sprite name=play tint> ";

    /// <summary>What the button of an offer says: the sign of a video, or how often the house still gives it.</summary>
    public static string Label(AdPlaceId place, string text) => Left(place) is { } left ? Ls("Ads.Left", text, left) : Sign + text;

    /// <summary>
    /// Give the reward in a listener of <see cref="RewardVideoPlayEvent.Reward"/>, added before. Each showing needs an
    /// event of its own.
    /// </summary>
    public static void Show(AdPlaceId placeId, RewardVideoPlayEvent playEvent, AssetGet assetGet = default, RewardVideoLoadEvent? loadEvent = null)
    {
        AdsComponent ads = GameHost.Current.Ads;
        if (Left(placeId) == 0)
        {
            RightTips.ShowTips(Ls("Ads.Tomorrow"));
            playEvent.OnPlayFail(AdsComponent.PlaceId);
            return;
        }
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
        if (IsOnTheHouse)
            playEvent.Reward += _ => seen.CountOnTheHouse(placeId);
        playEvent.PlayClick += _ => seen.HasClickAds = true;
        playEvent.PlayFail += _ => Reports.TrackOffer("ads_ready_failed", placeId);
        playEvent.Close += _ => ads.LoadRewardVideo(AdsComponent.PlaceId);
        ads.ShowRewardVideo(AdsComponent.PlaceId, playEvent, loadEvent);
        seen.HasSeeAds = true;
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
