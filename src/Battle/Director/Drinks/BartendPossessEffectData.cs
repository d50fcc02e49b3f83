namespace Vornhald.Battle.Director;

/// <summary>A drink: one by a recipe, or a mixture with its effects.</summary>
[SavedAs("Vornhald.PlayerData.BartendPossessEffectData")]
public sealed class BartendPossessEffectData
{
    /// <summary>Of the recipe.</summary>
    public Guid Guid;
    /// <summary>The effects of a mixture, their levels, and whether they are good.</summary>
    public Dictionary<Guid, KeyValuePair<int, bool>> LevelDic = [];
    public bool isFormula;

    public BartendingFormula? BartendingFormula => isFormula ? Content.Recipes.Find(Guid) : null;

    public AssetRef IconReference => BartendingFormula?.IconReference ?? "items/drink";

    /// <summary>Effects that content has no longer are left out.</summary>
    public Dictionary<BartendingEffectItemData, (int Level, bool IsPositive)> EffectLevelDic => isFormula ? []
        : (from effect in LevelDic
           from library in Database.Get<BartendingEffectLibraryDatabase>().Values
           from item in library.BartendingEffectItemDatas
           where item.Guid == effect.Key
           select (item, (effect.Value.Key, effect.Value.Value))).ToDictionary();

    public bool IsValid => isFormula ? BartendingFormula != null : EffectLevelDic.Count > 0;
}
