using Vornhald.Services.Local;

namespace Vornhald.Game;

/// <summary>
/// The game around its application: pictures, sounds, forms and services, made in this order and ended in the reverse.
/// </summary>
public sealed partial class GameHost : Host
{
    public const string AccountFile = "Account";
    /// <summary>How the services call this game.</summary>
    public const string GameId = "Vornhald";
    /// <summary>How long the player waits for any server.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(5);
    /// <summary>The longest reply that is read. A longer one is nonsense, whoever sends it.</summary>
    const int LargestReply = 64 << 20;

    public GameHost(App app, bool withSoundCard) : base(app)
    {
        Audio = new AudioSystem(app.Options.ContentFolder, app.Log, withSoundCard);
        Analytics = new AnalyticsLog(Private("analytics.log"));
        Save = new SaveComponent(app.Options.PrivateFolder);
        Copies = new ProgressCopies(this);
        UiRoot.Create();
        Forms = new UIComponent(new LayoutLibrary(app.Options.ContentFolder, app.Assets), Texts)
        {
            PlaySound = path => Audio.Start(path),
        };
        Forms.Messages.Add(TavernNews.Refused, static why => RightTips.ShowTips(why));
        Forms.Messages.Add(TavernNews.Lacking, SkipToStoreCurrencyUIForm.Tell);
        Forms.Messages.Add(TavernNews.Given, RewardUIForm.Show);
        Forms.Messages.Add(TavernNews.Claimed, static gift => GiftLine.Tell(gift.Rewards, gift.Words));
        Forms.Messages.Add(TavernNews.AchievementReached, TopTips.AddAchievement);
        Forms.Messages.Add(UIMessageKey.EscortEnd,
            static isSaved => RightTips.Tell(Ls(isSaved ? "Escort.Saved" : "Escort.Lost"), isSaved ? RightTips.News : "event:/Battle/Break"));
        Forms.Messages.Add(UIMessageKey.BattleEnd, static result => BattleFinishUIForm.Open(result));
        ServiceSettings settings = Services = ServiceSettings.Load(app.Options.PrivateFolder);
        var state = new LocalServerState(Private("servers.json"))
        {
            Copies = new SaveCopies(() => Copies.CopyFolder),
            Watch = new WatchServer(new WatchState(Private("watch.json")), static () => TrustedClock.Now,
                static () => Account.HasInstance ? Account.Instance.UserId : null),
            Ring = static text => Dialogs.Tell(Ls("Phone.Title"), text).Forget(),
        };
        Http = new HttpClient(new LocalServers(settings, state)) { Timeout = patience, MaxResponseContentBufferSize = LargestReply };
        AccountServices = new FenmarlMailRuntime(Http, settings, AppVersion) { Mailbox = { Cache = new MailCache(Private("mail.bytes")) } };
        Server = new ServerComponent(Http, settings);
        Recommendations = new Recommendations(Http, settings.RecommendServer == ServiceSettings.Local ? LocalServers.GameList : settings.RecommendServer,
            GameId);
        Notices = new BoardSystem(Http, Preferences, GameId, settings.NoticeServer == ServiceSettings.Local ? LocalServers.NoticeBoard : settings.NoticeServer);
        Stage = new BattleStage(this);
        app.Updating += () => Audio.Rests = app.Input.IsMinimised;
        app.Updating += Audio.Update;
        AddFramework();
    }

    /// <summary>The game of this thread's application.</summary>
    public static new GameHost Current => (GameHost)Host.Current;

    public AudioSystem Audio { get; }
    public SaveComponent Save { get; }
    public ProgressCopies Copies { get; }
    public UIComponent Forms { get; }
    public ServiceSettings Services { get; }
    public HttpClient Http { get; }
    public FenmarlMailRuntime AccountServices { get; }
    public override ServerComponent Server { get; }
    public BattleStage Stage { get; }

    /// <summary>Has pictures and code of battles ready before the first one, while the player looks at the title.</summary>
    internal async Task PrepareBattle()
    {
        await Wait.Seconds(1);
        App.Sprites.MaxTextureSize = Preferences.Get(BattleStage.TextureSizeKey,
            SettingData.GetMaxTextureSize(GraphicLevel.Medium)); // the last battle's: another size draws all anew
        await App.Sprites.Atlas("battle", App.Assets);
        await Task.Run(Stage.Rehearse);
    }

    public override void Dispose()
    {
        // This keeps also whom he has heard and what he has drunk. A talk or a lesson that is cut short begins anew, with its gifts.
        if (HasUnsaved || Forms.Has<SettingUIForm>() || Forms.Top is HallUIForm or PageUIForm { IsIdle: true })
            SaveAccount();
        if (BattleContext.Current != null)
            Stage.Director.SaveMoment(); // he goes on from here
        Progress.Track(AutoTrackEndEventCallback.Moment.End);
        App.IsEnding = true;
        Framework.Dispose();
        Stage.Dispose();
        UnloadHall();
        Forms.Dispose();
        Audio.Dispose();
        Http.Dispose();
        Account.LoadSave(null);
        base.Dispose();
    }
}
