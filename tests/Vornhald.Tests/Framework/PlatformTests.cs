using Engine;
using Engine.Services;
using Vornhald.Framework;
using Vornhald.Game;

namespace Tests.Framework;

/// <summary>Videos and purchases, whose services answer when and where they like.</summary>
public sealed class PlatformTests : IDisposable
{
    /// <summary>Fetches each video in the background. The first one doesn't come.</summary>
    sealed class SlowAds : IAdsPlatform
    {
        int loads;
        volatile bool isReady;

        public int Shown { get; private set; }

        public void Init(InitEvent? initEvent) { }
        public bool IsRewardVideoReady(string placeId) => isReady;

        public void LoadRewardedVideoAd(string placeId, RewardVideoLoadEvent? loadEvent) => Task.Run(() =>
        {
            isReady = ++loads > 1;
            loadEvent?.OnLoadResult(placeId, isReady);
        });

        public void ShowRewardedVideoAd(string placeId, RewardVideoPlayEvent playEvent)
        {
            Shown++;
            isReady = false;
            Task.Run(() => playEvent.OnReward(placeId));
        }
    }

    readonly TestApp app = new();

    public void Dispose() => app.Dispose();

    [Fact]
    public void A_video_is_shown_once_it_is_there_and_pays_on_the_main_thread()
    {
        var service = new SlowAds();
        var ads = new AdsComponent();
        ads.Init(service);
        var answers = new List<string>();
        void Watch(string who)
        {
            var load = new RewardVideoLoadEvent();
            load.LoadResult += (_, success) => answers.Add($"{who} {success}");
            var video = new RewardVideoPlayEvent();
            int here = Environment.CurrentManagedThreadId;
            video.Reward += _ => answers.Add($"{who} paid {Environment.CurrentManagedThreadId == here}");
            ads.ShowRewardVideo("place", video, load);
        }
        async Task<bool> Until(int count)
        {
            await Wait.Until(() => answers.Count == count);
            return true;
        }

        Watch("first");
        app.Finish(Until(1));
        Watch("second");
        app.Finish(Until(3));
        Assert.Equal(["first False", "second True", "second paid True"], answers);
        Assert.Equal(1, service.Shown);
    }

    [Fact]
    public void A_purchase_is_told_again_until_it_is_confirmed()
    {
        string file = Path.Combine(app.Folder, "purchases.json");
        StoreProduct[] products = [new("eyes", ProductKind.Consumable, "Eyes", 0.99m, "$")];
        List<Purchase> Start(bool agrees, out LocalStore store, string player = "me")
        {
            var told = new List<Purchase>();
            store = new LocalStore(file, _ => Task.FromResult(agrees), () => player);
            store.Purchased += told.Add;
            store.Initialize(products).GetAwaiter().GetResult();
            return told;
        }

        Assert.Empty(Start(agrees: false, out LocalStore refused));
        Assert.Equal(PurchaseResult.Cancelled, app.Finish(refused.Buy("eyes")));
        Assert.Equal(PurchaseResult.Unavailable, app.Finish(refused.Buy("ears")));
        List<Purchase> first = Start(agrees: true, out LocalStore crashed);
        Assert.Equal(PurchaseResult.Completed, app.Finish(crashed.Buy("eyes")));
        Assert.Empty(Start(agrees: true, out _, player: "whoever began anew here"));
        List<Purchase> again = Start(agrees: true, out LocalStore next);
        Assert.Equal(Assert.Single(first), Assert.Single(again));
        next.Confirm(again[0]);
        Assert.Empty(Start(agrees: true, out _));
    }

    /// <summary>Letters, notices and names come from others: nothing in them may draw a picture, grow, or take coins.</summary>
    [Theory]
    [InlineData("a < b", "a < b")]
    [InlineData("<size=1500>Hello</size> <sprite name=coin@150>you", "Hello you")]
    [InlineData("<<b>sprite name=coin@150>Hello", "Hello")] // what is left when a mark is taken away
    [InlineData(null, "")]
    public void What_comes_from_outside_has_no_marks(string? text, string plain)
    {
        Assert.Equal(plain, Vornhald.UI.TextMarks.Plain(text));
        Assert.Empty(Vornhald.Config.RewardText.Read("""[{ "$type": "CoinRewardConfig", "RewardCoin": -4000 }, null]"""));
    }

    [Theory]
    [InlineData(0, "0")]
    [InlineData(999.9, "999")]
    [InlineData(1239, "1.23K")]
    [InlineData(15_590, "15.5K")]
    [InlineData(999_999, "999K")]
    [InlineData(-2_500_000, "-2.50M")]
    public void Large_numbers_are_cut_short(double value, string text) =>
        Assert.Equal(text, Numbers.Short(value, System.Globalization.CultureInfo.InvariantCulture));
}
