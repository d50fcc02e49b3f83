using System.Security.Cryptography;
using System.Text;
using static System.FormattableString;

namespace Vornhald.Services;

/// <summary>The signs of all messages: the upper-case MD5 of labelled values and a key that is never sent.</summary>
public sealed class Signs(SigningKeys keys)
{
    public string Channel(QueryChannelRequest request, QueryChannelResponse reply)
    {
        string text = Invariant($"Channel={request.Channel}&Code={reply.Code}");
        if (reply.ChannelInfo is { } info)
            text += $"&Url={info.UpdateUrl}&LatestVersionCode={info.LatestVersionCode}";
        return Sign(text, keys.Channel);
    }

    public string MailRequest(ValidMailRequest request) => Sign(
        Invariant($"ClientId={request.ClientId}&RecievedId={request.RecievedId}&Channel={request.Channel}"),
        keys.MailRequest);

    public string MailReply(ValidMailRequest request, ValidMailResponse reply)
    {
        var text = new StringBuilder(
            Invariant($"ClientId={request.ClientId}&Channel={request.Channel}&ErrorCode={reply.ErrorCode}"));
        foreach (MailInfo mail in reply.Mails ?? [])
        {
            text.Append(Invariant(
                $"&Title={mail.Title}&ExtraInfo={mail.ExtraInfo}&Id={mail.Id}&InvalidTime={mail.InvalidTime}"));
        }
        return Sign(text.ToString(), keys.MailReply);
    }

    public string UserUpload(FenmarlUser user) =>
        Sign($"UserId={user.UserId}&Name={user.Name}&Data={user.Data}", keys.UserUpload);

    public string UserReply(UserInfoRequest request, UserInfoResponse reply)
    {
        string text = Invariant($"UserId={request.UserId}&ErrorCode={reply.ErrorCode}");
        if (reply.Info is { } info)
            text += $"&Name={info.Name}&Data={info.Data}";
        return Sign(text, keys.UserReply);
    }

    /// <summary>Signs the answer about a ban. Only the length of the reason counts.</summary>
    public string Ban(QueryBanInfo request, QueryBanInfoResponse reply) => Sign(
        $"ClientId={request.ClientId}&DeviceId={request.DeviceId}" + Invariant(
            $"&ErrorCode={reply.ErrorCode}&StartTime={reply.StartTime}&Duration={reply.Duration}&BanReason={reply.BanReason?.Length}"),
        keys.Ban);

    public string Activity(QueryActivitiesInActiveRequest request, QueryActivitiesInActiveResponse reply) => Sign(
        Invariant($"Channel={request.Channel}&errorCode={reply.ErrorCode}&count={reply.ActivitiesConfig?.Count}"),
        keys.Activity);

    public string CloudRequest(CloudSaveLoadRequest request) => Sign(TextOf(request), keys.CloudRequest);

    public string CloudReply(CloudSaveLoadRequest request, CloudSaveLoadResponse reply) =>
        Sign(TextOf(request) + Invariant($"&SignUrl={reply.SignUrl}&ErrorCode={reply.ErrorCode}"), keys.CloudReply);

    static string TextOf(CloudSaveLoadRequest request) =>
        $"ClientId={request.ClientId}&GameId={request.GameId}&DeviceId={request.DeviceId}&GameVersion={request.GameVersion}";

    public string GiftReply(string code, string version, UseGiftCardResponse reply) =>
        Sign(Invariant($"CardID={code}&Version={version}&Code={reply.Code}&Content={reply.Content}"), keys.GiftReply);

    public string PhoneRequest(string phone) => Sign($"phone={phone}", keys.PhoneRequest);
    public string PhoneCheck(string phone, string code) => Sign($"phone={phone}&code={code}", keys.PhoneCheck);

    static string Sign(string text, string key) =>
        Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(text + "&key=" + key)));
}
