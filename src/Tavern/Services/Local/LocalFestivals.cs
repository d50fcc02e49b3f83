namespace Vornhald.Services.Local;

/// <summary>When the built-in account services have which festival. Each comes again after so many days.</summary>
public sealed class FestivalCalendar
{
    public List<Festival> Festivals = [];

    /// <summary>The festivals that are on. Each time has a key of its own, so nothing is carried over.</summary>
    internal List<ActiveActivity> On(DateTime now)
    {
        var active = new List<ActiveActivity>();
        foreach (Festival festival in Festivals)
        {
            int time = (int)Math.Floor((now - festival.First).TotalDays / festival.EveryDays);
            DateTime start = festival.First.AddDays(time * (double)festival.EveryDays), end = start.AddDays(festival.Days);
            if (time >= 0 && now < end)
                active.Add(new($"{festival.Key}-{time + 1}", festival.Activity.Key, Seconds(start), Seconds(end)));
        }
        return active;
    }

    static long Seconds(DateTime local) => new DateTimeOffset(local, TimeZoneInfo.Local.GetUtcOffset(local)).ToUnixTimeSeconds();
}

public sealed class Festival
{
    public ConfigRef<BaseActivityConfig> Activity;
    public string Key = "";
    /// <summary>When it was the first time, by the player's clock.</summary>
    public DateTime First;
    public int Days, EveryDays;
}
