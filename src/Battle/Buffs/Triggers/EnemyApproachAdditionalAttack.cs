namespace Vornhald.Battle.Buffs;

/// <summary>The weapon fires once more when somebody comes close.</summary>
[Keep]
public struct EnemyApproachAdditionalAttack : IBuffData
{
    public float TriggerRadius;
    public float CoolDown;

    // These change while it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

[After<RecoilBuffSystem>] // these shots come for nothing: they neither push the hero nor are they repeated
sealed class EnemyApproachAdditionalAttackBuffSystem : VolleyBuffSystem<EnemyApproachAdditionalAttack>
{
    void Fire(Job j, ref EnemyApproachAdditionalAttack buff, ref Buf<GenerateJob> shots, in EquipmentData weapon,
        in Buf<EmissionData> steps)
    {
        if ((buff.Timer += Dt) <= buff.CoolDown || !IsSomebodyNear(j, buff.TriggerRadius))
            return;
        buff.Timer = 0;
        Order(j, weapon, ref shots, steps.Span, DirType.NearestEnemy, HeroPos, 1, 1);
    }

    bool IsSomebodyNear(Job j, float radius)
    {
        foreach (ref readonly QuadrantData unit in Units.Near(HeroPos, radius))
        {
            if (j.Has<Enemy>(unit.Entity))
                return true;
        }
        return false;
    }
}
