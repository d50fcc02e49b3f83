using System.Globalization;
using System.Net.Http;
using Engine.Audio;
using Vornhald.Services.Local;

namespace Vornhald.Game;

/// <summary>
/// The game around its application: pictures, sounds, forms and services, made in this order and ended in the reverse.
/// </summary>
public sealed class GameHost : IDisposable
{
    public GameHost(App app, bool withSoundCard)
    {
        App = app;
        Audio = new AudioSystem(app.Options.ContentFolder, app.Log, withSoundCard);
        Preferences = new Preferences(Path.Combine(app.Options.PrivateFolder, "settings.json"), app.Log);
        Texts = new TextTables(app.Options.ContentFolder, app.Log) { Locale = Preferences.Get("LanguageCode", SystemLanguage) };
        UiRoot.Create();
        Forms = new UIComponent(new LayoutLibrary(app.Options.ContentFolder, app.Assets), Texts)
        {
            PlaySound = path => Audio.Start(path),
        };
        ServiceSettings settings = ServiceSettings.Load(app.Options.PrivateFolder);
        var state = new LocalServerState(Path.Combine(app.Options.PrivateFolder, "servers.json"));
        Http = settings.AreLocal ? new HttpClient(new LocalServers(settings, state)) : new HttpClient();
        AccountServices = new FenmarlMailRuntime(Http, settings, AppVersion)
        {
            Cache = new MailCache(Path.Combine(app.Options.PrivateFolder, "mail.bytes")),
        };
        Server = new ServerComponent(Http, settings);
    }

    /// <summary>Of the computer, when the game speaks it.</summary>
    static string SystemLanguage
    {
        get
        {
            CultureInfo culture = CultureInfo.CurrentUICulture;
            return culture.TwoLetterISOLanguageName != "zh" ? "en" : culture.Name.Contains("Hant") || culture.Name is "zh-TW" or "zh-HK" ? "zh-Hant" : "zh-Hans";
        }
    }

    public static string AppVersion { get; } = typeof(GameHost).Assembly.GetName().Version!.ToString(3);

    public App App { get; }
    public AudioSystem Audio { get; }
    public Preferences Preferences { get; }
    public TextTables Texts { get; }
    public UIComponent Forms { get; }
    public HttpClient Http { get; }
    public FenmarlMailRuntime AccountServices { get; }
    public ServerComponent Server { get; }

    public void Start() => Forms.Open<MaskUIForm>();

    public void Dispose()
    {
        Preferences.Flush();
        Forms.Dispose();
        Audio.Dispose();
        Http.Dispose();
    }
}
