namespace Vornhald.Battle.Enemies;

/// <summary>Climbs the map with the dark behind it. Whoever falls back is lost in it, so the hero must keep ahead.</summary>
public struct DespairShadow : IBossMind
{
    /// <summary>Places of its skills, seen from where it stands.</summary>
    public Vector2 WildDancePos;
    public Vector2 SuddenStrikePos;
    public Vector2 GrabPos;
    /// <summary>How fast it comes towards the hero sideways. It climbs at its own speed.</summary>
    public float HorizontalSpeed;
    /// <summary>How far around it strikes, ahead of itself, again and again.</summary>
    public float ForwardRadius;
    public float ForwardDamage;
    public float ForwardDamageInterval;
    public Vector2 ForwardDamagePos;
    /// <summary>Damage a second to all who are in the dark.</summary>
    public float BackDamage;
    /// <summary>How far above the hero it waits for him.</summary>
    public float LeadDistance;
    public ParticleParam AttackParticleParam;
    /// <summary>Whether it has made its great leap.</summary>
    [GoesOn] public bool HalfHpSkill;
    public float ForwardDamageTimer;
    /// <summary>The place where red lies, and where it strikes.</summary>
    public Vector2 ForwardMark;
    public bool HasForwardMark;
    public float Timer { get; set; }

    readonly Vector2 IBossMind.SkillColdDownRange => new(5, 10);
}

sealed class DespairShadowLogicSystem : BossMindSystem<DespairShadow>
{
    const float Warning = 0.8f, Late = 0.1f, DeadAhead = 1, Dark = 30, DeepDarkDamage = 100, Near = 20;
    /// <summary>However fast the hero is, it stays so near: to each side as far as one sees its dark, and below the view.</summary>
    const float Aside = 18, Behind = 35;

    protected override float Patience(Vector2 place) => MathF.Abs(HeroPos.Y - place.Y) < Near ? 0.5f : 1;

    protected override ComponentType? LastResort(ref DespairShadow mind)
    {
        if (mind.HalfHpSkill)
            return null;
        mind.HalfHpSkill = true;
        return ComponentTypes.Of(typeof(Dash));
    }

    [None<StopMove>]
    void Climb(ref Translation place, in DespairShadow shadow, in SpeedData speed)
    {
        var way = HeroPos - place.XY;
        if (MathF.Abs(way.X) > DeadAhead)
            place.X += way.Direction().X * shadow.HorizontalSpeed * Dt;
        place.Y += speed.Value * Dt;
    }

    /// <summary>Keeps it near, however fast the hero is. While a skill runs it stays, as red lies where that began.</summary>
    [EvenAtRest, All<DespairShadow>, None<UseSkill>]
    void KeepUp(ref Translation place) =>
        place.XY = new(Math.Clamp(place.X, HeroPos.X - Aside, HeroPos.X + Aside), Math.Max(place.Y, HeroPos.Y - Behind));

    void Wait(Job j, in DespairShadow shadow, in LocalToWorld place)
    {
        float lead = place.Position.Y - HeroPos.Y;
        bool waits = j.Has<StopMove>(j.Self);
        if (!waits && lead > shadow.LeadDistance)
            j.Add<StopMove>(j.Self);
        else if (waits && lead < shadow.LeadDistance && !j.Has<UseSkill>(j.Self))
            j.Remove<StopMove>(j.Self);
    }

    /// <summary>Strikes ahead of itself. Of its skills only the leap leaves it time for this.</summary>
    [EvenAtRest]
    void StrikeAhead(Job j, ref DespairShadow shadow, in LocalToWorld place)
    {
        bool leaps = j.Has<Dash>(j.Self); // the red of its way is enough then
        if (j.Has<UseSkill>(j.Self) && !leaps || j.IsResting(j.Self))
        {
            shadow.HasForwardMark = false;
            return;
        }
        shadow.ForwardDamageTimer -= Dt;
        if (!leaps && !shadow.HasForwardMark && shadow.ForwardDamageTimer < Warning)
        {
            (shadow.HasForwardMark, shadow.ForwardMark, shadow.ForwardDamageTimer) = (true, place.Position + shadow.ForwardDamagePos, Warning);
            Events.Raise(j, new CreateWarningEvent(WarningAreaType.Custom, new(shadow.ForwardMark, 0), shadow.ForwardRadius, Warning + Late));
        }
        if (shadow.ForwardDamageTimer >= 0)
            return;
        shadow.ForwardDamageTimer = shadow.ForwardDamageInterval;
        Vector2 center = leaps ? place.Position + shadow.ForwardDamagePos : shadow.ForwardMark;
        shadow.HasForwardMark = false;
        if (shadow.AttackParticleParam.IsValid)
            Particles.Create(j, new(shadow.AttackParticleParam) { Position = new(center, 0), IgnoreZ = true });
        foreach (ref readonly var unit in Units.Near(center, shadow.ForwardRadius))
        {
            if (unit.Entity != j.Self && unit.Pos.Y >= center.Y - SpatialHash.QuadrantCellSize)
                j.Append(unit.Entity, new DamageEvent { Attacker = j.Self, Damage = shadow.ForwardDamage });
        }
    }

    /// <summary>The dark is there whatever the shadow does.</summary>
    [EvenAtRest]
    void Darken(Job j, in DespairShadow shadow, in LocalToWorld place)
    {
        float behind = place.Position.Y - HeroPos.Y;
        if (behind > 0)
            Hurt(j, Hero, behind < Dark ? shadow.BackDamage : DeepDarkDamage);
        foreach (ref readonly var unit in Units.Near(place.Position, Dark))
        {
            if (unit.Entity != Hero && unit.Pos.Y < place.Position.Y - SpatialHash.QuadrantCellSize)
                Hurt(j, unit.Entity, shadow.BackDamage);
        }
    }

    static void Hurt(Job j, Entity who, float damage) =>
        j.Append(who, new DamageEvent { Attacker = j.Self, Damage = damage, MulByDeltaTime = true });
}
