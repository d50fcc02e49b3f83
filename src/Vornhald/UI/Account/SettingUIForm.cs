namespace Vornhald.UI;

/// <summary>
/// The player's settings. Each change works at once; the account is saved when the form closes.
/// </summary>
public sealed class SettingUIForm : BaseUIForm
{
    LanguageUIGroup m_Language;
    Button m_ReturnCloseButton;
    [At("Window/Main/Content/Rows")] RectTransform m_RowsRectTransform;
    /// <summary>The list of settings has two halves, which a broad window shows beside each other.</summary>
    [At("Window/Main/Content/Rows/First")] SceneObject m_First;
    [At("Window/Main/Content/Rows/Second")] SceneObject m_Second;
    Button m_ProtoButtonButton;
    Button m_CDKeyButton;
    Button m_CloudSaveButton;
    RectTransform m_CloudSaveOnRectTransform;
    Button m_LanguangeButton;
    Button m_DeleteSaveButton;
    Button m_FeedbackButton;
    [At("FeedbackDialog")] FeedbackDialogUIGroup m_FeedbackDialog;
    RichText m_UserIDRichText;
    Button m_ExpandUserIDButton;
    RichText m_VersionRichText;

    readonly Dictionary<string, SettingRow> rows = [];
    bool isStickChanged, wasFullScreen;

    protected override FormMotion Motion =>
        new() { Appear = "SettingUIForm_Appear", Disappear = "SettingUIForm_DisAppear", Release = true, LetsThrough = false };

    static SettingData Settings => Account.Instance.SettingData;
    static bool InBattle => BattleContext.Current != null;

    public override void OnInit()
    {
        base.OnInit();
        m_ReturnCloseButton.Do(Close);
        m_ProtoButtonButton.Click += static () => UIComponent.Current.Open<CertificationUIForm>();
        m_LanguangeButton.Click += () => m_Language.Open();
        UIForms.Bind(m_CDKeyButton, "CdkeyUIForm");
        m_CDKeyButton.Object.Active &= ChannelSetting.Current.CdKey;
        UIForms.Bind(m_CloudSaveButton, "CloudSaveUIForm");
        m_DeleteSaveButton.Do(DeleteSave);
        m_FeedbackButton.Click += () => m_FeedbackDialog.Open();
        m_ExpandUserIDButton.Click += CopyUserId;
        ShowButtons();
        Setting[] settings =
            [.. Setting.Of(GameHost.Current.Settings).Concat(Setting.Of(Settings)).Where(static setting => setting.Line.Text != "")];
        foreach ((int i, Setting setting) in settings.Index())
        {
            SceneObject half = i < (settings.Length + 1) / 2 ? m_First : m_Second;
            rows[setting.Name] = new SettingRow(setting, m_RowsRectTransform.Object, half, Answer);
        }
        InEachLanguage(ShowPicture);
    }

    /// <summary>The first copy may have been made a moment ago, on the screen above.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        m_CloudSaveOnRectTransform.Object.Active = GameHost.Current.Copies is { IsCopied: true, IsBehind: false };
        if (wasFullScreen != GameHost.Current.Settings.IsFullScreen) // a key changes it, too
        {
            wasFullScreen = !wasFullScreen;
            rows[nameof(SettingComponent.IsFullScreen)].Show();
        }
    }

    void ShowButtons()
    {
        m_CloudSaveButton.Object.Active &= !InBattle; // another progress would take the place of the one that is fighting
        m_LanguangeButton.Object.Active = !InBattle && ChannelSetting.Current.Localization;
        m_DeleteSaveButton.Object.Active = !InBattle && ChannelSetting.Current.DeleteSave;
        m_VersionRichText.Text = GameHost.AppVersion;
        InEachLanguage(() => m_UserIDRichText.Text = Ls("Setting.UserId", Account.Instance.UserId));
    }

    /// <summary>The level of the picture can't be chosen in a battle, nor where there is only one.</summary>
    void ShowPicture() => rows[nameof(SettingData.GraphicLevel)].Refuse(
        Settings.CompatibilityMode ? Ls("Setting.OnePicture") : InBattle ? Ls("Setting.PictureLater") : null);

    /// <summary>What there is to say or to do when a setting has changed.</summary>
    void Answer(string setting)
    {
        switch (setting)
        {
            case nameof(SettingData.GraphicLevel) when Settings.GraphicLevel == GraphicLevel.High:
                Dialogs.Tell(Ls("Tip"), Ls("Setting.HighGraphicLevelRisk")).Forget();
                break;
            case nameof(SettingData.TargetFrame) when Settings.TargetFrame == 60:
                Dialogs.Tell(Ls("Tip"), Ls("Setting.60TargetFrameRisk")).Forget();
                break;
            case nameof(SettingData.JoyStickMode):
                isStickChanged = true; // the stick itself changes when the form is gone
                break;
            case nameof(SettingData.CompatibilityMode):
                rows[nameof(SettingData.GraphicLevel)].Show();
                ShowPicture();
                if (Settings.CompatibilityMode)
                    Dialogs.Tell(Ls("Tip"), Ls("Setting.CompatibilityMode")).Forget();
                break;
            case nameof(SettingData.SfxVolume):
                Sounds.Play("event:/UI/Button/Button-Volume");
                break;
        }
    }

    void CopyUserId()
    {
        App.Current.Display.Clipboard = Account.Instance.UserId;
        Dialogs.Tell(Ls("Tip"), Ls("CopyToClipboard")).Forget();
    }

    /// <summary>Afterwards the player can only leave.</summary>
    async Task DeleteSave()
    {
        if (!await Dialogs.Warn("AreYouSureDeleteSave"))
            return;
        try
        {
            GameHost.Current.DeleteSave();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The progress can't be deleted: {error.Message}");
            await Dialogs.Tell(Ls("Warning"), Ls("CloudSave.NotTaken", Faults.InWords(error)));
            return;
        }
        UniversalDialogData.Create(Ls("Tip"), Ls("DeleteSaveSuccess")).AddBtn(Ls("Confirm"), App.Current.Quit);
    }

    public override void OnClose(Action? closeComplete)
    {
        base.OnClose(closeComplete);
        if (isStickChanged)
            GameHost.Current.Stage.Control.SwitchController(Settings.JoyStickMode);
        GameHost.Current.Settings.KeepVolumes();
        GameHost.Current.SaveAccount();
    }
}
