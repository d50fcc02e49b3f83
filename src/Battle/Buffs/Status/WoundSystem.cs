namespace Vornhald.Battle.Buffs;

/// <summary>
/// A status that goes on hurting long after the shot that brought it is gone. So it remembers the weapon, and whoever falls to it
/// falls to that.
/// </summary>
abstract class WoundSystem<T, TState> : StatusSystem<T, TState> where T : struct, IBuffData where TState : struct
{
    protected override Entity CreatorOf(Job j, Entity shot) => j.TryGet(shot, out EquipmentLogicData logic) ? logic.EquipmentEntity : shot;

    /// <summary>Hurts once in each pause.</summary>
    protected void Hurt(Job j, Entity creator, float damage, float pause, ref float timer)
    {
        if (IsDue(ref timer, pause))
            j.Append(j.Self, new DamageEvent { Attacker = j.Has<KillData>(creator) ? creator : Entity.Null, AttackerBullet = Hero, Damage = damage });
    }
}
