using System.ComponentModel;
using System.Diagnostics;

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
        if (Uri.TryCreate(GameHost.Current.AccountServices.ChannelInfo?.UpdateUrl, UriKind.Absolute, out Uri? page)
            && page.Scheme is "https" or "http")
        {
            try
            {
                Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true });
                return;
            }
            catch (Win32Exception error)
            {
                Log.Warning($"No browser opens {page}: {error.Message}");
            }
        }
        Dialogs.Tell(Ls("Tip"), Ls("CanNotGetUpdateUrl")).Forget();
    }
}
