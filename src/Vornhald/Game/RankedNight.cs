namespace Vornhald.Game;

/// <summary>How a night is fought that boards count: the player's own rules, and what everybody drinks.</summary>
public sealed record RankedNight(bool ControlAirDrop, bool DisableDifficult, IReadOnlyList<BartendPossessEffectData> Drinks)
{
    /// <summary>The two drinks of the term; content may not know one of them.</summary>
    public static IReadOnlyList<BartendPossessEffectData> DrinksOf(LeaderBoardRule? rule) =>
        [.. new[] { rule?.Bartending1, rule?.Bartending2 }.Select(static drink => drink == null ? null : Database.Get<LeaderBoardBartendingDatabase>()?.Find(drink)
            ?.ConvertToBartendPossessEffectData()).OfType<BartendPossessEffectData>().Where(static drink => drink.IsValid)];
}
