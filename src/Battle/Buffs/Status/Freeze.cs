namespace Vornhald.Battle.Buffs;

/// <summary>Frozen: the unit neither moves nor attacks.</summary>
[Holds]
public struct Freeze : IBuffData
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The unit shows the frost.</summary>
public struct FreezeState;

/// <summary>The corpse has had its turn to freeze others.</summary>
public struct FreezeBoomState;

sealed class FreezeBuffSystem : StatusSystem<Freeze, FreezeState>
{
    float untilBite;
    bool bites;
    volatile bool isTouched;

    /// <summary>Frost bites once a second, as defence would swallow smaller bites, and no harder for being all around him.</summary>
    protected override void Update()
    {
        untilBite -= Dt;
        (bites, isTouched) = (Dt > 0 && untilBite <= 0 && World.Has<FrostBite>(Hero), false);
        base.Update();
        if (!isTouched)
            return;
        untilBite = 1;
        World.Get<Buf<DamageEvent>>(Hero).Add(new DamageEvent { Damage = World.Get<HPData>(Hero).Hp.MaxValue.Value * World.Get<FrostBite>(Hero).damageRadio });
    }

    protected override FreezeState? Start(Job j, ref Freeze freeze)
    {
        StatusLook.Tint(j);
        return new FreezeState();
    }

    protected override void End(Job j, in FreezeState state) => StatusLook.Tint(j);

    [All<Enemy, Dead>, None<FreezeBoomState>]
    void FrozenBlastJob(Job j, in Freeze freeze, in LocalToWorld place)
    {
        j.Add<FreezeBoomState>(j.Self);
        if (!j.TryGet(Hero, out FrozenBlast blast) || LastsForAll(freeze))
            return;
        Particles.Create(j, new CreateParticleEvent(blast.ParticleParam)
        {
            Position = new Vector3(place.Position, place.Z), IgnoreZ = true,
        });
        foreach (ref readonly QuadrantData near in Units.Near(place.Position, blast.around))
        {
            if (near.Entity != Hero && !(j.TryGet(near.Entity, out Freeze held) && LastsForAll(held)))
                j.Give(near.Entity, new Freeze { Time = freeze.Time }, anew: true);
        }
    }

    /// <summary>Magic ice holds everybody until all thaw together.</summary>
    static bool LastsForAll(in Freeze freeze) => MathUtility.IsInfinity(freeze.Time);

    [All<Enemy, Freeze>, None<Dead, Destroy>]
    void FrostBiteJob(in AttackData attack, in LocalToWorld place)
    {
        if (bites && attack.Reaches(HeroPos - place.Position))
            isTouched = true;
    }
}
