namespace Vornhald.Battle.Enemies;

/// <summary>Hurts other creatures by touch: it is too large to look where it treads.</summary>
public struct HurtEnemy : IUnitLogic
{
    /// <summary>Damage a second.</summary>
    public float Atk;
    public float Duration { get; set; }
}

public sealed class HurtEnemyLogicVariable : UnitLogicVariable<HurtEnemy>
{
    public override void AddUnitLogic(World world, Entity entity)
    {
        base.AddUnitLogic(world, entity);
        world.Put(entity, TriggerBody.Trampling);
        world.Add<Buf<CollisionEvent>>(entity);
    }
}

[None<Dead, Destroy>]
sealed class HurtEnemyLogicSystem : UnitLogicSystem<HurtEnemy>
{
    void Trample(Job j, in HurtEnemy feet, in Buf<CollisionEvent> contacts)
    {
        foreach (ref readonly var contact in contacts.Span)
        {
            if (j.Has<Buf<DamageEvent>>(contact.Other))
                j.Append(contact.Other, new DamageEvent { Attacker = j.Self, Damage = feet.Atk, MulByDeltaTime = true });
        }
    }
}
