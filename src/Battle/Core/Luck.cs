namespace Vornhald.Battle.Core;

/// <summary>Luck outside of battles, and wherever a night doesn't have to go the same way again.</summary>
public static class Luck
{
    [ThreadStatic] static Random? own;

    /// <summary>Whoever wants to see something again gives the thread of his game dice of its own.</summary>
    public static Random Dice { get => own ?? Random.Shared; set => own = value; }
}
