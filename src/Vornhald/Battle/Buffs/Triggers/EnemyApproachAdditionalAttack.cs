namespace Vornhald.Battle.Buffs;

/// <summary>The weapon fires once more when somebody comes close.</summary>
[Keep]
public struct EnemyApproachAdditionalAttack : IBuffData
{
    public float TriggerRadius;
    public float CoolDown;

    // While it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class EnemyApproachAdditionalAttackBuffVariable : BuffVariable<EnemyApproachAdditionalAttack>;
