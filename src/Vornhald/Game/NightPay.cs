namespace Vornhald.Game;

/// <summary>What a night pays if it ends so now.</summary>
public static class NightPay
{
    /// <summary>Its coins, and how many of them were found on the ground: these are his, while wages only fill his purse.</summary>
    public static (int All, int Found) Coins(BattleSnapshot night, bool isVictory)
    {
        const int FullPurse = 8000, MostPerLoop = 50_000, MostLoops = 1000; // nobody gets so far, but a damaged save may say so
        MapConfig? map = Content.Maps.Find(night.m_MapGuid);
        bool isEndless = night.m_MapMode == MapMode.Endless;
        int loops = isEndless ? Math.Clamp(night.m_EndlessLoopRound, 0, MostLoops) + 1 : 1, found = (int)night.m_Coin;
        int wages = (int)((1 + night.m_Deeds.CoinAddition) * (isEndless ? EndlessWages(loops, night.m_Time) : Wages(night, map, isVictory)));
        if (!isEndless)
            wages = Math.Min(wages, Math.Max(0, FullPurse - found));
        int welcome = map is { IsBeginnerMap: true } ? Database.Get<LessonDatabase>().FirstNightCoins : 0;
        return (Math.Min(found + wages, loops * MostPerLoop) + welcome, found);
    }

    /// <summary>
    /// Each second pays, at low tide half as much. A victory brings as much as a whole night on top, and whoever held out for half of one has
    /// earned a third of that.
    /// </summary>
    static int Wages(BattleSnapshot night, MapConfig? map, bool isVictory)
    {
        const float CoinsPerSecond = 750 / 900f, LongestNight = 900, HalfNight = 300;
        float For(float seconds) => Math.Clamp(seconds, 0, LongestNight) * (night.m_MapMode == MapMode.Easy ? CoinsPerSecond / 2 : CoinsPerSecond);
        if (isVictory)
            return (int)(For(night.m_Time) + For(LongestNight));
        float half = map is ParkourMapConfig run ? run.VictoryTime / 2 : HalfNight;
        return (int)Math.Max(For(night.m_Time), Math.Clamp(night.m_Time / half, 0, 1) * (For(LongestNight) + For(2 * half)) / 3);
    }

    /// <summary>Each loop of an endless run that is done pays in full, the last one for its time.</summary>
    static int EndlessWages(int loops, float seconds)
    {
        const int CoinsPerMinute = 50, MinutesPerLoop = 15, CoinsPerLoop = 750;
        return (int)(Math.Clamp(seconds / 60, 0, loops * MinutesPerLoop) * CoinsPerMinute) + (loops - 1) * CoinsPerLoop;
    }

    /// <summary>A second of fame for each second of frenzy, and twice as much for a victory.</summary>
    public static int Fame(BattleSnapshot night, bool isVictory) => night.m_LiquorData.FanaticismForever ? 0
        : (int)(night.m_FanaticismStatusTotalTime * (night.m_Deeds.PrestigeAddition + (isVictory ? 2 : 1)));
}
