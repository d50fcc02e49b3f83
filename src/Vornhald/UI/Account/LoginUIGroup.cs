namespace Vornhald.UI;

/// <summary>Who the copy of the progress belongs to: whoever can read a code on this phone. Only some editions ask for it.</summary>
public sealed class LoginUIGroup : WindowUIGroup, ISMSCheck
{
    const int SendColdDown = 60;

    [At("Window/Phone")] InputField m_PhoneInputField;
    [At("Window/SmsCode")] InputField m_SmsCodeInputField;
    [At("Window/GetSmsCode")] Button m_GetSmsCodeButton;
    [At("Window/Confirm")] Button m_ConfirmButton;
    float coolDown;

    CloudSaveUIForm Form => (CloudSaveUIForm)Parent;
    static FenmarlMailRuntime Services => GameHost.Current.AccountServices;

    public override void OnInit()
    {
        base.OnInit();
        m_GetSmsCodeButton.Do(AskForCode);
        m_ConfirmButton.Do(() => Services.VerificationPhone(m_PhoneInputField.Text, m_SmsCodeInputField.Text, this));
    }

    async Task AskForCode()
    {
        if (m_PhoneInputField.Text == "")
        {
            RightTips.ShowTips(Ls("Phone.NoNumber"));
            return;
        }
        coolDown = SendColdDown;
        Services.SendVerificationPhoneMessage(m_PhoneInputField.Text, this, GameHost.Current.DeviceId).Forget();
        while ((coolDown -= Time.UnscaledDelta) > 0)
        {
            m_GetSmsCodeButton.Object.SetLabel(Ls("Phone.Again", (int)coolDown));
            await Wait.Frame(Released);
        }
        m_GetSmsCodeButton.Object.SetLabel(Ls("Phone.Send"));
    }

    void ISMSCheck.OnSmsRequestDone(bool isSuccess, long code, string errMsg)
    {
        if (isSuccess)
            return;
        coolDown = 0;
        RightTips.ShowTips(Ls("CloudSave.NoAnswer"));
    }

    void ISMSCheck.OnSmsCheckDone(bool isSuccess, long code, string errMsg)
    {
        if (!isSuccess)
        {
            RightTips.ShowTips(Ls("Phone.WrongCode"));
            return;
        }
        GameHost.Current.Copies.ClientId = m_PhoneInputField.Text;
        Close();
        Form.LookForCopy().Forget();
    }
}
