namespace Vornhald.Battle.Core;

/// <summary>What the game around a battle hears of it as it happens. The battle goes on all the same where nobody listens.</summary>
public sealed class BattleNews
{
    /// <summary>The battle has ended, and what is shown at its end is over.</summary>
    public Action<BattleResult>? Ended { get; init; }
    public Action<Entity>? BossCame { get; init; }
    public Action<Entity>? PetCame { get; init; }
    /// <summary>Something lies there that is worth an arrow.</summary>
    public Action<Entity>? ThingCame { get; init; }
    /// <summary>The hero has taken a prop that helps for a while.</summary>
    public Action<LastingPropConfig, float>? PropUsed { get; init; }
    /// <summary>An escort has ended, and the cart has reached its goal or hasn't.</summary>
    public Action<bool>? EscortEnded { get; init; }
    /// <summary>Much experience lies about, and could be gathered at once.</summary>
    public Action? MagnetOffered { get; init; }
    public Action? EndlessRoundBegan { get; init; }
}
