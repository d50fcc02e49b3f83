namespace Vornhald.PlayerData;

public static class RankedDrinks
{
    /// <summary>The two drinks of the term; content may not know one of them.</summary>
    public static IReadOnlyList<BartendPossessEffectData> Of(LeaderBoardRule? rule) =>
        [.. new[] { rule?.Bartending1, rule?.Bartending2 }.Select(static drink => drink == null
            ? null : Database.Get<LeaderBoardBartendingDatabase>().Find(drink)
            ?.ConvertToBartendPossessEffectData()).OfType<BartendPossessEffectData>().Where(static drink => drink.IsValid)];
}
