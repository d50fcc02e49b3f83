namespace Vornhald.Game;

/// <summary>What a video or a purchase gives, for the analytics.</summary>
public readonly record struct AssetGet(string Type, string Id, int Number);

// Videos that pay.
public static partial class Main
{
    /// <summary>Of these it is counted how often players see the offer.</summary>
    static readonly HashSet<AdPlaceId> watchedPlaces =
    [
        AdPlaceId.Reborn, AdPlaceId.RefreshWeaponPart, AdPlaceId.ResultDoubleCoin, AdPlaceId.ExtraLottery, AdPlaceId.TimeLimitedReinforcement,
        AdPlaceId.Magnet, AdPlaceId.ExtraBartend, AdPlaceId.FreeBartend, AdPlaceId.FormulaExtraBartend, AdPlaceId.StoreBindDiamond,
        AdPlaceId.ActivityStore, AdPlaceId.SummerDrink, AdPlaceId.RightAdTips_Coin, AdPlaceId.RightAdTips_CubicCrystal, AdPlaceId.RightAdTips_Stamp,
        AdPlaceId.RightAdTips_HeroExp, AdPlaceId.RightAdTips_PetExp, AdPlaceId.RightAdTips_AirDropBox, AdPlaceId.RightAdTips_BindDiamond,
    ];

    /// <summary>A button that offers a video has come into view.</summary>
    public static void AdExposed(AdPlaceId placeId)
    {
        if (watchedPlaces.Contains(placeId))
            GameHost.Current.Analytics.Track("ads_button_show", ("ads_id", $"{placeId}"), ("ads_scene", AdPlaceIdConvertToScene(placeId)));
    }

    static string AdPlaceIdConvertToScene(AdPlaceId placeId) => placeId switch
    {
        AdPlaceId.Reborn or AdPlaceId.RefreshWeaponPart or AdPlaceId.SwitchWeapon or AdPlaceId.Magnet
            or AdPlaceId.BossStoreRefreshTimes or AdPlaceId.ContractReturn => "battle",
        AdPlaceId.ResultDoubleCoin => "battle_end",
        AdPlaceId.TimeLimitedReinforcement => "battle_start",
        _ => "hall",
    };

    /// <summary>
    /// Give the reward in a listener of <see cref="RewardVideoPlayEvent.Reward"/>, added before. Each showing needs an
    /// event of its own.
    /// </summary>
    public static void ShowRewardVideo(AdPlaceId placeId, RewardVideoPlayEvent playEvent, AssetGet assetGet = default, RewardVideoLoadEvent? loadEvent = null)
    {
        AdsComponent ads = GameHost.Current.Ads;
        if (GameHost.Current.HasNoAds)
        {
            playEvent.OnPlay(AdsComponent.PlaceId);
            playEvent.OnReward(AdsComponent.PlaceId);
            playEvent.OnClose(AdsComponent.PlaceId);
            return;
        }
        IAnalytics analytics = GameHost.Current.Analytics;
        AdsData seen = Account.Instance.AdsData;
        bool isFirst = !seen.HasSeeAds;
        double start = Time.UnscaledNow;
        playEvent.PlayStart += _ => start = Time.UnscaledNow;
        playEvent.Reward += _ => analytics.Track("ads_watch_success", ("ads_id", $"{placeId}"),
            ("ads_scene", AdPlaceIdConvertToScene(placeId)), ("is_first_watch", isFirst),
            ("ads_duration", (int)(Time.UnscaledNow - start)), ("asset_type", assetGet.Type), ("asset_id", assetGet.Id), ("asset_num", assetGet.Number));
        playEvent.PlayClick += _ => seen.HasClickAds = true;
        playEvent.PlayFail += _ => analytics.Track("ads_ready_failed", ("ads_id", $"{placeId}"), ("ads_scene", AdPlaceIdConvertToScene(placeId)));
        playEvent.Close += _ => ads.LoadRewardVideo(AdsComponent.PlaceId);
        seen.HasSeeAds = true;
        ads.ShowRewardVideo(AdsComponent.PlaceId, playEvent, loadEvent);
    }

    /// <summary>True when the player has seen it to its end, and it is gone.</summary>
    public static Task<bool> WatchVideo(AdPlaceId placeId, AssetGet assetGet = default)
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
        ShowRewardVideo(placeId, video, assetGet, load);
        return answer.Task;
    }
}
