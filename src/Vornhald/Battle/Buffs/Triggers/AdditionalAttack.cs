namespace Vornhald.Battle.Buffs;

/// <summary>After some volleys the weapon fires another one.</summary>
[Keep]
public struct AdditionalAttack : IBuffData
{
    public int AttackCount;

    // While it lasts.
    public float BulletCounter;
    public float DeferShootTimer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class AdditionalAttackBuffVariable : BuffVariable<AdditionalAttack>;
