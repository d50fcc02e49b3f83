namespace Vornhald.Config;

/// <summary>A row of the table by which all heroes grow. The rows between two breakthroughs stand together.</summary>
public sealed class OverseasHeroLevelConfig
{
    public int InfluenceLevel, Level;
    /// <summary>Experience that leads to the next row.</summary>
    [AtLeast(1)] public int NeedExp;
    /// <summary>How much the level adds to what the hero has himself.</summary>
    public float AttackAdjust, HpAdjust, DefenseAdjust, SpeedAdjust;
}

public struct MapModeRatio
{
    public MapMode MapMode;
    public float Ratio;
}

public struct MapRatio
{
    public Guid MapGuid;
    public float Ratio;
}

public readonly record struct OverseasHeroProperty(float Attack, float Hp, float Speed, float Defense);

public sealed partial class HeroDatabase : SerializedDatabase<HeroConfig>
{
    public List<OverseasHeroLevelConfig> OverseasHeroLevelConfigList = [];
    /// <summary>What each breakthrough costs, in their order.</summary>
    public List<ItemNeeds> OverseasHeroBreakThoughNeeds = [];
    /// <summary>What a battle teaches, and how much of it counts in each mode and on each map.</summary>
    public int ExpNum;
    public List<MapModeRatio> MapModeExpRatioList = [];
    /// <summary>Maps that aren't named teach as much as the one before them.</summary>
    public List<MapRatio> ChapterExpRatioList = [];

    /// <summary>Players begin with the first one.</summary>
    protected override int PlaceOf(HeroConfig hero) => hero.LockStateConfig is NoNeedUnlockConfig ? 0 : 1;

    public float GetExpRatio(MapConfig map) => Content.Maps.Values.TakeWhile(other => other != map).Append(map).Reverse()
        .Select(one => ChapterExpRatioList.Find(entry => entry.MapGuid == one.Guid).Ratio).FirstOrDefault(static ratio => ratio > 0, 1);

    public OverseasHeroLevelConfig? GetLevelConfig(int influenceLevel, int level) =>
        OverseasHeroLevelConfigList.Find(row => row.InfluenceLevel == influenceLevel && row.Level == level);

    /// <summary>0 when there is no such row.</summary>
    public int RowOf(int influenceLevel, int level) => Math.Max(0,
        OverseasHeroLevelConfigList.FindLastIndex(row => row.InfluenceLevel == influenceLevel && row.Level == level));

    /// <summary>Finds the next level; null at the top.</summary>
    public OverseasHeroLevelConfig? GetNextLevelConfig(int influenceLevel, int level) =>
        OverseasHeroLevelConfigList.ElementAtOrDefault(RowOf(influenceLevel, level) + 1);

    /// <summary>What it takes to learn to leave a level: nothing at the top, where no more can be learned.</summary>
    public int ExpToLeave(OverseasHeroLevelConfig? row) => row == null || GetNextLevelConfig(row.InfluenceLevel, row.Level) == null ? 0 : row.NeedExp;

    public OverseasHeroProperty GetOverseasHeroProperty(Guid heroGuid, int influenceLevel, int level)
    {
        HeroConfig hero = Find(heroGuid) ?? throw new ArgumentException($"There is no hero {heroGuid}.");
        OverseasHeroLevelConfig row = GetLevelConfig(influenceLevel, level) ?? new OverseasHeroLevelConfig();
        return new(hero.Attack + row.AttackAdjust, hero.Hp + row.HpAdjust, hero.Speed + row.SpeedAdjust, hero.Defense + row.DefenseAdjust);
    }
}
