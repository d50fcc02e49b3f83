namespace Vornhald.Battle.Enemies;

// Creatures that punish the hero for standing near them.

/// <summary>A skill: the creature stops, and after a while poisons the ground where it began.</summary>
public struct StinkFountain : IUnitLogic
{
    [Needed] public float Radius;
    /// <summary>Damage a second.</summary>
    public float Damage;
    public float Delay;
    public float AttackTime;
    public bool IsPoison;
    public OnPoisoned Poisoned;
    public float Duration { get; set; }
}

/// <summary>The fountain of the creature runs.</summary>
public struct StinkFountainAttack
{
    /// <summary>Seconds since it began.</summary>
    public float Timer;
    public Vector2 Pos;
}

/// <summary>Hurts all around it in pulses.</summary>
public struct AreaContinuousDamage : IUnitLogic
{
    public ParticleParam ParticleParam;
    [Needed] public float Radius;
    /// <summary>Damage of each pulse.</summary>
    public float Damage;
    /// <summary>Seconds between two pulses.</summary>
    public float DamageTimer;
    public float Timer;
    public float Duration { get; set; }
}

/// <summary>Holds the hero who comes near, and itself with him.</summary>
public struct ContinuousImprison : IUnitLogic
{
    [Needed] public float ImprisonRadius;
    public int ImprisonAnimationId;
    public int MoveAnimationId;
    public bool IsImprison;
    public float Duration { get; set; }
}

public sealed class AreaContinuousDamageLogicVariable : UnitLogicVariable<AreaContinuousDamage>
{
    public override IEnumerable<int> ParticleIds => [Value.ParticleParam.Id];
}

[None<Dead, Destroy>]
sealed class StinkFountainLogicSystem : UnitLogicSystem<StinkFountain>
{
    [None<StinkFountainAttack>]
    void Start(Job j, in StinkFountain fountain, in Parent creature, in LocalToWorld place)
    {
        j.Put(j.Self, new StinkFountainAttack { Pos = place.Position });
        j.Add<StopMove>(creature.Value);
        j.PlayAnimation(creature.Value, Animations.Attack);
        Events.Raise(j, new CreateWarningEvent(WarningAreaType.Custom, new(place.Position, 0), fountain.Radius,
            fountain.Delay + fountain.AttackTime)
        { Skill = j.Self });
    }

    void Attack(Job j, in StinkFountain fountain, ref StinkFountainAttack attack, in Parent creature)
    {
        bool runs = attack.Timer >= fountain.Delay;
        attack.Timer += Dt;
        if (attack.Timer < fountain.Delay)
            return;
        if (!runs)
        {
            Particles.Create(j, new(SpriteSheetParticleValue.ChampagneBasicPoolContinue)
            {
                Position = new(attack.Pos, 0), Scale = new(2 * fountain.Radius), LifeTime = fountain.AttackTime,
            });
        }
        if (Vector2.Distance(attack.Pos, HeroPos) < fountain.Radius)
        {
            j.Append(Hero, new DamageEvent
            {
                Attacker = j.Self, Damage = fountain.Damage, MulByDeltaTime = true, IsEnemySkillDamage = true,
            });
            if (fountain.IsPoison)
                j.Give(Hero, fountain.Poisoned, anew: true);
        }
        if (attack.Timer < fountain.Delay + fountain.AttackTime)
            return;
        j.Remove<StopMove>(creature.Value);
        j.PlayAnimation(creature.Value, Animations.Walk);
        j.Remove<StinkFountainAttack>(j.Self);
        j.Add<Disabled>(j.Self);
    }
}

[None<Dead, Destroy>]
sealed class AreaContinuousDamageLogicSystem : UnitLogicSystem<AreaContinuousDamage>
{
    void Pulse(Job j, ref AreaContinuousDamage pulse, in LocalToWorld place)
    {
        if ((pulse.Timer += Dt) < pulse.DamageTimer)
            return;
        pulse.Timer = 0;
        if (Vector2.Distance(place.Position, HeroPos) <= pulse.Radius)
            j.Append(Hero, new DamageEvent { Attacker = j.Self, Damage = pulse.Damage, IsEnemySkillDamage = true });
        Particles.Create(j, new(pulse.ParticleParam) { Position = new(place.Position, 0), Scale = new(2 * pulse.Radius) });
    }
}

sealed class ContinuousImprisonLogicSystem : UnitLogicSystem<ContinuousImprison>
{
    const float Immovable = 999;
    /// <summary>A push leaves him in the cage. Whoever is farther from it was carried off, and could wait for ever for its end.</summary>
    const float CarriedOff = 2;

    /// <summary>Lets the hero go, however the creature ends: some are swallowed, and never die.</summary>
    [EvenAtRest, Any<Dead, Destroy>]
    void LetGo(Job j, in ContinuousImprison trap)
    {
        if (trap.IsImprison)
            Free(j);
        j.Remove<ContinuousImprison>(j.Self);
    }

    /// <summary>Frees him, unless somebody else holds him by now.</summary>
    void Free(Job j)
    {
        if (j.TryGet(Hero, out Imprison held) && held.Creator == j.Self)
            j.Remove<Imprison>(Hero);
    }

    [None<Dead, Destroy>]
    void Hold(Job j, ref ContinuousImprison trap, ref DefenseData defense, in LocalToWorld place)
    {
        if (!trap.IsImprison)
        {
            if (Vector2.Distance(place.Position, HeroPos) >= trap.ImprisonRadius || j.Has<SelfAssemblyState>(Hero)) // his parts fall through the bars
                return;
            trap.IsImprison = true;
            defense.AntiRepulseForce = Immovable;
            j.Put(Hero, new Imprison { Creator = j.Self, Time = MathUtility.Infinity });
            j.Put(j.Self, new Imprison { Creator = j.Self, Time = MathUtility.Infinity, NoParticle = true });
            j.PlayAnimation(j.Self, trap.ImprisonAnimationId);
        }
        else if (j.TryGet(j.Self, out Imprison own) && !j.Has<Imprison>(Hero))
        {
            trap.IsImprison = false;
            if (own.Time < 0)
                j.Remove<Imprison>(j.Self);
            j.PlayAnimation(j.Self, trap.MoveAnimationId);
        }
        else if (Vector2.Distance(place.Position, HeroPos) > trap.ImprisonRadius + CarriedOff)
            Free(j);
    }
}
