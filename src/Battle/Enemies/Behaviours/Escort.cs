namespace Vornhald.Battle.Enemies;

// A cart that crosses the map, if the hero keeps the creatures off it, and pays him at its goal.

/// <summary>Goes to a place and leaves the battle there.</summary>
public struct StraightForwardAndQuit : IUnitLogic
{
    /// <summary>A cart chooses a goal so far away, on a way that leads past the hero.</summary>
    public float MinDistance;
    public float MaxDistance;
    /// <summary>The distance at which it has arrived.</summary>
    public float OffSet;
    [GoesOn] public Vector2 Destination;
    public float Duration { get; set; }
}

/// <summary>Creatures wear it down by touch; the hero's shots pass through it.</summary>
public struct GetHurtByEnemyCollision : IUnitLogic
{
    public float Damage;
    /// <summary>Seconds between two hits, however many touch it.</summary>
    public float Interval;
    /// <summary>The distance from which the hero guards it: then creatures go for him, and leave it alone.</summary>
    public float Guarded;
    public float Timer;
    public float Duration { get; set; }
}

/// <summary>A cart that hasn't chosen its goal yet.</summary>
public struct NeedColdCarIndicator;

public sealed class GetHurtByEnemyCollisionLogicVariable : UnitLogicVariable<GetHurtByEnemyCollision>
{
    const float BarHeight = 2.5f, BarScale = 2;

    public override void AddUnitLogic(World world, Entity entity)
    {
        base.AddUnitLogic(world, entity);
        world.Put(entity, TriggerBody.CreatureTrap);
        world.Add<Buf<CollisionEvent>>(entity);
        world.Add<NeedColdCarIndicator>(entity);
        if (world.Has<HPData>(entity)) // each touch costs the same in every night
            world.Put(entity, new HPData(world.Get<HPData>(entity).Hp.MaxValue.BasicValue));
        if (BattleContext.Current is { } battle && !world.Has<NeedHpBar>(entity))
            world.Put(entity, new NeedHpBar
            {
                HeadPos = new(0, BarHeight, 0), Scale = BarScale, AlwaysExist = true,
                HpBarSpriteUvScaleData = battle.Pictures.HpBar, HpBarFillSpriteUvScaleData = battle.Pictures.HpBarFill,
            });
    }
}

[None<Dead, Destroy>]
sealed class StraightForwardAndQuitLogicSystem : UnitLogicSystem<StraightForwardAndQuit>
{
    [All<NeedColdCarIndicator>]
    void ChooseGoal(Job j, ref StraightForwardAndQuit way, in LocalToWorld place)
    {
        const float Aside = 0.25f;
        var random = j.Rng();
        float distance = random.NextFloat(way.MinDistance, way.MaxDistance);
        Vector2 toHero = HeroPos - place.Position;
        if (way.Destination == default) // else it was on its way before the night was interrupted
            way.Destination = place.Position + new Vector2(distance, 0).Rotate(MathF.Atan2(toHero.Y, toHero.X) + random.NextFloat(-Aside, Aside));
        j.Put(j.Self, new UpdateDirByPos { TargetPos = way.Destination });
        j.Add<NoActivityCoinDrop>(j.Self);
        j.Remove<NeedColdCarIndicator>(j.Self);
        Events.Raise(j, new OnCreateColdCarEvent(j.Self, place.Position, way.Destination));
    }

    [None<NeedColdCarIndicator>]
    void Arrive(Job j, in StraightForwardAndQuit way, in LocalToWorld place)
    {
        if (Vector2.Distance(place.Position, way.Destination) > way.OffSet)
            return;
        if (j.Has<NoActivityCoinDrop>(j.Self))
        {
            j.Remove<NoActivityCoinDrop>(j.Self);
            Events.Raise(j, new OnColdCarSuccessEvent());
        }
        j.Put(j.Self, new Dead());
    }
}

[None<Dead, Destroy>]
sealed class GetHurtByEnemyCollisionLogicSystem : UnitLogicSystem<GetHurtByEnemyCollision>
{
    [EvenAtRest]
    void Wear(
        Job j, ref GetHurtByEnemyCollision cart, ref HPData hp, ref SpriteColor color, in LocalToWorld place, in Buf<CollisionEvent> contacts)
    {
        if ((cart.Timer -= Dt) >= 0 || Vector2.Distance(HeroPos, place.Position) < cart.Guarded || !IsTouched(j, contacts))
            return;
        cart.Timer = color.WhiteProgressTimer = cart.Interval;
        if ((hp.Hp.CurrentValue -= cart.Damage) > 0)
            return;
        j.Add<Destroy>(j.Self);
        Events.Raise(j, new OnColdCarFailedEvent());
    }

    static bool IsTouched(Job j, in Buf<CollisionEvent> contacts)
    {
        foreach (ref readonly var contact in contacts.Span)
        {
            if (j.Has<Enemy>(contact.Other))
                return true;
        }
        return false;
    }
}
