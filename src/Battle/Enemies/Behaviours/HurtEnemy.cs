namespace Vornhald.Battle.Enemies;

/// <summary>Too large to look where it treads: it hurts other creatures by touch.</summary>
public struct HurtEnemy : IUnitLogic
{
    /// <summary>By the second.</summary>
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
