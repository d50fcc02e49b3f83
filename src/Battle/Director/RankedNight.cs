namespace Vornhald.Battle.Director;

/// <summary>How a night is fought that boards count: the player's own rules, and what everybody drinks.</summary>
public sealed record RankedNight(bool ControlAirDrop, bool DisableDifficult, IReadOnlyList<BartendPossessEffectData> Drinks);
