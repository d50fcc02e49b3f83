namespace Vornhald.Battle.Buffs;

/// <summary>Staggers, is slower, and takes more damage.</summary>
[Steers]
public struct Drunk : IBuffData
{
    [Sum] public float DamageAdd;
    /// <summary>Negative slows.</summary>
    [Sum] public float SpeedDown;
    /// <summary>Seconds from one stagger to the next.</summary>
    public Vector2 Interval;

    // These change while it lasts.
    public float CurrentTime;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The unit shows it.</summary>
public struct DrunkInitState;

/// <summary>The card has made the fire last.</summary>
public struct WineBurningState;

sealed class DrunkBuffSystem : StatusSystem<Drunk, DrunkInitState>
{
    static readonly Vector3 above = new(0, 0, -1);

    [All<Enemy>, None<WineBurningState, Dead, Destroy>]
    void BurnForGood(Job j, ref Drunk drunk, ref OnFire fire)
    {
        if (!j.TryGet(Hero, out WineBurning wine))
            return;
        drunk.Time = fire.Time = MathUtility.Infinity;
        fire.Damage *= wine.damageRadio;
        j.Add<WineBurningState>(j.Self);
    }

    /// <summary>Begins to stagger. What else it does lasts as long, so nothing has to be taken back.</summary>
    protected override DrunkInitState? Start(Job j, ref Drunk drunk)
    {
        if (!j.Has<SpriteUv>(j.Self))
            return null;
        Show(j, SpriteSheetParticleValue.Drunk, above, Width(j), drunk.Time);
        j.Give(j.Self, new Vulnerable { DamageAdd = drunk.DamageAdd, Creator = j.Self, Time = drunk.Time });
        j.Give(j.Self, new SpeedChange
        {
            FixValue = new FixValue(drunk.SpeedDown, 0), isNotInitParticleParam = true, Creator = j.Self, Time = drunk.Time,
        });
        drunk.CurrentTime = j.Rng().NextFloat(drunk.Interval.X, drunk.Interval.Y);
        return new DrunkInitState();
    }

    protected override void End(Job j, in DrunkInitState state) { }

    [All<DrunkInitState>, None<Dead, Destroy>]
    void Stagger(Job j, ref Drunk drunk, ref DirectionData direction)
    {
        if ((drunk.CurrentTime -= Dt) > 0)
            return;
        Rng random = j.Rng();
        direction.Value = direction.Value.Rotate(random.NextFloat(MathF.Tau));
        drunk.CurrentTime = random.NextFloat(drunk.Interval.X, drunk.Interval.Y);
    }
}
