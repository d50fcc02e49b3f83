namespace Vornhald.UI;

/// <summary>
/// The player's settings. Each change works at once; the account is saved when the form closes.
/// </summary>
public sealed class SettingUIForm : BaseUIForm
{
    LanguageUIGroup m_Language;
    Button m_ReturnCloseButton;
    [At("Window/Main/TopGroup/PictureSettings/PictureSettingsGroup/Row/PictureSettingToggle_{0}")] Toggle[] m_PictureSettingToggles;
    [At("Window/Main/TopGroup/FrameSettings/FrameSettingsGroup/Row/FrameSettingToggle_{0}")] Toggle[] m_FrameSettingToggles;
    [At("Window/Main/TopGroup/RockerSettings/RockerSettingsGroup/Row/RockerSettingsToggle_{0}")] Toggle[] m_RockerSettingsToggles;
    Image m_PictureSettingsDisableImage;
    RichText m_ReasonRichText;
    Toggle m_FullScreenToggle;
    Toggle m_DamageTextToggle;
    Toggle m_PerformanceModeToggle;
    Toggle m_CompatibilityModeToggle;
    Slider m_MusicSliderSlider;
    Button m_MusicOpenButton;
    Button m_MusicMuteButton;
    Slider m_SoundSliderSlider;
    Button m_SoundEffectOpenButton;
    Button m_SoundEffectMuteButton;
    Slider m_TransparencySliderSlider;
    RichText m_TransparencyValueRichText;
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

    bool isStickChanged;

    protected override FormMotion Motion => new() { Appear = "SettingUIForm_Appear", Disappear = "SettingUIForm_DisAppear", Release = true, LetsThrough = false };

    static SettingData Settings => Account.Instance.SettingData;
    static bool InBattle => BattleContext.Current != null;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ReturnCloseButton.Do(Close);
        m_ProtoButtonButton.Click += static () => UIComponent.Current.Open<CertificationUIForm>();
        m_LanguangeButton.Click += () => m_Language.Open();
        UIForms.Bind(m_CDKeyButton, "CdkeyUIForm");
        m_CDKeyButton.Object.Active &= ChannelSetting.Current.CdKey;
        UIForms.Bind(m_CloudSaveButton, "CloudSaveUIForm");
        m_DeleteSaveButton.Do(DeleteSave);
        m_FeedbackButton.Click += () => m_FeedbackDialog.Open();
        m_ExpandUserIDButton.Click += CopyUserId;
        Show(Settings);

        Options.Bind(m_PictureSettingToggles, [GraphicLevel.Low, GraphicLevel.Medium, GraphicLevel.High], () => Settings.GraphicLevel, SetPicture);
        Options.Bind(m_FrameSettingToggles, SettingData.TargetFrameList, () => Settings.TargetFrame, SetFrames);
        Options.Bind(m_RockerSettingsToggles, [JoyStickMode.Dynamic, JoyStickMode.Static], () => Settings.JoyStickMode, SetJoystick);
        m_FullScreenToggle.Bind(GameHost.Current.Settings.IsFullScreen, static on => GameHost.Current.Settings.IsFullScreen = on);
        m_DamageTextToggle.Bind(Settings.DamageTextVisible, static on => Settings.DamageTextVisible = on);
        m_PerformanceModeToggle.Bind(Settings.PerformanceMode, static on => Settings.PerformanceMode = on);
        m_CompatibilityModeToggle.Bind(Settings.CompatibilityMode, SetCompatibility);
        m_MusicSliderSlider.Bind(Settings.MusicVolume, static value => Settings.MusicVolume = value);
        m_SoundSliderSlider.Bind(Settings.SfxVolume, static value =>
        {
            Sounds.Play("event:/UI/Button/Button-Volume");
            Settings.SfxVolume = value;
        });
        m_TransparencySliderSlider.Bind(Settings.Transparency, value =>
        {
            Settings.Transparency = value;
            ShowTransparency(value);
        });
        m_MusicOpenButton.Click += () => MusicMute(true);
        m_MusicMuteButton.Click += () => MusicMute(false);
        m_SoundEffectOpenButton.Click += () => SoundEffectMute(true);
        m_SoundEffectMuteButton.Click += () => SoundEffectMute(false);
    }

    /// <summary>The first copy may have been made a moment ago, on the screen above.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        m_CloudSaveOnRectTransform.Object.Active = GameHost.Current.IsCopied;
    }

    void Show(SettingData settings)
    {
        ShowTransparency(settings.Transparency);
        MusicMute(settings.MusicMute);
        SoundEffectMute(settings.SfxMute);
        RefreshGraphicGroupEnable();
        m_CloudSaveButton.Object.Active &= !InBattle; // another progress would take the place of the one that is fighting
        m_LanguangeButton.Object.Active = !InBattle && ChannelSetting.Current.Localization;
        m_DeleteSaveButton.Object.Active = !InBattle && ChannelSetting.Current.DeleteSave;
        m_VersionRichText.Text = GameHost.AppVersion;
        InEachLanguage(() => m_UserIDRichText.Text = Ls("Setting.UserId", Account.Instance.UserId));
    }

    /// <summary>The level of the picture can't be chosen in a battle, nor where there is only one.</summary>
    void RefreshGraphicGroupEnable()
    {
        m_PictureSettingsDisableImage.Object.Active = InBattle || Settings.CompatibilityMode;
        m_ReasonRichText.Text = Ls(Settings.CompatibilityMode ? "Setting.OnePicture" : "Setting.PictureLater");
    }

    void ShowTransparency(float value) => m_TransparencyValueRichText.Text = (value * 100).Written("F0");

    void SetPicture(GraphicLevel level)
    {
        Settings.GraphicLevel = level;
        if (level == GraphicLevel.High)
            Dialogs.Tell(Ls("Tip"), Ls("Setting.HighGraphicLevelRisk")).Forget();
    }

    void SetCompatibility(bool on)
    {
        Settings.CompatibilityMode = on;
        m_PictureSettingToggles[0].IsOn = true; // both ways it begins with the lowest level
        RefreshGraphicGroupEnable();
        if (on)
            Dialogs.Tell(Ls("Tip"), Ls("Setting.CompatibilityMode")).Forget();
    }

    /// <summary>The stick itself changes when the form is gone.</summary>
    void SetJoystick(JoyStickMode mode)
    {
        Settings.JoyStickMode = mode;
        isStickChanged = true;
    }

    void SetFrames(int frames)
    {
        Settings.TargetFrame = frames;
        if (frames == 60)
            Dialogs.Tell(Ls("Tip"), Ls("Setting.60TargetFrameRisk")).Forget();
    }

    void MusicMute(bool mute)
    {
        Settings.MusicMute = mute;
        m_MusicOpenButton.Object.Active = !mute;
        m_MusicMuteButton.Object.Active = mute;
    }

    void SoundEffectMute(bool mute)
    {
        Settings.SfxMute = mute;
        m_SoundEffectOpenButton.Object.Active = !mute;
        m_SoundEffectMuteButton.Object.Active = mute;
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
        GameHost.Current.DeleteSave();
        UniversalDialogData.Create(Ls("Tip"), Ls("DeleteSaveSuccess")).AddBtn(Ls("Confirm"), App.Current.Quit);
    }

    public override void OnClose(object? userData, Action? closeComplete)
    {
        base.OnClose(userData, closeComplete);
        if (isStickChanged)
            GameHost.Current.Stage.Control.SwitchController(Settings.JoyStickMode);
        GameHost.Current.SaveAccount();
    }
}
