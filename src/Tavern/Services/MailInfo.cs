using System.Text.Json.Serialization;

namespace Vornhald.Services;

/// <summary>A mail as the server sends it. Times are seconds since 1970 in UTC.</summary>
public sealed class MailInfo
{
    public long Id { get; init; }
    public string? Title { get; init; }
    public long CreateTime { get; init; }
    public string? Content { get; init; }
    public long InvalidTime { get; set; }
    /// <summary>The rewards that come with it, as a JSON list.</summary>
    public string? ExtraInfo { get; init; }
    public string? From { get; init; }
    public string? To { get; init; }
    /// <summary>The lowest version of the game that may use the mail.</summary>
    public string? Version { get; init; }
    public string? Channel { get; init; }

    [JsonIgnore]
    public DateTime CreateDateTime => TrustedClock.OnTheWall(TrustedClock.Told(CreateTime));
    [JsonIgnore]
    public DateTime InvalidDateTime => TrustedClock.OnTheWall(TrustedClock.Told(InvalidTime));
    /// <summary>What came with it. The hall asks every second, so it is read once.</summary>
    [JsonIgnore]
    public IReadOnlyList<RewardBaseConfig> Gifts => field ??= RewardText.Read(ExtraInfo);
    /// <summary>Nobody sees it any more, unless the clock was wrong or its gift is still there.</summary>
    public bool IsOver(DateTimeOffset now) => now.ToUnixTimeSeconds() >= InvalidTime;
    [JsonIgnore]
    public Version MailVersion => System.Version.TryParse(Version, out Version? version) ? version : new Version(0, 0, 1);
}

public enum EnumMailReadState { Received, Read, GotReward, Deleted, VersionMismatch }

/// <summary>The mails of one player on this device, and what has been done with each.</summary>
public sealed class ClientMailData
{
    /// <summary>The highest id received so far; the server sends what is newer.</summary>
    public long LastReceivedId { get; set; }
    public List<MailInfo> ReceivedMails { get; init; } = [];
    /// <summary>What the player has done with each mail, also with mails that are no longer here.</summary>
    public Dictionary<long, EnumMailReadState> MailStates { get; init; } = [];

    /// <summary>A gift outlasts its letter: the clock may have been years behind when it came.</summary>
    public bool HasGift(MailInfo mail) =>
        MailStates.GetValueOrDefault(mail.Id) is EnumMailReadState.Received or EnumMailReadState.Read && mail.Gifts.Count > 0;

    /// <summary>
    /// Holds back mails that need a newer game. Expired ones stay for a while: the clock may have been ahead for an evening, and
    /// the server sends each only once. True when anything changed.
    /// </summary>
    public bool CheckMailState(DateTimeOffset now, Version game)
    {
        const int MostExpired = 100;
        bool changed = false;
        foreach (MailInfo mail in ReceivedMails.Where(mail => mail.IsOver(now) && !HasGift(mail))
            .OrderByDescending(static mail => mail.InvalidTime).Skip(MostExpired).ToArray())
        {
            MailStates.Remove(mail.Id);
            changed |= ReceivedMails.Remove(mail);
        }
        foreach (MailInfo mail in ReceivedMails)
        {
            EnumMailReadState state = MailStates.GetValueOrDefault(mail.Id);
            EnumMailReadState checkedState = state switch
            {
                EnumMailReadState.VersionMismatch when mail.MailVersion <= game => EnumMailReadState.Received,
                EnumMailReadState.Received when mail.MailVersion > game => EnumMailReadState.VersionMismatch,
                _ => state,
            };
            MailStates[mail.Id] = checkedState;
            changed |= checkedState != state;
        }
        return changed;
    }

    public bool ReadMail(long id)
    {
        if (!MailStates.TryGetValue(id, out EnumMailReadState state) || state != EnumMailReadState.Received)
            return false;
        MailStates[id] = EnumMailReadState.Read;
        return true;
    }

    public bool GotReward(long id)
    {
        const int DaysToRead = 7;
        if (!MailStates.TryGetValue(id, out EnumMailReadState state) || state == EnumMailReadState.GotReward)
            return false;
        if (ReceivedMails.Find(mail => mail.Id == id && mail.IsOver(TrustedClock.UtcNow)) is { } late)
            late.InvalidTime = TrustedClock.UtcNow.ToUnixTimeSeconds() + DaysToRead * 86400;
        MailStates[id] = EnumMailReadState.GotReward;
        return true;
    }

    public bool DeleteMail(long id)
    {
        if (!MailStates.ContainsKey(id))
            return false;
        MailStates[id] = EnumMailReadState.Deleted;
        return true;
    }

    /// <summary>
    /// The account remembers what was claimed: a lost cache never offers a reward twice, and an older state of the account gets
    /// what it lacks, be the mail deleted or not. Other deleted mails stay away.
    /// </summary>
    public void RestoreRewardMailState(IReadOnlyCollection<long> gotRewardIds)
    {
        bool HasPaid(long id) => MailStates[id] == EnumMailReadState.GotReward || MailStates[id] == EnumMailReadState.Deleted
            && ReceivedMails.Exists(mail => mail.Id == id && mail.Gifts.Count > 0);

        foreach (long id in MailStates.Keys.Except(gotRewardIds).Where(HasPaid).ToArray())
            MailStates[id] = EnumMailReadState.Read;
        foreach (long id in gotRewardIds)
        {
            if (MailStates.GetValueOrDefault(id) != EnumMailReadState.Deleted)
                MailStates[id] = EnumMailReadState.GotReward;
        }
    }

    /// <summary>Adds what isn't here yet: overlapping queries bring the same mails twice.</summary>
    public bool UpdateReceiveMails(IReadOnlyList<MailInfo> mails)
    {
        bool changed = false;
        foreach (MailInfo mail in mails)
        {
            if (ReceivedMails.Exists(known => known.Id == mail.Id))
                continue;
            ReceivedMails.Add(mail);
            MailStates.TryAdd(mail.Id, EnumMailReadState.Received);
            if (!string.IsNullOrEmpty(mail.Version) && !Version.TryParse(mail.Version, out _))
                Log.Warning($"The mail \"{mail.Title}\" is for a version \"{mail.Version}\", which is none, so every game may use it.");
            LastReceivedId = Math.Max(LastReceivedId, mail.Id);
            changed = true;
        }
        return changed;
    }
}
