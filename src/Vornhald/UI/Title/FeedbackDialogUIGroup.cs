using System.Globalization;

namespace Vornhald.UI;

/// <summary>A report of the player, which goes by mail with all his saves. Half an hour later he may send another one.</summary>
public sealed class FeedbackDialogUIGroup : WindowUIGroup
{
    const string LastSent = "LastSendFeedBack";
    const int Shortest = 3;
    static readonly TimeSpan coolDown = TimeSpan.FromMinutes(30);

    [At("Window/InputField")] InputField m_InputFieldInputField;
    [At("Window/Confirm")] Button m_ConfirmButton;
    [At("Window/ResultDesc")] RichText m_ResultDescRichText;

    static GameHost Game => GameHost.Current;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ConfirmButton.Do(Send);
    }

    async Task Send()
    {
        string report = m_InputFieldInputField.Text;
        if (report == "")
            return;
        if (IsTooSoon)
            ShowErrorMessage("Feedback.ColdDown");
        else if (report.Length < Shortest)
            ShowErrorMessage("Feedback.FeedbackTooShort");
        else
            await Send(report);
    }

    /// <summary>Also when the clock was put back. What can't be read doesn't count.</summary>
    static bool IsTooSoon =>
        DateTime.TryParse(Game.Preferences.Get(LastSent, ""), CultureInfo.InvariantCulture, out DateTime last) && TrustedClock.Now - last < coolDown;

    async Task Send(string report)
    {
        CancellationToken released = Released;
        m_ConfirmButton.Interactable = false;
        m_ResultDescRichText.Text = Ls("Feedback.Sending");
        Account player = Account.Instance;
        string? fault = await Game.Mail.SendEmail(
            $"Vornhald {player.UserId} {player.LeaderBoardData.PlayerName} {GameHost.AppVersion}存档",
            Directory.Exists(Game.Save.DirPath) ? Directory.GetFiles(Game.Save.DirPath, "*", SearchOption.AllDirectories) : [], report);
        if (fault == null)
        {
            Game.Preferences.Set(LastSent, TrustedClock.Now.ToString("s", CultureInfo.InvariantCulture));
            UniversalDialogData.Create(Ls("Tip"), Ls("Feedback.Success")).SetOrderLayer(10_050).AddOkBtn();
        }
        if (released.IsCancellationRequested)
            return; // the player has left meanwhile
        m_ConfirmButton.Interactable = true;
        if (fault != null)
        {
            ShowErrorMessage("Feedback.Failed");
            return;
        }
        m_InputFieldInputField.Text = m_ResultDescRichText.Text = "";
        Close();
    }

    void ShowErrorMessage(string key)
    {
        m_ResultDescRichText.Text = Ls(key);
        m_ResultDescRichText.Rect.Shake(20, 1).Forget();
    }
}
