namespace Vornhald.Battle.Enemies;

/// <summary>How far a skill is.</summary>
public interface ISkillStage
{
    int Stage { get; set; }
    /// <summary>Seconds left of the stage.</summary>
    float Timer { get; set; }
}

/// <summary>
/// A skill that a boss stands still for, while it goes through its stages. It belongs to an entity below the boss, which
/// rests again at the end. Where it will strike is shown on the ground from the first moment on.
/// </summary>
[None<Dead, Destroy>]
abstract class SkillStages<T, TStage> : UnitLogicSystem<T> where T : struct, IUnitLogic where TStage : struct, ISkillStage
{
    const float StrikeShows = 0.3f, Late = 0.1f;

    /// <summary>The first stage; null to try again in the next tick.</summary>
    protected abstract TStage? Start(Job j, ref T skill, Entity boss, Vector2 place);
    protected abstract void Go(Job j, ref T skill, ref TStage now, Entity boss);

    [All<SkillData>]
    void Perform(Job j, ref T skill, in Parent boss, in LocalToWorld place)
    {
        if (j.Has<TStage>(j.Self))
        {
            ref var now = ref j.Own<TStage>();
            now.Timer -= Dt;
            Go(j, ref skill, ref now, boss.Value);
        }
        else if (Start(j, ref skill, boss.Value, place.Position) is { } first)
        {
            j.Put(j.Self, first);
            j.Add<StopMove>(boss.Value);
            j.PlayAnimation(boss.Value, Animations.Attack);
        }
    }

    /// <summary>The great shadow has a place for each of its skills. Others strike where they stand.</summary>
    protected static Vector2 PlaceOf(Job j, Entity boss, Vector2 place, Func<DespairShadow, Vector2> ofShadow) =>
        j.TryGet(boss, out DespairShadow shadow) ? place + ofShadow(shadow) : place;

    protected static void Rest(Job j, Entity boss)
    {
        j.Remove<TStage>(j.Self);
        j.Add<Disabled>(j.Self);
        j.Remove<StopMove>(boss);
        j.PlayAnimation(boss, Animations.Walk);
    }

    /// <summary>Marks the ground until the last strike has been felt.</summary>
    protected void Warn(Job j, Vector2 place, float radius, float seconds, Vector2 strip = default) =>
        Events.Raise(j, new CreateWarningEvent(WarningAreaType.Custom, new(place, 0), radius, seconds + Late) { Strip = strip, Skill = j.Self });

    protected void ShowStrike(Job j, Vector2 place, float radius) => Particles.Create(j, new(SpriteSheetParticleValue.HostileWave)
    {
        Position = new(place, 0), Scale = new(2 * radius), LifeTime = StrikeShows,
    });

    protected void HurtHero(Job j, float damage, bool bySecond) => j.Append(Hero, new DamageEvent
    {
        Attacker = j.Self, Damage = damage, MulByDeltaTime = bySecond, IsEnemySkillDamage = true,
    });

    /// <summary>Holds the hero without bonds that show, until the boss lets him go or falls. Who lies about in parts has to gather them.</summary>
    protected void Hold(Job j, float seconds)
    {
        if (!j.Has<SelfAssemblyState>(Hero))
            j.Give(Hero, new Imprison { Creator = j.Self, Time = seconds, NoParticle = true }, anew: true);
    }
}
