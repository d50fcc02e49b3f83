namespace Vornhald.Services;

/// <summary>Hears how it goes with the code that a phone receives.</summary>
public interface ISMSCheck
{
    void OnSmsRequestDone(bool isSuccess, long code, string errMsg);
    void OnSmsCheckDone(bool isSuccess, long code, string errMsg);
}

// Words and codes that the player types.
public sealed partial class FenmarlMailRuntime
{
    /// <summary>What a gift code brings. Null when nobody answers, or somebody who can't sign.</summary>
    public async Task<UseGiftCardResponse?> UesGiftCardWithSign(string cardId, string accountId, string saveId)
    {
        var form = new FormUrlEncodedContent(
        [
            new("cardID", cardId), new("channel", ChannelInfo?.Channel ?? ""), new("version", gameVersion), new("accountId", accountId), new("saveId", saveId),
        ]);
        Reply? answer = await Exchange(HttpMethod.Post, ServerUrl + "/usegiftWithSign", form);
        if (answer == null || ServiceJson.Read<UseGiftCardResponse>(answer.Text) is not { } reply)
            return null;
        if (CheckChannelSign(reply, cardId, gameVersion))
            return reply;
        Log.Warning("The reply about a gift code has a wrong sign and is ignored.");
        return null;
    }

    public bool CheckChannelSign(UseGiftCardResponse msg, string cardId, string version) => msg.Sign == signs.GiftReply(cardId, version, msg);

    public async Task SendVerificationPhoneMessage(string phoneNumber, ISMSCheck? smsCheck, string deviceId)
    {
        var request = new SMSRequest(phoneNumber, deviceId, gameVersion, signs.PhoneRequest(phoneNumber));
        Tell(await Ask<SMSRequest, ServerCommonMailResponse>("/sms", request), smsCheck == null ? null : smsCheck.OnSmsRequestDone);
    }

    public async Task VerificationPhone(string phoneNumber, string verificationCode, ISMSCheck? smsCheck)
    {
        var request = new SMSCheckRequest(phoneNumber, signs.PhoneCheck(phoneNumber, verificationCode), verificationCode);
        Tell(await Ask<SMSCheckRequest, ServerCommonMailResponse>("/checksms", request), smsCheck == null ? null : smsCheck.OnSmsCheckDone);
    }

    static void Tell(Answer<ServerCommonMailResponse>? answer, Action<bool, long, string>? listener)
    {
        if (answer?.Record is not { } reply)
            listener?.Invoke(false, CloudCode.NoReply, "未知错误");
        else
            listener?.Invoke(reply.Code == 0, reply.Code, reply.Code == 0 ? "" : reply.Msg ?? "");
    }
}
