namespace Vornhald.Battle.Buffs;

/// <summary>The weapon picks up what it touches.</summary>
public struct DropPickup : IBuffData
{
    [Sum] public bool IsOnExp;
    [Sum] public bool IsOnCoin;
    [Sum] public bool Enable;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class DropPickupBuffVariable : BuffVariable<DropPickup>;
