namespace Vornhald.Battle.Buffs;

/// <summary>Held in its place.</summary>
[Holds]
public struct Imprison : IBuffData
{
    public bool NoParticle;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public struct ImprisonState { public Entity EffectEntity; }

sealed class ImprisonBuffSystem : StatusSystem<Imprison, ImprisonState>
{
    static readonly Vector3 feet = new(0, -0.1f, -1);

    /// <summary>Binds the unit. Null where nothing is to be seen, and so this is asked again in each tick.</summary>
    protected override ImprisonState? Start(Job j, ref Imprison imprison)
    {
        if (imprison.NoParticle || !j.Has<BoneData>(j.Self))
            return null;
        if (j.TryGet(Hero, out ImprisonReduceDuration shorter) && imprison.Time != Lasting)
            imprison.Time *= 1 - shorter.ReduceValue;
        if (j.TryGet(Hero, out ImprisonAddVulnerable vulnerable))
            j.Give(j.Self, new Vulnerable { DamageAdd = vulnerable.DamageAdd, Creator = Hero, Time = imprison.Time }, anew: true);
        Entity bonds = Bind(j, SpriteSheetParticleValue.BoundWaxedStart);
        j.Add<Buf<ParticleSequence>>(bonds);
        j.Append(bonds, new ParticleSequence(SpriteSheetParticleValue.BoundWaxedContinue, Lasting));
        return new ImprisonState { EffectEntity = bonds };
    }

    protected override void End(Job j, in ImprisonState state)
    {
        j.Add<Destroy>(state.EffectEntity);
        Bind(j, SpriteSheetParticleValue.BoundWaxedEnd);
    }

    /// <summary>Makes the bonds as large as the longer side of the unit. They last as long as the particle.</summary>
    Entity Bind(Job j, SpriteSheetParticleValue particle)
    {
        Vector2 size = j.TryGet(j.Self, out SpriteUv sprite) ? Vector2.Abs(sprite.SpriteQuadScale) : default;
        return Show(j, particle, feet, Math.Max(size.X, size.Y), Particles[(int)particle].LifeTime, ignoreZ: false);
    }
}
