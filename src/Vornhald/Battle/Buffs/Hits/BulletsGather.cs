namespace Vornhald.Battle.Buffs;

/// <summary>The weapon fires one growing shot instead of many.</summary>
public struct BulletsGather : IBuffData
{
    public float DamageRatio;
    public float SpeedRatio;
    /// <summary>Once it can't grow any more, it gets stronger instead.</summary>
    public bool MaxSizeAddDamage;
    /// <summary>Ratio.</summary>
    [Max] public float MaxSize;

    // While it lasts.
    public int CurrentBulletCount;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class BulletsGatherBuffVariable : BuffVariable<BulletsGather>;
