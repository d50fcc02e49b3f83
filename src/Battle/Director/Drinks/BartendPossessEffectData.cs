namespace Vornhald.Battle.Director;

/// <summary>A drink: one by a recipe, or a mixture with its effects.</summary>
[SavedAs("Vornhald.PlayerData.BartendPossessEffectData")]
public sealed class BartendPossessEffectData
{
    /// <summary>The recipe's Guid, if it is made by one.</summary>
    public Guid Guid;
    /// <summary>The effects of a mixture, their levels, and whether they are good.</summary>
    public Dictionary<Guid, KeyValuePair<int, bool>> LevelDic = [];
    public bool isFormula;

    public BartendingFormula? BartendingFormula => isFormula ? Content.Recipes.Find(Guid) : null;

    public AssetRef IconReference => BartendingFormula?.IconReference ?? "items/drink";

    /// <summary>Effects and levels that content has no longer are left out.</summary>
    public Dictionary<BartendingEffectItemData, (int Level, bool IsPositive)> EffectLevelDic => isFormula ? []
        : (from effect in LevelDic
           from library in Database.Get<BartendingEffectLibraryDatabase>().Values
           from item in library.BartendingEffectItemDatas
           where item.Guid == effect.Key && effect.Value.Key >= 1 && effect.Value.Key <= item.LiquorStatEntries.Count
           select (item, (effect.Value.Key, effect.Value.Value))).ToDictionary();

    public bool IsValid => isFormula ? BartendingFormula != null : EffectLevelDic.Count > 0;

    /// <summary>What it does to the hero and to the night.</summary>
    internal IEnumerable<StatEntry> Entries => BartendingFormula?.AdditionalFeatures ?? Levels.SelectMany(static level => level.LiquorStatEntries);

    /// <summary>What it does to each of his weapons.</summary>
    internal IEnumerable<StatModifer> Modifiers =>
        BartendingFormula?.AdditionalModiferFeatures ?? Levels.SelectMany(static level => level.LiquorStatModifiers);

    /// <summary>Changes the rules of a whole night don't, so nobody sells such drinks on the way.</summary>
    public bool WearsOff => Entries.All(static entry => entry.Opposite != null);

    IEnumerable<BartendingEffectItemStat> Levels => EffectLevelDic.Select(static effect => effect.Key.LiquorStatEntries[effect.Value.Level - 1]);
}
