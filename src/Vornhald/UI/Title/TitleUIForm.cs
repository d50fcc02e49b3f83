namespace Vornhald.UI;

/// <summary>
/// The first screen: it waits for the services and the content, asks for the player's agreement, signs in and enters the
/// game.
/// </summary>
public sealed partial class TitleUIForm : BaseUIForm
{
    const string AgreementKey = "Agreement";

    Button m_StartGameButton;
    Toggle m_AgreementToggle;
    Button m_UpdateButton;
    Button m_CloudSaveButton;
    Button m_QuitButton;
    CanvasGroup m_WaitProgressCanvasGroup;
    CanvasGroup m_OperateGroupCanvasGroup;
    RichText m_ProgressRichText;
    RichText m_VersionRichText;
    ClickLinkText m_BgTextClickLinkText;

    readonly ServerSearch server = new();

    public override bool IsOutermost => true;
    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => new() { Animated = false, OpenSound = null, CloseSound = null, Release = true };

    static GameHost Game => GameHost.Current;

    public override void OnInit()
    {
        base.OnInit();
        m_VersionRichText.Text = GameHost.AppVersion;
        m_AgreementToggle.SetWithoutNotify(Game.Preferences.Get(AgreementKey, 0) != 0);
        m_AgreementToggle.ValueChanged += agreed => Game.Preferences.Set(AgreementKey, agreed ? 1 : 0);
        m_BgTextClickLinkText.LinkInfoList.Add(new("Privacy", static () =>
        {
            Sounds.Play(Sounds.Click);
            UIComponent.Current.Open<CertificationUIForm>();
        }));
        m_StartGameButton.Do(StartGame);
        m_CloudSaveButton.Do(OpenCloudSave);
        m_QuitButton.Do(UIComponent.AskToQuit); // while he waits it is all that Enter finds
    }

    public override void OnOpen()
    {
        base.OnOpen();
        m_WaitProgressCanvasGroup.Fade(1, 0.5f).Forget();
        Prepare().Forget();
    }

    async Task Prepare()
    {
        Task reached = server.Try();
        await LoadContent();
        await reached;
        OfferUpdate();
    }

    /// <summary>Each new version is told of once; the button stays.</summary>
    void OfferUpdate()
    {
        if (!SceneObject.IsAlive() || !server.IsFound || !Version.TryParse(Game.AccountServices.ChannelInfo?.LatestVersionCode, out Version? latest)
            || latest <= Version.Parse(GameHost.AppVersion))
        {
            return;
        }
        m_UpdateButton.Object.Active = true;
        m_UpdateButton.Click += () => UpdateTipUIForm.Open(latest);
        string shown = $"updateTipShow_{latest}";
        if (Game.Preferences.Has(shown))
            return;
        UpdateTipUIForm.Open(latest);
        Game.Preferences.Set(shown, 1);
    }

    /// <summary>Without its content the game can't be played, so what is wrong is told, and can be tried again.</summary>
    async Task LoadContent()
    {
        IReadOnlyList<string> mistakes = await Game.LoadResource(share => m_ProgressRichText.Text = share.Written("P0"));
        while (mistakes.Count > 0)
        {
            Log.Error("The content has mistakes:\n" + string.Join('\n', mistakes));
            await Dialogs.Tell(Ls("Tip"), Ls("Title.ContentIsBroken", mistakes[0]));
            mistakes = await Game.LoadResource(null);
        }
        m_WaitProgressCanvasGroup.Fade(0, 0.5f).Forget();
        m_OperateGroupCanvasGroup.Object.Active = m_CloudSaveButton.Object.Active = true;
        m_OperateGroupCanvasGroup.Fade(1, 0.5f).Forget();
        await m_ProgressRichText.Fade(0, 0.5f);
        m_ProgressRichText.Text = "";
    }

    /// <summary>Services hear of the player only once he has agreed.</summary>
    async Task OpenCloudSave()
    {
        if (!m_AgreementToggle.IsOn)
            m_AgreementToggle.IsOn = await Dialogs.Ask(Ls("Tip"), Ls("CloudSaveNeedAgreeThePrivacyPolicy"), Ls("Confirm"));
        if (m_AgreementToggle.IsOn)
            UIComponent.Current.Open<CloudSaveUIForm>();
    }

    async Task StartGame()
    {
        if (!m_AgreementToggle.IsOn && !(m_AgreementToggle.IsOn = await Dialogs.Ask(Ls("Tip"), Ls("SureAgreeThePrivacyPolicy"), Ls("Confirm"))))
            return;
        ShowControls(false);
        m_ProgressRichText.Text = Ls("Title.Knocking");
        m_ProgressRichText.Fade(1, 0).Forget();
        m_WaitProgressCanvasGroup.Fade(1, 1).Forget();
        bool entered = await TryLogin();
        if (!entered)
            ShowControls(true);
        m_WaitProgressCanvasGroup.Fade(0, 1).Forget();
    }

    void ShowControls(bool shown)
    {
        m_StartGameButton.Object.Active = m_CloudSaveButton.Object.Active = shown;
        m_AgreementToggle.Object.Active = shown;
    }
}
