namespace Vornhald.Battle.Buffs;

/// <summary>Stunned.</summary>
[Holds]
public struct Dizziness : IBuffData
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public struct DizzinessInitState { public Entity EffectEntity; }

sealed class DizzinessBuffSystem : StatusSystem<Dizziness, DizzinessInitState>
{
    static readonly ComponentType dizziness = ComponentTypes.Of(typeof(Dizziness));

    /// <summary>Shows it above the head. Null for whoever has none, and so this is asked again in each tick.</summary>
    protected override DizzinessInitState? Start(Job j, ref Dizziness status)
    {
        if (!j.TryGet(j.Self, out BoneData bones))
            return null;
        var head = new Vector3(0, bones.HeadPos.Y, -1);
        return new DizzinessInitState { EffectEntity = Show(j, SpriteSheetParticleValue.ScreamWaxed, head, Width(j)) };
    }

    protected override void End(Job j, in DizzinessInitState state)
    {
        j.Add<Destroy>(state.EffectEntity);
        if (!j.Has<EnemyDizzinessOnlyOnce>(Hero))
            return;
        j.Add<Buf<ImmuneBuffData>>(j.Self);
        j.Append(j.Self, new ImmuneBuffData(dizziness, 1));
    }
}
