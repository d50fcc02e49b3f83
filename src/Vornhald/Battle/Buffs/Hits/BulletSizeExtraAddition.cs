namespace Vornhald.Battle.Buffs;

/// <summary>Shots are larger the more the hero has gained in speed.</summary>
public struct BulletSizeExtraAddition : IBuffData
{
    [Keep] public float ExtraSizeAddition;

    // While it lasts.
    public float BackUp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class BulletSizeExtraAdditionVariable : BuffVariable<BulletSizeExtraAddition>;
