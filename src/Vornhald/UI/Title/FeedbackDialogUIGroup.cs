using System.Globalization;

namespace Vornhald.UI;

/// <summary>
/// A report of the player with all his saves and the log. It goes by mail, and half an hour later he may send another one;
/// where there is no mail, it becomes one file that he can send himself.
/// </summary>
public sealed class FeedbackDialogUIGroup : WindowUIGroup
{
    const string LastSent = "LastSendFeedBack";
    const int Shortest = 3;
    /// <summary>The window may be part of one that lies above all others.</summary>
    const int AnswerOrder = 10_050;
    static readonly TimeSpan coolDown = TimeSpan.FromMinutes(30);

    [At("Window/InputField")] InputField m_InputFieldInputField;
    [At("Window/Confirm")] Button m_ConfirmButton;
    [At("Window/Hint")] RichText m_HintRichText;
    [At("Window/ResultDesc")] RichText m_ResultDescRichText;

    static GameHost Game => GameHost.Current;

    public override void OnInit()
    {
        base.OnInit();
        m_ConfirmButton.Do(Send);
        InEachLanguage(() =>
        {
            m_HintRichText.Text = Ls(Game.Mail.CanSend ? "Feedback.ByMail" : "Feedback.AsFile");
            m_ConfirmButton.Object.SetLabel(Ls(Game.Mail.CanSend ? "Feedback.Send" : "Feedback.Pack"));
        });
    }

    /// <summary>Whoever comes here wants to write.</summary>
    protected override void OnOpen()
    {
        base.OnOpen();
        m_InputFieldInputField.Enter();
    }

    async Task Send()
    {
        string report = m_InputFieldInputField.Text;
        if (report == "")
            m_InputFieldInputField.Enter();
        else if (Game.Mail.CanSend && IsTooSoon)
            ShowErrorMessage("Feedback.ColdDown");
        else if (report.Length < Shortest)
            ShowErrorMessage("Feedback.FeedbackTooShort");
        else if (Game.Mail.CanSend)
            await Send(report);
        else
            await Pack(report);
    }

    /// <summary>
    /// Whether the last report was sent a moment ago. A clock that was put back doesn't change that; what can't be read doesn't count.
    /// </summary>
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
            PlayerReport.Files(Game.App.Options.PrivateFolder), report);
        if (fault == null)
        {
            Game.Preferences.Set(LastSent, TrustedClock.Now.ToString("s", CultureInfo.InvariantCulture));
            UniversalDialogData.Create(Ls("Tip"), Ls("Feedback.Success")).SetOrderLayer(AnswerOrder).AddOkBtn();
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

    async Task Pack(string report)
    {
        try
        {
            string file = await PlayerReport.Pack(Game.App.Options.PrivateFolder, report);
            Browser.OpenFolder(Path.GetDirectoryName(file)!);
            UniversalDialogData.Create(Ls("Tip"), Ls("Feedback.Packed", file)).SetOrderLayer(AnswerOrder).AddOkBtn();
            m_InputFieldInputField.Text = "";
            Close();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The report can't be written: {error.Message}");
            ShowErrorMessage("Feedback.NoFile");
        }
    }

    void ShowErrorMessage(string key)
    {
        m_ResultDescRichText.Text = Ls(key);
        m_ResultDescRichText.Rect.Shake(20, 1).Forget();
        m_InputFieldInputField.Enter();
    }
}
