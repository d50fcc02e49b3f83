namespace Vornhald.Battle.Buffs;

/// <summary>Burns.</summary>
[Keep]
public struct OnFire : IGraded
{
    [Sum] public float Damage;
    /// <summary>Seconds from one damage to the next.</summary>
    public float DamageColdDown;

    public Entity Creator { get; set; }
    public float Time { get; set; }

    readonly float IGraded.Strength => Damage / DamageColdDown;
}

public struct OnFireInitState { public Entity EffectEntity; public float DamageTimer; }

/// <summary>The unit's fire has spread.</summary>
public struct PraiseInit;

sealed class OnFireBuffSystem : WoundSystem<OnFire, OnFireInitState>
{
    /// <summary>The largest burn at their feet: a flame as large as they are would hide their faces.</summary>
    const float WidestFlames = 4;

    static readonly Vector3 flames = new(0, 0, -1);

    protected override OnFireInitState? Start(Job j, ref OnFire fire)
    {
        float width = Width(j);
        if (width == 0)
            return null;
        if (j.Self != Hero && j.TryGet(Hero, out Prairie prairie))
            j.Put(j.Self, prairie);
        return new OnFireInitState
        {
            EffectEntity = Show(j, SpriteSheetParticleValue.OnFire, flames, Math.Min(width, WidestFlames)),
            DamageTimer = fire.DamageColdDown,
        };
    }

    protected override void End(Job j, in OnFireInitState state) => j.Add<Destroy>(state.EffectEntity);

    [All<Enemy>, None<PraiseInit, Dead, Destroy>]
    void PrairieSpreadJob(Job j, in OnFire fire, ref Prairie prairie, in LocalToWorld place)
    {
        if ((prairie.Timer += Dt) < prairie.Delay)
            return;
        j.Add<PraiseInit>(j.Self);
        foreach (ref readonly QuadrantData near in Units.Near(place.Position, prairie.around))
        {
            if (near.Entity != Hero)
                j.Give(near.Entity, fire);
        }
    }

    [None<Dead, Destroy>]
    void OnFireLogic(Job j, in OnFire fire, ref OnFireInitState state) =>
        Hurt(j, fire.Creator, fire.Damage, fire.DamageColdDown, ref state.DamageTimer);
}
