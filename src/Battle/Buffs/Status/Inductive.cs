namespace Vornhald.Battle.Buffs;

/// <summary>Hurts, and jumps to those who are near.</summary>
[Keep]
public struct Inductive : IBuffData
{
    [Sum] public float Damage;
    public float DamageColdDown;
    /// <summary>Jumps left.</summary>
    public int TransferLayer;
    public float TransferRadius;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public struct InductiveInitState { public Entity EffectEntity; public float DamageTimer; }

sealed class InductiveBuffSystem : WoundSystem<Inductive, InductiveInitState>
{
    static readonly Vector3 sparks = new(0, 0.1f, -1);

    protected override InductiveInitState? Start(Job j, ref Inductive status) =>
        new InductiveInitState { EffectEntity = Show(j, SpriteSheetParticleValue.ChargeWaxed, sparks, Width(j)) };

    protected override void End(Job j, in InductiveInitState state) => j.Add<Destroy>(state.EffectEntity);

    [All<InductiveInitState>, None<Dead, Destroy>]
    void Jump(Job j, in Inductive charge, in LocalToWorld place)
    {
        if (charge.TransferLayer < 1)
            return;
        Inductive next = charge;
        next.TransferLayer--;
        next.Time = charge.DamageColdDown;
        foreach (ref readonly QuadrantData near in Units.Near(place.Position, (int)charge.TransferRadius))
        {
            if (j.Has<Enemy>(near.Entity))
                j.Give(near.Entity, next);
        }
    }

    [None<Dead, Destroy>]
    void Sting(Job j, in Inductive charge, ref InductiveInitState state) =>
        Hurt(j, charge.Creator, charge.Damage, charge.DamageColdDown, ref state.DamageTimer);
}
