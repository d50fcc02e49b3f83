namespace Vornhald.Battle.Buffs;

/// <summary>A kill may make the weapon fire once more.</summary>
[Keep]
public struct KillGetAdditionalAttack : IBuffData
{
    public float SlashChance;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class KillGetAdditionlAttackBuffVariable : BuffVariable<KillGetAdditionalAttack>;
