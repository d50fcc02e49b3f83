using System.Text.Json.Serialization;

namespace Vornhald.Services;

// What travels between the game and the account services, in the order in which it is written.

/// <summary>An answer that the server may sign.</summary>
public interface ISigned
{
    string? Sign { get; }
}

public sealed record ServerData(bool IsForceServer, List<string>? Urls);

public sealed record ChannelInfo
{
    public string? Channel { get; init; }
    public string? Description { get; init; }
    public string? LatestVersionCode { get; init; }
    public string? MinVersionCode { get; init; }
    public string? UpdateUrl { get; init; }
    public string? ChangeLog { get; init; }
}

public sealed record QueryChannelRequest(string? Channel);
public sealed record QueryChannelResponse(long Code, ChannelInfo? ChannelInfo, string? Sign) : ISigned;

public sealed record QueryBanInfo(string? ClientId, string? DeviceId);

public sealed record QueryBanInfoResponse(long ErrorCode, string? BanReason, long StartTime, long Duration, string? Sign) : ISigned
{
    const double LongestBan = int.MaxValue; // seconds: a lifetime

    DateTimeOffset serverTime;

    [JsonIgnore]
    public bool IsBanned => LeftTime > TimeSpan.Zero;

    /// <summary>When it was written by the server's clock, whatever the device's says.</summary>
    [JsonIgnore]
    public TimeSpan LeftTime
    {
        get
        {
            double left = StartTime + Duration * 60.0 - serverTime.ToUnixTimeSeconds();
            return StartTime == 0 ? TimeSpan.Zero : TimeSpan.FromSeconds(Math.Clamp(left, 0, LongestBan));
        }
    }

    public void SetServerNowTime(DateTimeOffset time) => serverTime = time;
}

public sealed record FenmarlUser(string? UserId, string? Name, string? Data, string? Sign);
public sealed record UserInfoRequest(string? UserId);
public sealed record UserInfoResponse(long ErrorCode, FenmarlUser? Info, string? Sign) : ISigned;
public sealed record ServerCommonMailResponse(long Code, string? Msg);

/// <summary>An activity that runs now; times are seconds since 1970 in UTC.</summary>
public sealed record ActiveActivity(string? Key, string? Guid, long StartTime, long EndTime);
public sealed record QueryActivitiesInActiveRequest(string? Channel);
public sealed record QueryActivitiesInActiveResponse(long ErrorCode, List<ActiveActivity>? ActivitiesConfig, string? Sign) : ISigned;

public sealed record ValidMailRequest(long RecievedId, string? ClientId, string? Channel, string? Sign);
public sealed record ValidMailResponse(long ErrorCode, List<MailInfo>? Mails, string? Sign) : ISigned;

/// <summary>Asks for a place where a copy of the save may be written or read. Questions about waiting times have no sign.</summary>
public sealed record CloudSaveLoadRequest(string? ClientId, string? GameId, string? DeviceId, string? GameVersion, string? Sign);
public sealed record CloudSaveLoadResponse(long ErrorCode, string? SignUrl, string? Sign);
/// <summary>Seconds until the next copy may be fetched; below 1 means now.</summary>
public sealed record CloudLoadIntervalResponse(long ErrorCode, long Duration);

/// <summary>The content is a JSON list of rewards.</summary>
public sealed record UseGiftCardResponse(int Code, string? Msg, string? Content, string? Sign);

public sealed record SMSRequest(string? Phone, string? DeviceId, string? GameVersion, string? Sign);
public sealed record SMSCheckRequest(string? Phone, string? Sign, string? Code);
