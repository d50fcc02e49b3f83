namespace Vornhald.Battle.Buffs;

/// <summary>The shot may come back to the hero when its life is over.</summary>
public struct TurnBack : IBuffData
{
    [Max] public float Probability;
    /// <summary>It has as many lives of a shot to arrive.</summary>
    [Max] public int ForcedDestructionCycle;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class TurnBackBuffVariable : BuffVariable<TurnBack>;
