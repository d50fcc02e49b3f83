namespace Vornhald.Game;

// Services of the platform, and the components that start before the title.
public sealed partial class GameHost
{
    public FrameworkRoot Framework { get; private set; } = null!;
    public SettingComponent Settings { get; private set; } = null!;
    public LocalizationComponent Localization { get; private set; } = null!;
    public AdsComponent Ads { get; private set; } = null!;
    public LoginBookkeeping Login { get; private set; } = null!;
    public override IAnalytics Analytics { get; }
    public IStore Store { get; private set; } = null!;
    public SplashComponent Splash { get; private set; } = null!;
    internal AutoTrackEndEventCallback Progress { get; private set; } = null!;
    public MailSender Mail { get; internal set; } = null!;
    public BoardSystem Notices { get; private set; } = null!;
    public Recommendations Recommendations { get; private set; } = null!;
    /// <summary>The title never opened. The log says why.</summary>
    public bool HasFailed { get; private set; }

    /// <summary>The player has paid for getting rewards without videos.</summary>
    public bool HasNoAds
    {
        get => Preferences.Get(NoAds, 0) != 0 || Preferences.Get(NoAds, "") is { Length: > 0 } buyer && buyer == PlayerId; // older games noted a number
        set => Preferences.Set(NoAds, value ? PlayerId : "");
    }

    const string NoAds = "NoAds";

    /// <summary>What he buys and copies is noted under it: a later player of this computer has nothing of it.</summary>
    static string PlayerId => Account.HasInstance ? Account.Instance.UserId : "";

    void AddFramework()
    {
        var channel = ChannelSetting.Load(App.Options.ContentFolder);
        Channel = channel.Channel;
        Framework = new FrameworkRoot(App);
        Framework.Add(Save);
        Save.EnableAutoSave(TryAgain, SecondsBetweenTries);
        Localization = Framework.Add(new LocalizationComponent(Texts, Preferences, channel));
        Settings = Framework.Add(new SettingComponent(App, Audio, Preferences));
        Ads = Framework.Add(new AdsComponent());
        Splash = Framework.Add(new SplashComponent(Forms));
        Login = Framework.Add(new LoginBookkeeping(AccountServices, Channel));
        Progress = new AutoTrackEndEventCallback(Analytics);
        Store = new LocalStore(Private("purchases.json"), AskToTake, static () => PlayerId);
        Mail = new MailSender(MailSettings.Load(Private("mail.json")));
    }

    /// <summary>The setting by which a tester asks for the usual account server: any value but 0.</summary>
    internal const string SkipTestServices = "SkipTestMailUrl";

    /// <summary>Test builds have an account server of their own.</summary>
    internal async Task AskTestServices()
    {
        if (!ChannelSetting.Current.BuildForTest || Services.TestAccountServer == "" || Preferences.Get(SkipTestServices, 0) != 0)
            return;
        AccountServices.ServerUrl = Services.TestAccountServer;
        await AccountServices.QueryChannelDetailWithSign(Channel);
    }

    static Task<bool> AskToTake(StoreProduct product) =>
        Dialogs.Ask(Purchases.NameOf(product.Id), Ls("Store.NoPayment", Purchases.InCoins(product).Text), Ls("Store.Take"));

    public void Start() => Launch().Forget();

    async Task Launch()
    {
        try
        {
            PlayMusic("event:/BGM/Title"); // its notes are written while the rest starts
            await Framework.Launch();
            await Forms.OpenAsync<TitleUIForm>();
            Splash.HideSplash();
            PrepareBattle().Forget();
        }
        catch (Exception error)
        {
            Log.Error("The game can't start", error);
            HasFailed = true;
            App.Quit();
        }
    }
}
