namespace Vornhald.Battle.Director;

/// <summary>Nobody waits long for something to choose: after a while what is missing for the next level comes by itself.</summary>
sealed class ChoicePace(NightCourse night) : NightPart(night)
{
    /// <summary>Seconds since the last level or chest.</summary>
    const float Patience = 30, Longest = 42;

    int choices = -1;
    float since, next;

    public void Tick()
    {
        if (Night.IsForBoards || Night.Map is ParkourMapConfig) // nothing that he could choose helps him up the lane
            return;
        int now = Gains.Level + Gains.TreasureChestCount;
        if (now != choices)
            (choices, since, next) = (now, Night.Time, Night.Time + Patience);
        if (Night.Time < next)
            return;
        next++;
        float missing = Gains.LevelUpNeed(Gains.Level + 1) - Gains.Exp;
        if (missing > 0)
            Night.Director.EnqueueExp(missing / Math.Max(1, since + Longest - Night.Time));
    }
}
