namespace Vornhald.Battle.Buffs;

/// <summary>Frozen: the unit neither moves nor attacks.</summary>
public struct Freeze : IBuffData
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class FreezeBuffVariable : BuffVariable<Freeze>;

/// <summary>The unit shows the frost.</summary>
public struct FreezeState;

/// <summary>The corpse has had its turn to freeze others.</summary>
public struct FreezeBoomState;

sealed class FreezeBuffSystem : StatusSystem<Freeze, FreezeState>
{
    protected override FreezeState? Start(Job j, ref Freeze freeze)
    {
        Tint(j, StatusColors.Frozen);
        SetPaceOfWalk(j, 0);
        return new FreezeState();
    }

    protected override void End(Job j, in FreezeState state)
    {
        Tint(j, StatusColors.Normal);
        SetPaceOfWalk(j, 1);
    }

    [All<Enemy, Dead>, None<FreezeBoomState>]
    void FrozenBlastJob(Job j, in Freeze freeze, in LocalToWorld place)
    {
        j.Add<FreezeBoomState>(j.Self);
        if (!j.TryGet(Hero, out FrozenBlast blast))
            return;
        Particles.Create(j, new CreateParticleEvent(blast.ParticleParam)
        {
            Position = new Vector3(place.Position, place.Z), IgnoreZ = true,
        });
        foreach (ref readonly QuadrantData near in Units.Near(place.Position, blast.around))
        {
            if (near.Entity != Hero)
                j.Put(near.Entity, new Freeze { Time = freeze.Time });
        }
    }

    [All<Enemy>, None<Dead, Destroy>]
    void FrostBiteJob(Job j, in Freeze freeze, in AttackData attack, in LocalToWorld place)
    {
        bool isNewSecond = MathF.Floor(freeze.Time) != MathF.Floor(freeze.Time - Dt); // defence would swallow smaller bites
        if (isNewSecond && j.TryGet(Hero, out FrostBite bite) && Vector2.Distance(place.Position, HeroPos) <= attack.AttackRange
            && j.TryGet(Hero, out HPData hero))
            j.Append(Hero, new DamageEvent { Damage = hero.Hp.MaxValue.Value * bite.damageRadio });
    }
}
