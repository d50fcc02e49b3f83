namespace Vornhald.Battle.Enemies;

/// <summary>Swallows all who come near, and grows. What hurts it makes it smaller again.</summary>
public struct Fuse : IUnitLogic
{
    /// <summary>The particles that it carries meanwhile.</summary>
    public ParticleParam ParticleParam;
    /// <summary>How far it reaches at the size of 1. A larger one reaches further.</summary>
    [Needed] public float Radius;
    /// <summary>Hit points of those whom it has just swallowed.</summary>
    public float TotalAddHp;
    /// <summary>Hit points of a creature of the default size, before what the battle adds.</summary>
    public float DefaultMaxHpValue;
    public float DefaultScale;
    public float MaxScaleLimit;
    /// <summary>How many times the hit points of its default size it has.</summary>
    [GoesOn] public float Growth;
    public float Duration { get; set; }
}

public struct FuseInitStatus { public Entity ParticleEntity; }

public sealed class FuseLogicVariable : UnitLogicVariable<Fuse>
{
    public override IEnumerable<int> ParticleIds => [Value.ParticleParam.Id];
}

[None<Dead, Destroy>]
sealed class FuseLogicSystem : UnitLogicSystem<Fuse>
{
    float bonus;

    protected override bool Begin()
    {
        if (!base.Begin())
            return false;
        bonus = World.TryGet(Hero, out MechanicsData rules) ? 1 + rules.EnemyHpAddRatio : 1;
        return true;
    }

    [None<FuseInitStatus>]
    void Open(Job j, in Fuse fuse, ref HPData hp)
    {
        j.Put(j.Self, new FuseInitStatus
        {
            ParticleEntity = fuse.ParticleParam.IsValid ? Particles.Create(j, new(fuse.ParticleParam) { Parent = j.Self }) : Entity.Null,
        });
        if (fuse.Growth > 1) // before the night was interrupted
            hp.Hp = new Value(fuse.Growth * fuse.DefaultMaxHpValue * bonus);
    }

    /// <summary>
    /// Swallows others around it. Those of its own kind are left alone, and so is whoever must be met: to win, for the chest he carries, or
    /// for a story.
    /// </summary>
    void Swallow(Job j, ref Fuse fuse, in SpriteTransform picture, in LocalToWorld place)
    {
        foreach (ref readonly var unit in Units.Near(place.Position, fuse.Radius * picture.Scale))
        {
            if (unit.Entity == Hero || j.Has<Fuse>(unit.Entity) || j.Has<Boss>(unit.Entity) || j.Has<TreasureChestDrop>(unit.Entity)
                || j.Has<StoryEscapeEnemy>(unit.Entity) || !j.TryGet(unit.Entity, out HPData hp))
                continue;
            j.Add<Destroy>(unit.Entity);
            fuse.TotalAddHp += hp.Hp.CurrentValue;
        }
    }

    /// <summary>Makes it larger: its area follows its hit points.</summary>
    [EvenAtRest]
    void Grow(ref Fuse fuse, ref HPData hp, ref SpriteTransform picture)
    {
        float least = fuse.DefaultMaxHpValue * bonus;
        if (fuse.TotalAddHp > 0)
            hp.AddHpAddExpandLimit(fuse.TotalAddHp);
        fuse.TotalAddHp = 0;
        if (hp.Hp.CurrentValue < hp.Hp.MaxValue.Value)
            hp.Hp.MaxValue = Math.Max(hp.Hp.CurrentValue, least);
        else
            hp.Hp.CurrentValue = Math.Min(hp.Hp.CurrentValue, least * MathF.Pow(fuse.MaxScaleLimit / fuse.DefaultScale, 2));
        fuse.Growth = hp.Hp.MaxValue.Value / least;
        float scale = fuse.DefaultScale * MathF.Sqrt(fuse.Growth);
        picture.Scale += (Math.Max(Math.Min(scale, fuse.MaxScaleLimit), fuse.DefaultScale) - picture.Scale) * 0.5f;
    }

    [None<Fuse>]
    void Close(Job j, in FuseInitStatus status)
    {
        if (!status.ParticleEntity.IsNull)
            j.Add<Destroy>(status.ParticleEntity);
        j.Remove<FuseInitStatus>(j.Self);
    }
}
