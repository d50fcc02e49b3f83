namespace Vornhald.Services.Local;

/// <summary>Copies of saves, gift codes and codes for phones, as the built-in account services answer them.</summary>
sealed class CloudFunctions(Signs signs, LocalServerState state)
{
    /// <summary>Nobody has to wait here: the copies lie on the player's own disk.</summary>
    static readonly CloudLoadIntervalResponse now = new(0, 0);
    const long WrongCode = 14;
    static readonly ServerCommonMailResponse done = new(0, null);

    public IEnumerable<ServerFunction> All =>
    [
        AccountFunctions.On<CloudSaveLoadRequest>("/saveWithSign", Address),
        AccountFunctions.On<CloudSaveLoadRequest>("/loadWithSign", Address),
        AccountFunctions.On<CloudSaveLoadRequest>("/loadwithintervalWithSign", Address),
        AccountFunctions.On<CloudSaveLoadRequest>("/getloadinterval", static _ => now),
        AccountFunctions.On<CloudSaveLoadRequest>("/resetloadinterval", static _ => done),
        AccountFunctions.On<CloudSaveLoadRequest>("/clearloadinterval", static _ => done),
        AccountFunctions.On("/usegiftWithSign", UseGift),
        AccountFunctions.On<SMSRequest>("/sms", SendCode),
        AccountFunctions.On<SMSCheckRequest>("/checksms", request => new ServerCommonMailResponse(
            request.Sign == signs.PhoneCheck(request.Phone ?? "", request.Code ?? "") && state.PhoneCodes.Remove(request.Phone ?? "", out string? sent)
                && sent == request.Code ? 0 : WrongCode, null)),
    ];

    /// <summary>Whether anything lies there is found out when it is fetched: nobody waits for a disk here.</summary>
    object Address(CloudSaveLoadRequest request)
    {
        var reply = new CloudSaveLoadResponse(state.Copies != null ? 0 : CloudCode.NoSave, state.Copies != null ? SaveCopies.Address : null, null);
        return reply with { Sign = signs.CloudReply(request, reply) };
    }

    object SendCode(SMSRequest request)
    {
        string phone = request.Phone ?? "";
        if (request.Sign != signs.PhoneRequest(phone))
            return new ServerCommonMailResponse(CloudCode.WrongSign, null);
        string code = state.PhoneCodes[phone] = System.Security.Cryptography.RandomNumberGenerator.GetInt32(100_000, 1_000_000)
            .ToString(System.Globalization.CultureInfo.InvariantCulture);
        state.Ring?.Invoke(code);
        return done;
    }

    string UseGift(string form)
    {
        Dictionary<string, string> fields = FormFields.Read(form);
        string word = fields.GetValueOrDefault("cardID", "");
        (int code, string content) = Database.Get<GiftCodes>().Use(word, TrustedClock.Now);
        var reply = new UseGiftCardResponse(code, "", content, null);
        return ServiceJson.Write(reply with { Sign = signs.GiftReply(word, fields.GetValueOrDefault("version", ""), reply) });
    }
}
