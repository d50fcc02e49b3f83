namespace Vornhald.Battle.Combat;

/// <summary>A rule that looks at the hero in every tick.</summary>
abstract class CombatSystem : BattleSystem
{
    protected float Dt { get; private set; }
    /// <summary>The hero's entity; none while no hero stands on the map.</summary>
    protected Entity Hero { get; private set; }
    protected Vector2 HeroPos { get; private set; }

    protected override bool Begin()
    {
        Dt = Clock.Delta;
        Hero = Services.CenterControlComponent.GetPlayerEntity;
        HeroPos = Services.CenterControlComponent.PlayerPosProp;
        return true;
    }

    /// <summary>
    /// Whether what happens once in each pause happens now. What a tick was late isn't lost, or fire would bite three times at double
    /// speed instead of four.
    /// </summary>
    protected bool IsDue(ref float timer, float pause)
    {
        bool hasWaited = timer > 0;
        if ((timer -= Dt) > Dt * BattleClock.Rounding)
            return false;
        timer = hasWaited ? timer + pause : pause;
        return true;
    }
}

/// <summary>A step of what happens to hits and to the hit. All of them rest together with <see cref="DamageSystem"/>.</summary>
abstract class DamageStep : CombatSystem
{
    const float MostLuck = 30;
    /// <summary>
    /// Seconds after which a boss gets weary, and how much in each: he ends a night, he doesn't stretch it. Without end a clock
    /// sees to that.
    /// </summary>
    const float Fresh = 60, Tiring = 0.05f;
    DamageSystem? damage;
    bool isEndless;

    protected float Lucky { get; private set; }
    /// <summary>The luck that counts for drops, of which it brings only so many more.</summary>
    protected float DropLuck => Math.Min(Lucky, MostLuck);

    /// <summary>The damage that one of a tick's hits does to whoever is visited, before luck.</summary>
    protected float Arrive(Job j, in DamageEvent hit, bool isFirst, float defense, bool misses = false) => new DamageFactors
    {
        Growth = isEndless && hit.IsEnemySkillDamage && j.TryGet(hit.Attacker, out AttackData attack) && attack.InitAtk > 0 // some only burn
            ? attack.Atk / attack.InitAtk : 1,
        Vulnerability = isFirst && j.TryGet(j.Self, out Vulnerable weakness) ? weakness.DamageAdd : 0,
        Weariness = !isEndless && j.Has<Boss>(j.Self) && j.TryGet(j.Self, out LifeData life) ? Math.Max(0, life.Timer - Fresh) * Tiring : 0,
        AgainstElites = j.TryGet(hit.AttackerBullet, out ExtraDamageToBossAndElite extra)
            && j.TryGet(j.Self, out Enemy enemy) && enemy.Elite ? extra.DamageIncrease : 0,
        Defense = defense,
        Time = hit.MulByDeltaTime ? Dt : 1,
        Misses = misses,
    }.Apply(hit.Damage);

    protected override void OnCreate() => damage = Battle.Frame.Find<DamageSystem>();

    protected override bool Begin()
    {
        base.Begin();
        isEndless = Services.EnemySpawn.IsEndless;
        Lucky = World.TryGet(Hero, out Player player) ? player.Lucky.Value : 0;
        return damage?.Enabled != false;
    }
}
