namespace Vornhald.UI;

/// <summary>There is a newer version of the game: what is new, and the way to it. Nobody has to go there.</summary>
public sealed class UpdateTipUIForm : BaseUIForm
{
    RichText m_LocVersionRichText;
    RichText m_NewVersionRichText;
    RichText m_ChangeLogRichText;
    Button m_UpdateButton;
    Button m_CancelButton;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_LocVersionRichText.Text = Ls("LocVersion", GameHost.AppVersion);
        m_NewVersionRichText.Text = Ls("NewVersion", userData);
        m_ChangeLogRichText.Text = GameHost.Current.AccountServices.ChannelInfo?.ChangeLog ?? "";
        m_UpdateButton.Click += OpenPage;
        m_CancelButton.Do(Close);
    }

    /// <summary>The page of the new version, in the player's browser.</summary>
    public static void OpenPage()
    {
        if (!Browser.Open(GameHost.Current.AccountServices.ChannelInfo?.UpdateUrl))
            Dialogs.Tell(Ls("Tip"), Ls("CanNotGetUpdateUrl")).Forget();
    }
}
