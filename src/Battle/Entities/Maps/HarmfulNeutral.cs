namespace Vornhald.Battle.Entities;

/// <summary>A thing on the map that takes no side: it hurts whoever touches it.</summary>
public struct HarmfulNeutral
{
    public float Atk;
    /// <summary>Seconds until it hurts the same one again.</summary>
    public float DamageColdDown;
    public int IdleId;
    /// <summary>Shown while somebody touches it.</summary>
    public int AttackId;
}

/// <summary>Makes a tile of a map harmful.</summary>
public sealed class HarmfulNeutralAuthoring
{
    public HarmfulNeutral HarmfulNeutral;
    public ColliderShape2D ColliderShape2D;
    /// <summary>Whether only creatures have to fear it.</summary>
    public bool SparesHero;

    internal void AddTo(BattleContext battle, Entity thing)
    {
        World world = battle.World;
        world.Put(thing, HarmfulNeutral);
        world.Put(thing, ColliderShape2D);
        world.Put(thing, SparesHero ? TriggerBody.CreatureTrap : TriggerBody.HarmfulNeutral);
        world.Add<Buf<CollisionEvent>>(thing);
        world.Add<Buf<ImmuneCollision>>(thing);
    }
}

[None<Dead, Destroy>]
[RunsIn(BattleFrame.Behaviours)]
sealed class HarmfulNeutralSystem : BattleSystem
{
    void Hurt(Job j, in HarmfulNeutral harm, in Buf<CollisionEvent> contacts, ref Buf<ImmuneCollision> immune)
    {
        foreach (CollisionEvent contact in contacts.Span)
        {
            j.Append(contact.Other, new DamageEvent
            {
                Attacker = j.Self, AttackerBullet = j.Self, Damage = harm.Atk, DamageColdDown = harm.DamageColdDown,
            });
            if (harm.DamageColdDown > 0)
                immune.Add(new ImmuneCollision(contact, harm.DamageColdDown));
        }
    }

    /// <summary>An attack is always shown to its end.</summary>
    void Snap(Job j, in HarmfulNeutral harm, in Buf<CollisionEvent> contacts, ref SpriteSheetAnimationData animation,
        in SpriteSheetAnimatorData animator, in SpriteIndex frame)
    {
        bool attacks = contacts.Count > 0, showsAttack = animator.AnimationIndex == harm.AttackId;
        if (showsAttack)
            animation.WrapMode = attacks ? SpriteSheetWrapMode.Loop : SpriteSheetWrapMode.Once;
        if (attacks != showsAttack && (attacks || frame.IsPlayEnd))
            j.PlayAnimation(j.Self, attacks ? harm.AttackId : harm.IdleId);
    }
}
