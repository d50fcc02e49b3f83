namespace Vornhald.Config;

public enum EffectLibraryType { Positive, Survive, Negative, LeaderBoardPositive, LeaderBoardNegative }
public enum BartEndingEffectLevel { First = 1, Second, Third, Fourth }

/// <summary>What one unit of an ingredient adds to a mixture.</summary>
public sealed class LiquorMaterialEffectItem
{
    public float AttackAddition, SurviveAddition, NegativeAddition;
    /// <summary>Points that go to one of the three, by chance.</summary>
    public float RandomTypeAddition;
}

/// <summary>What drinks are mixed of.</summary>
public sealed class BartendingRawMaterial : MaterialBase
{
    /// <summary>Whether no reward draws it.</summary>
    public bool NoRandomGet;
    /// <summary>How it looks on the ground.</summary>
    public SpriteSheetParticleValue ParticleId;
    public LiquorMaterialEffectItem LiquorMaterialEffectItem = new();
    /// <summary>The places where it grows.</summary>
    public List<LocalizedString> LocalList = [];
}

/// <summary>An effect at one of its levels.</summary>
public sealed class BartendingEffectItemStat
{
    public BartEndingEffectLevel BartEndingEffectLevel = BartEndingEffectLevel.First;
    public LocalizedString Desc;
    /// <summary>What the drink does to every weapon.</summary>
    public List<StatModifer> LiquorStatModifiers = [];
    /// <summary>What the drink does to the hero.</summary>
    public List<StatEntry> LiquorStatEntries = [];
}

/// <summary>Something that a drink may do.</summary>
public sealed class BartendingEffectItemData
{
    public Guid Guid;
    public AssetRef IconNounReference, IconAdjReference;
    /// <summary>The two words that name it.</summary>
    public LocalizedString EffectNoun, EffectAdj;
    /// <summary>The levels of the effect, weakest first.</summary>
    public List<BartendingEffectItemStat> LiquorStatEntries = [];
}

/// <summary>Effects of one kind.</summary>
public sealed class BartendingEffectLibrary : LocSerializedConfig
{
    public EffectLibraryType EffectLibraryType;
    public List<BartendingEffectItemData> BartendingEffectItemDatas = [];
}

/// <summary>All effects, and from how many points on a mixture has how much of each kind: the first value of a pair counts.</summary>
public sealed class BartendingEffectLibraryDatabase : SerializedDatabase<BartendingEffectLibrary>
{
    public Int2 PositiveRange1, PositiveRange2, PositiveRange3, PositiveRange4;
    public Int2 SurviveRange1, SurviveRange2, SurviveRange3, SurviveRange4;
    public Int2 NegativeRange1, NegativeRange2, NegativeRange3, NegativeRange4;
}

public struct BartendingFormulaItem
{
    public Guid RawMaterialGuid;
    /// <summary>Exactly so many.</summary>
    [AtLeast(1)] public int MaxCount;
}

/// <summary>A recipe.</summary>
public sealed class BartendingFormula : LocSerializedConfig
{
    [Needed] public AssetRef IconReference;
    [Needed] public LocalizedString Desc;
    public bool Ignore, SummerDrink;
    public List<BartendingFormulaItem> BartendingFormulaItems = [];
    /// <summary>What the drink does to every weapon.</summary>
    public List<StatModifer> AdditionalModiferFeatures = [];
    /// <summary>What the drink does to the hero.</summary>
    public List<StatEntry> AdditionalFeatures = [];
}

public sealed class BartendingFormulaDatabase : SerializedDatabase<BartendingFormula>
{
    /// <summary>Pictures before an effect: the first two levels are modest.</summary>
    public AssetRef increaseModestlyIconReference, IncreaseSubstantiallyIconReference, DeclineModestlyIconReference,
        DeclineSubstantiallyIconReference;
    /// <summary>What is on the shelf when the player comes to the counter for the first time.</summary>
    public List<BartendingFormulaItem> FirstShelf = [];

    public AssetRef Trend(int level, bool isPositive) => isPositive
        ? level <= 2 ? increaseModestlyIconReference : IncreaseSubstantiallyIconReference
        : level <= 2 ? DeclineModestlyIconReference : DeclineSubstantiallyIconReference;
}
