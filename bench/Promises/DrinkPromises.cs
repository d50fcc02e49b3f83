using Vornhald.PlayerData;

namespace Bench.Promises;

/// <summary>What recipes and mixtures do to the night after them.</summary>
static class DrinkPromises
{
    static readonly Evening night = new() { IsEventful = true, InCrowd = true }, wholeRound = night with { LeastSeconds = 130 };

    static Promise After(Evening night, string name, LocalizedString text, BartendPossessEffectData drink) =>
        night.With(name, PromiseBook.Say(text), account => account.BartendingData.PossessBartendPossessEffectiveDataList.Add(drink));

    public static IEnumerable<Promise> Recipes() => Database.Get<BartendingFormulaDatabase>().Values
        .Select(static drink => After(wholeRound, drink.Name.Key, drink.Desc, new BartendPossessEffectData { Guid = drink.Guid, isFormula = true }));

    public static IEnumerable<Promise> Mixes() =>
        from library in Database.Get<BartendingEffectLibraryDatabase>().Values
        from effect in library.BartendingEffectItemDatas
        from level in Enumerable.Range(1, effect.LiquorStatEntries.Count)
        let text = effect.LiquorStatEntries[level - 1].Desc
        select After(night, text.Key, text,
            new BartendPossessEffectData { LevelDic = new() { [effect.Guid] = new(level, true) } });
}
