namespace Vornhald.UI;

/// <summary>There is a newer version of the game: what is new, and the way to it. Nobody has to go there.</summary>
public sealed class UpdateTipUIForm : BaseUIForm<Version>
{
    RectTransform m_BackgroundRectTransform;
    RectTransform m_WellRectTransform;
    RichText m_LocVersionRichText;
    RichText m_NewVersionRichText;
    RichText m_ChangeLogRichText;
    Button m_UpdateButton;
    Button m_CancelButton;

    public override void OnInit()
    {
        base.OnInit();
        m_LocVersionRichText.Text = Ls("LocVersion", GameHost.AppVersion);
        m_NewVersionRichText.Text = Ls("NewVersion", Given);
        m_ChangeLogRichText.Text = TextMarks.Plain(GameHost.Current.AccountServices.ChannelInfo?.ChangeLog);
        if (m_ChangeLogRichText.Text == "")
        {
            m_WellRectTransform.Object.Active = false;
            // Only what stands above and below the field is left.
            m_BackgroundRectTransform.SizeDelta = m_BackgroundRectTransform.SizeDelta with { Y = -m_WellRectTransform.SizeDelta.Y };
        }
        m_UpdateButton.Click += OpenPage;
        TellSize().Forget();
        m_CancelButton.Do(Close);
    }

    /// <summary>Where somebody tells what the new version consists of.</summary>
    async Task TellSize()
    {
        if (ChannelSetting.Current.ModuleServer is not { Length: > 0 } server)
            return;
        var modules = new ModuleUpdates(GameHost.Current.Http, server, AppContext.BaseDirectory);
        if (await modules.CheckServerInfo(GameHost.Current.Channel, GameHost.AppVersion) is { } newest && SceneObject.IsAlive()
            && modules.CheckDllUpdate(newest).Sum(static module => module.Size) is > 0 and var size)
        {
            m_LocVersionRichText.Text = Ls("Update.Size", ModuleUpdates.ToFileSize(size, UIComponent.Current.Texts.Culture));
        }
    }

    /// <summary>The page of the new version, in the player's browser.</summary>
    public static void OpenPage()
    {
        if (!Browser.Open(GameHost.Current.AccountServices.ChannelInfo?.UpdateUrl))
            Dialogs.Tell(Ls("Tip"), Ls("CanNotGetUpdateUrl")).Forget();
    }
}
