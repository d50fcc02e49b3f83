namespace Vornhald.Battle.Buffs;

/// <summary>Marked places explode under a cross.</summary>
public struct DeathCross : IBuffData
{
    public Explode Explode;
    public float ExplodeMaxScale;
    /// <summary>Of the weapon's attack.</summary>
    public float BulletDamageRatio;
    /// <summary>Of its push.</summary>
    public float BulletRepulseRatio;

    [Replace] public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class DeathCrossBuffVariable : BuffVariable<DeathCross>;
