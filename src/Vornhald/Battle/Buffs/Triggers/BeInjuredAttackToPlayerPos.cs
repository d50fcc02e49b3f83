namespace Vornhald.Battle.Buffs;

/// <summary>When the hero is hurt, rockets come down on his place.</summary>
[Keep]
public struct BeInjuredAttackToPlayerPos : IBuffData
{
    public int AttackCount;
    public float ColdDown;

    // While it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class BeInjuredAttackToPlayerPosBuffVariable : BuffVariable<BeInjuredAttackToPlayerPos>;
