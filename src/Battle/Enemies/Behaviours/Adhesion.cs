namespace Vornhald.Battle.Enemies;

/// <summary>Leaps at the hero and clings to him until it is killed or tired.</summary>
public struct Adhesion : IUnitLogic
{
    /// <summary>How far it leaps.</summary>
    [Needed] public float Radius;
    public int AnimId;
    /// <summary>Where it hangs, seen from the hero.</summary>
    public Vector2 Offset;
    /// <summary>How much larger it is to be hit while it clings; 0 for half as large again.</summary>
    public float ColliderRatio;
    /// <summary>Damage a second.</summary>
    public float AdhesionDamage;
    /// <summary>Seconds until it lets go, and only walks: some weapons never hit what hangs on him. 0 is never.</summary>
    public float HoldTime;
    public float Duration { get; set; }
}

/// <summary>It clings now. It is as large as before when it lets go.</summary>
public struct Adhesing { public ColliderShape2D Outline; }

[None<Dead, Destroy>]
sealed class AdhesionLogicSystem : UnitLogicSystem<Adhesion>
{
    const float Larger = 1.5f, InFront = 0.001f;

    [None<Adhesing, Imprison>]
    void Leap(Job j, ref Adhesion adhesion, in Translation place, ref ColliderShape2D outline)
    {
        if (Vector2.Distance(HeroPos, place.XY) >= adhesion.Radius)
            return;
        j.Put(j.Self, new Adhesing { Outline = outline });
        float ratio = adhesion.ColliderRatio == 0 ? Larger : adhesion.ColliderRatio;
        outline.Size *= ratio;
        outline.Radius *= ratio;
        if (adhesion.HoldTime > 0)
            adhesion.Duration = adhesion.HoldTime;
        j.PlayAnimation(j.Self, adhesion.AnimId);
        j.Add<StopMove>(j.Self);
        j.Add<IgnoreZ>(j.Self);
    }

    [EvenAtRest, All<Adhesing>]
    void Cling(Job j, in Adhesion adhesion, ref Translation place, ref SpriteUv picture)
    {
        place.XY = HeroPos + adhesion.Offset;
        if (j.TryGet(Hero, out LocalToWorld hero))
            place.Z = hero.Z - InFront;
        if (j.TryGet(Hero, out SpriteUv heroPicture))
            picture.FlipX = heroPicture.FlipX;
    }

    [All<Adhesing>]
    void Drain(Job j, in Adhesion adhesion) =>
        j.Append(Hero, new DamageEvent { Attacker = j.Self, Damage = adhesion.AdhesionDamage, MulByDeltaTime = true });

    [None<Adhesion>]
    void LetGo(Job j, in Adhesing before, ref ColliderShape2D outline)
    {
        outline = before.Outline;
        j.Remove<Adhesing>(j.Self);
        j.Remove<StopMove>(j.Self);
        j.Remove<IgnoreZ>(j.Self);
        j.PlayAnimation(j.Self, Animations.Walk);
    }
}
