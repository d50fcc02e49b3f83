namespace Vornhald.UI;

// What some markets ask of minors. There, their service calls these.
public sealed partial class TitleUIForm
{
    /// <summary>Some reasons can be removed by telling who one is; with the others the answer is no.</summary>
    public void LoginFail(int errorCode, TaskCompletionSource<bool> result)
    {
        if (errorCode is < 1 or > 10)
            return;
        UniversalDialogData.Create(Ls("Tip"), Ls($"LoginFail.ErrorCode{errorCode}")).AddOkBtn(() =>
        {
            if (errorCode >= 5)
                ShowAuthPanel(result);
            else
                result.TrySetResult(false);
        });
    }

    public void ShowAuthPanel(TaskCompletionSource<bool> result) => AntiAdditionUIForm.Open(result);
}

/// <summary>Asks for name and number of an identity card. They stay where they are typed: no service of this game wants them.</summary>
[FirstEdition]
public sealed class AntiAdditionUIForm : BaseUIForm<TaskCompletionSource<bool>>
{
    InputField m_NameInputField;
    InputField m_IDInputField;
    Button m_ConfirmButton;
    Button m_CancelButton;

    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        TaskCompletionSource<bool> answer = Given;
        m_ConfirmButton.Do(() => Answer(answer, m_NameInputField.Text.Trim() != "" && m_IDInputField.Text.Trim() != ""));
        m_CancelButton.Do(() => Answer(answer, false));
    }

    async Task Answer(TaskCompletionSource<bool> answer, bool isGiven)
    {
        await Close();
        answer.TrySetResult(isGiven);
    }
}
