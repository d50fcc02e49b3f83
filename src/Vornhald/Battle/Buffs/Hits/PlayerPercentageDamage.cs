namespace Vornhald.Battle.Buffs;

/// <summary>Hits also take as much as a part of the hero's full hit points.</summary>
[Keep]
public struct PlayerPercentageDamage : IBuffData
{
    public float PercentageDamage;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class PlayerPercentageDamageBuffVariable : BuffVariable<PlayerPercentageDamage>;
