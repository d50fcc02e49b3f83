namespace Vornhald.Game;

/// <summary>
/// Videos that pay. An edition without any asks a price instead, so that nothing is offered that nobody would refuse; what
/// has no price the player simply has, or it isn't offered.
/// </summary>
public static class Videos
{
    /// <summary>How long a service may take to tell that a video counts after it has told that it is gone.</summary>
    const float PaysWithin = 1;

    /// <summary>Somebody really pays to be seen.</summary>
    public static bool AreShown => GameHost.Current.Ads.AdsPlatform is not (null or BuiltInAds);

    /// <summary>Stands before what a video pays for.</summary>
    public static string Sign => AreShown ? "<sprite name=play tint> " : "";

    /// <summary>Where there are no videos.</summary>
    public static Price PriceOf(AdPlaceId place) => Database.Get<HousePriceDatabase>().Values.Find(price => price.Offer == place) is { } price
        ? new(price.Price, price.CurrencyType) : throw new InvalidOperationException($"{place} has no price in content/config/store/prices.json.");

    public static bool CanPay(AdPlaceId place) => AreShown || Deal.IsAffordable(PriceOf(place));

    /// <summary>What the button of an offer says: the sign of a video, or the price.</summary>
    public static string Label(AdPlaceId place, string text) => AreShown ? Sign + text : $"{text}  {PriceOf(place).Text}";

    /// <summary>True when it is paid, with a video or the money for it. Whoever asks saves that together with what he gives.</summary>
    public static async Task<bool> Pay(AdPlaceId place, AssetGet assetGet = default) =>
        AreShown ? await Watch(place, assetGet) : Deal.Charge(PriceOf(place));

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
        video.Close += _ => End().Forget();
        video.PlayFail += _ => answer.TrySetResult(false);
        load.LoadResult += (_, isThere) =>
        {
            if (!isThere)
                answer.TrySetResult(false);
        };
        Show(placeId, video, assetGet, load);
        return answer.Task;

        async Task End()
        {
            double left = PaysWithin;
            while (!isRewarded && left > 0)
            {
                await Wait.Frame();
                left -= Time.UnscaledDelta;
            }
            answer.TrySetResult(isRewarded);
        }
    }
}
