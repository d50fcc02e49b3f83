namespace Vornhald.Battle.Buffs;

/// <summary>Coins are worth more after kills.</summary>
public struct KillEnemyCoinAdd : IBuffData
{
    [Sum] public float PerAddition;
    /// <summary>Seconds a kill counts.</summary>
    [Max] public float Duration;

    // While it lasts.
    public float TotalAddition;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class KillEnemyCoinAddBuffVariable : BuffVariable<KillEnemyCoinAdd>;
