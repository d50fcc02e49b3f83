namespace Vornhald.Battle.Buffs;

/// <summary>The last shots of a volley are larger and stronger.</summary>
public struct LastAttack : IBuffData
{
    [Sum] public float SizeAdd;
    [Sum] public float AtkAdd;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class LastAttackVariable : BuffVariable<LastAttack>;
