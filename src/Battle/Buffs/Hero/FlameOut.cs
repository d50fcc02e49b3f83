namespace Vornhald.Battle.Buffs;

/// <summary>A curse on the hero: now and then one of his weapons goes out for a while.</summary>
public struct FlameOut : IFateRule
{
    /// <summary>Seconds from the moment when a weapon is lit again until the next one goes out.</summary>
    public float Interval;
    public float FlameTime;
    [GoesOn] public float IntervalTimer;
    public float FlameTimer;
}

/// <summary>One of the hero's weapons is out.</summary>
public struct FlameOutInit { public Entity WeaponEntity; }

[None<Dead, Destroy>]
sealed class FlameOutSystem : BattleSystem
{
    [All<Player>, None<FlameOutInit>]
    void Burn(Job j, ref FlameOut curse)
    {
        if ((curse.IntervalTimer -= Clock.Delta) > 0)
            return;
        curse.IntervalTimer = curse.Interval;
        Events.Raise(j, new OnFlameOut());
    }

    void StayOut(Job j, ref FlameOut curse, in FlameOutInit weapon)
    {
        if ((curse.FlameTimer += Clock.Delta) < curse.FlameTime)
            return;
        curse.FlameTimer = 0;
        Events.Raise(j, new OnFlameOutRecover(weapon));
    }

    /// <summary>Lifted in the middle of it, the curse leaves no weapon out.</summary>
    [None<FlameOut>]
    void Lift(Job j, in FlameOutInit weapon) => Events.Raise(j, new OnFlameOutRecover(weapon));
}
