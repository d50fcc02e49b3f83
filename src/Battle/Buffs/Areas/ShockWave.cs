namespace Vornhald.Battle.Buffs;

/// <summary>Sends out shock waves, some at a time.</summary>
public struct ShockWave : IHeroBuff
{
    [Sum] public IntNumeric Count;
    /// <summary>Seconds from one series to the next.</summary>
    [Sum] public FloatNumeric Interval;
    [Sum] public FloatNumeric Radius;
    /// <summary>How far the waves push.</summary>
    [Sum] public FloatNumeric Distance;
    public float Damage;

    // These change while it lasts.
    [GoesOn] public float TotalTimer;
    public bool Release;
    public float ReleaseTimer;
    public int ReleaseCount;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>A wave of the series is due.</summary>
public struct ReleaseShockWave;

/// <summary>How much farther the waves of the hero's broken shields reach.</summary>
public struct ShieldBreakReleasesShockWave { public FloatNumeric Scale; }

/// <summary>Releases the waves, and runs those of everybody.</summary>
sealed class ShockWaveBuffSystem : BuffSystem<ShockWave>
{
    const float BetweenWaves = 0.5f;
    const float LifeTime = 1.4f, GrowTime = 0.42f, FadesFrom = 0.3f;

    [All<LocalToWorld>, None<Dead, Destroy>]
    void ShockWaveCreateLogic(Job j, ref ShockWave waves)
    {
        if ((waves.TotalTimer -= Dt) < 0)
            (waves.Release, waves.TotalTimer, waves.ReleaseTimer, waves.ReleaseCount) = (true, waves.Interval.Value, 0, 0);
        if (!waves.Release || (waves.ReleaseTimer -= Dt) > 0)
            return;
        waves.ReleaseTimer = BetweenWaves;
        waves.Release = ++waves.ReleaseCount < waves.Count.Value;
        j.Add<ReleaseShockWave>(j.Self);
    }

    [All<ReleaseShockWave>, None<Dead, Destroy>]
    void ReleaseShockWaveLogic(Job j, in ShockWave wave, in LocalToWorld place)
    {
        ShockWaveLogic.Release(j, Particles, place, wave.Radius.Value, wave.Distance.Value, wave.Damage);
        j.Remove<ReleaseShockWave>(j.Self);
    }

    [All<ReleaseShieldBreakShockWave, Shield>, None<Dead, Destroy>]
    void ReleaseShockWaveOnShieldBreakLogic(Job j, in ShockWave wave, in ShieldBreakReleasesShockWave shield, in LocalToWorld place)
    {
        ShockWaveLogic.Release(j, Particles, place, wave.Radius.Value * shield.Scale.Value, wave.Distance.Value);
        j.Remove<ReleaseShieldBreakShockWave>(j.Self);
    }

    [None<Dead, Destroy>]
    void ShockWaveRepulseLogic(Job j, ref ShockWaveLogic wave, ref NonUniformScale scale, ref SpriteColor color)
    {
        float growth = wave.LifeTime >= GrowTime ? 1 : 1 - MathF.Pow(2, -10 * wave.LifeTime / GrowTime);
        scale = new NonUniformScale(2 * wave.Radius * growth);
        float fading = Math.Max(0, wave.LifeTime / LifeTime - FadesFrom) / (1 - FadesFrom);
        color.BasicColor.W = 1 - fading;
        if (wave.LifeTime == 0 && Dt > 0)
            Strike(j, wave);
        if ((wave.LifeTime += Dt) >= LifeTime)
            j.Add<Destroy>(j.Self);
    }

    void Strike(Job j, ShockWaveLogic wave)
    {
        Rng random = j.Rng();
        foreach (ref readonly QuadrantData unit in Units.Near(wave.CenterPos, wave.Radius))
        {
            if (unit.Entity == Hero || j.Has<IgnoreShockWave>(unit.Entity))
                continue;
            Vector2 away = (unit.Pos - wave.CenterPos).Direction();
            if (away == Vector2.Zero)
                away = EcsMath.ToVector(random.NextFloat(MathF.Tau));
            j.Append(unit.Entity, ForceEvent.Over(wave.Distance, away));
            j.Append(unit.Entity, new DamageEvent { Attacker = Hero, Damage = wave.Damage });
        }
    }

    /// <summary>Sources that stand for themselves go with the hero.</summary>
    [All<SelfDestroy, ShockWave>, None<Dead, Destroy, Parent>]
    void ShockWavePropMove(ref Translation place) => place.XY = HeroPos;
}
