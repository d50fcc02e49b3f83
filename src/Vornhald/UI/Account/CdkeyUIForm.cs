namespace Vornhald.UI;

/// <summary>Whoever knows a word gets a parcel for it, once.</summary>
public sealed class CdkeyUIForm : BaseUIForm
{
    InputField m_InputFieldInputField;
    Button m_ConfirmButton;
    Button m_CancelButton;
    RichText m_ResultDescRichText;

    protected override FormMotion Motion => FormMotion.Default with { OpenSound = null, CloseSound = null, Release = true };

    static HashSet<string> Claimed => Account.Instance.CdKeyData.ClaimCode;
    static bool IsClaimed(string code) => Claimed.Contains(code, StringComparer.OrdinalIgnoreCase);

    public override void OnInit()
    {
        base.OnInit();
        m_ConfirmButton.Do(Redeem);
        m_CancelButton.Do(Close);
    }

    /// <summary>Whoever comes here wants to write.</summary>
    public override void OnOpen()
    {
        base.OnOpen();
        m_InputFieldInputField.Enter();
    }

    async Task Redeem()
    {
        string code = m_InputFieldInputField.Text.Trim();
        if (code == "")
        {
            m_InputFieldInputField.Enter();
            return;
        }
        if (IsClaimed(code))
        {
            await Dialogs.Tell(Ls("Tip"), Ls("Feedback.RepeatCommit"));
            return;
        }
        string player = Account.Instance.UserId;
        UseGiftCardResponse? reply = await GameHost.Current.AccountServices.UesGiftCardWithSign(code, player, player);
        if (!Account.HasInstance || Account.Instance.UserId != player || IsClaimed(code))
            return; // he left, and somebody else plays now; or he came back and said it again before the first answer was there
        List<RewardBaseConfig> gift = RewardText.Read(reply?.Content);
        string refusal = reply switch
        {
            null => Ls("Tip.NetworkError"),
            { Code: 1 } => Ls("CdKey.CodeReview1"),
            { Code: not 0 } when UIComponent.Current.Texts.Has("Script", $"CdKey.Code{reply.Code}") => Ls($"CdKey.Code{reply.Code}"),
            { Code: not 0 } => Ls("CdKey.Refused", reply.Code),
            _ when gift.Count == 0 => Ls("CdKey.Empty"),
            _ => "",
        };
        if (!SceneObject.IsAlive())
        {
            if (refusal == "")
                Claim.Take(gift, () => Claimed.Add(code)); // he has gone on, and a line is enough
            return;
        }
        m_ResultDescRichText.Text = refusal;
        if (refusal == "")
        {
            Claim.Pay(gift, () => Claimed.Add(code));
            await Wait.Until(static () => !UIComponent.Current.IsBetweenForms); // a second press would ask for the same parcel
        }
        else
        {
            m_ResultDescRichText.Rect.Shake(20, 1).Forget();
            m_InputFieldInputField.Enter(); // for another try
        }
    }
}
