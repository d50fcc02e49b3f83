using Engine.Services;

namespace Tests.UI;

/// <summary>An edition that shows videos: each is there at once, and over as soon as it begins.</summary>
sealed class PaidVideos : IAdsPlatform
{
    public int Watched { get; private set; }
    /// <summary>Some services say first that the video is gone, and then that it counts.</summary>
    public bool PaysLate { get; set; }

    public void Init(InitEvent? initEvent) => initEvent?.OnInitResult(true);
    public void LoadRewardedVideoAd(string placeId, RewardVideoLoadEvent? loadEvent) => loadEvent?.OnLoadResult(placeId, true);
    public bool IsRewardVideoReady(string placeId) => true;

    public void ShowRewardedVideoAd(string placeId, RewardVideoPlayEvent playEvent)
    {
        Watched++;
        playEvent.OnPlay(placeId);
        if (!PaysLate)
            playEvent.OnReward(placeId);
        playEvent.OnClose(placeId);
        if (PaysLate)
            playEvent.OnReward(placeId);
    }
}
