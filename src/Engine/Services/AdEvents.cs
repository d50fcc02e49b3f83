namespace Engine.Services;

/// <summary>
/// What becomes of one request for an advertisement. The service may answer on any thread; listeners always run on the
/// main thread, in the order in which they came.
/// </summary>
public abstract class AdEvent
{
    readonly App app = App.Current;

    private protected async void Raise(Func<Delegate?> listeners, params object[] arguments)
    {
        try
        {
            await Wait.MainThread(app);
            foreach (Delegate listener in listeners()?.GetInvocationList() ?? [])
                listener.DynamicInvoke(arguments);
        }
        catch (Exception error)
        {
            Guard.Report(GetType().Name, error.InnerException ?? error, app.Log);
        }
    }
}

public sealed class InitEvent : AdEvent
{
    public event Action<bool>? InitResult;

    public void OnInitResult(bool success) => Raise(() => InitResult, success);
}

public sealed class RewardVideoLoadEvent : AdEvent
{
    /// <summary>The place, and whether a video is there now.</summary>
    public event Action<string, bool>? LoadResult;

    public void OnLoadResult(string placeId, bool result) => Raise(() => LoadResult, placeId, result);
}

/// <summary>One showing. All listeners get the place.</summary>
public sealed class RewardVideoPlayEvent : AdEvent
{
    public event Action<string>? PlayStart, PlayEnd, PlayFail, Close, Reward;

    public void OnReward(string placeId) => Raise(() => Reward, placeId);
    public void OnPlay(string placeId) => Raise(() => PlayStart, placeId);
    public void OnPlayEnd(string placeId) => Raise(() => PlayEnd, placeId);
    public void OnPlayFail(string placeId) => Raise(() => PlayFail, placeId);
    public void OnClose(string placeId) => Raise(() => Close, placeId);
}

/// <summary>An advertising service. Every call returns at once and answers through its event.</summary>
public interface IAdsPlatform
{
    void Init(InitEvent? initEvent);
    void LoadRewardedVideoAd(string placeId, RewardVideoLoadEvent? loadEvent);
    void ShowRewardedVideoAd(string placeId, RewardVideoPlayEvent playEvent);
    /// <summary>Once a load has succeeded this must be true until the showing.</summary>
    bool IsRewardVideoReady(string placeId);
}
