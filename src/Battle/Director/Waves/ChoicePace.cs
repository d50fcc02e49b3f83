namespace Vornhald.Battle.Director;

/// <summary>
/// Nobody waits long for something to choose. Each level takes more than the last, so gems become worth more, too: whoever
/// gathers them has his level in time, however late it is. Who doesn't waits longer, and gets what is missing in the end.
/// </summary>
sealed class ChoicePace(NightCourse night) : NightPart(night)
{
    /// <summary>Seconds without a level or a chest after which he is helped, and after which he has one.</summary>
    const float Patience = 30, Longest = 42;
    /// <summary>Seconds from one level to the next for whoever gathers this part of what falls. Chests come between them.</summary>
    const float Pace = 31, Gathered = 0.5f;
    /// <summary>Seconds over which gems are counted, so that a lull doesn't make the next one a treasure, nor a magnet ten levels.</summary>
    const float Memory = 30;
    const float MostWorth = 30;

    int choices = -1;
    float next;
    /// <summary>When he had last something to choose.</summary>
    public float Since { get; private set; }

    /// <summary>Whoever goes on with an interrupted night waits no longer for it than he would have.</summary>
    public void GoOn(float since) => (choices, Since, next) = (Gains.Level + Gains.TreasureChestCount, since, since + Patience);

    /// <summary>Experience in a second, as it was worth when it fell.</summary>
    float falling, gathering;
    float last = -1, fallen, gathered;

    /// <summary>How many times its own worth a gem brings now.</summary>
    public float GemWorth { get; set; } = 1;

    /// <summary>Counts a gem that he picks up.</summary>
    public float Gather(float experience)
    {
        gathered += experience;
        return experience * GemWorth;
    }

    public void Tick()
    {
        if (Night.Map is ParkourMapConfig) // nothing that he could choose helps him up the lane
            return;
        float need = Gains.LevelUpNeed(Gains.Level + 1);
        WeighGems(need);
        if (Night.IsForBoards)
            return;
        int now = Gains.Level + Gains.TreasureChestCount;
        if (now != choices)
            (choices, Since, next) = (now, Night.Time, Night.Time + Patience);
        if (Night.Time < next)
            return;
        next++;
        if (need > Gains.Exp)
            Gains.GainExp((need - Gains.Exp) / Math.Max(1, Since + Longest - Night.Time));
    }

    void WeighGems(float need)
    {
        float all = Battle.Frame.Find<DropSystem>()?.FallenExp ?? 0;
        if (last < 0) // also when an interrupted night goes on
            (last, fallen, falling, gathering) = (Night.Time, all, need / (Pace * GemWorth), need / (Pace * GemWorth));
        float passed = Night.Time - last;
        falling += (all - fallen - falling * passed) / Memory;
        gathering += (gathered - gathering * passed) / Memory;
        (last, fallen, gathered) = (Night.Time, all, 0);
        GemWorth = Math.Clamp(need / (Pace * Math.Max(gathering, Gathered * falling)), 1, MostWorth);
    }
}
