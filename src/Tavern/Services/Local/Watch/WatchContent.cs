namespace Vornhald.Services.Local;

/// <summary>The watches that the built-in game server holds: when, where, with what, and who from the neighbourhood comes.</summary>
public sealed class WatchCalendar
{
    /// <summary>When the first term begins, by the player's clock. Each further one follows the one before.</summary>
    public DateTime First;
    /// <summary>Days of a term, and of the boards that follow each other in it.</summary>
    [AtLeast(1)] public int TermDays = 28, BoardDays = 7;
    /// <summary>The places, which take turns board by board. All need waves for long and wild watches.</summary>
    public List<ConfigRef<MapConfig>> Maps = [];
    public ConfigRef<MapConfig> EndlessMap;
    /// <summary>Take turns, term by term. The texts are in the table "Script".</summary>
    public List<WatchTerm> Terms = [];
    public List<WatchBand> Rewards = [], EndlessRewards = [];
    public List<Neighbour> Neighbours = [];
    /// <summary>Limits that no night can pass, by kind of board. Scores beyond them aren't taken.</summary>
    public int MostKills = 60_000, MostRounds = 500, ShortestVictory = 240;
}

public sealed class WatchTerm
{
    public LocalizedString Name;
    /// <summary>What everybody drinks on wild watches.</summary>
    public ConfigRef<BaseLeaderBoardBartendingConfig> First, Second;
}

/// <summary>What the places from the first to the last of a band bring.</summary>
public sealed class WatchBand
{
    [AtLeast(1)] public int Start, End;
    public List<RewardBaseConfig> Rewards = [];
}

/// <summary>Somebody from one of the other taverns.</summary>
public sealed class Neighbour
{
    public string Name = "";
    public ConfigRef<HeroConfig> Hero;
    public ConfigRef<PlayerCardConfig> Card;
    public List<ConfigRef<WeaponConfig>> Weapons = [];
    /// <summary>0 begins, 1 is as good as scripted players get.</summary>
    public float Skill;
    /// <summary>How many of seven nights he comes.</summary>
    [AtLeast(1)] public int Nights = 4;
}

/// <summary>What scripted players have reached in nights that boards count.</summary>
public sealed class NeighbourNights
{
    public List<NeighbourNight> Nights = [];
}

public sealed class NeighbourNight
{
    public ConfigRef<MapConfig> Map;
    public MapMode Mode;
    public int Kills, Seconds, Rounds;
    public bool Won;
}
