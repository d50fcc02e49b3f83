namespace Vornhald.Battle.Buffs;

/// <summary>The weapon swallows what lies about, and grows.</summary>
public struct DevouringDrops : IBuffData
{
    [Sum] public bool OnExp;
    public float ExpSizeRatio;
    [Sum] public bool OnCoin;
    public float CoinSizeRatio;
    /// <summary>It grows no further.</summary>
    public float SizeLimit;

    // While it lasts.
    [Sum] public float SizeAllAddition;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class DevouringDropsVariable : BuffVariable<DevouringDrops>;
