namespace Vornhald.Battle.Buffs;

/// <summary>Poisoned.</summary>
[FormerKind("OnPoisoningBuffVariable")]
public struct OnPoisoned : IGraded
{
    [Sum] public float Damage;
    /// <summary>Seconds from one damage to the next.</summary>
    [Keep] public float DamageColdDown;
    /// <summary>The damage is a part of the full hit points.</summary>
    public bool IsUsePercentage;
    /// <summary>The weapon's strength limits a damage that is a part of the hit points.</summary>
    public bool UseDynamicDamage;

    // These change while it lasts.
    public float WeaponAtkRatio;

    public Entity Creator { get; set; }
    public float Time { get; set; }

    /// <summary>Points and shares of health can't be compared.</summary>
    readonly float IGraded.Strength => IsUsePercentage ? float.NaN : Damage / DamageColdDown;
}

public struct OnPoisonedInitState { public Entity EffectEntity; public float DamageTimer; }

sealed class OnPoisonedBuffSystem : WoundSystem<OnPoisoned, OnPoisonedInitState>
{
    static readonly Vector3 bubbles = new(0, 0, -1);

    protected override OnPoisonedInitState? Start(Job j, ref OnPoisoned poison)
    {
        float width = Width(j);
        if (width == 0)
            return null;
        if (j.TryGet(poison.Creator, out EquipmentData weapon))
            poison.WeaponAtkRatio = weapon.Atk.Value / weapon.Atk.BasicValue;
        return new OnPoisonedInitState
        {
            EffectEntity = Show(j, SpriteSheetParticleValue.CorrosionWaxed, bubbles, width), DamageTimer = poison.DamageColdDown,
        };
    }

    protected override void End(Job j, in OnPoisonedInitState state) => j.Add<Destroy>(state.EffectEntity);

    [None<Dead, Destroy>]
    void OnPoisonedLogic(Job j, in OnPoisoned poison, ref OnPoisonedInitState state, in HPData unit)
    {
        float damage = poison.Damage;
        if (poison.IsUsePercentage)
        {
            damage *= unit.Hp.MaxValue.Value;
            if (poison.UseDynamicDamage)
                damage = Math.Min(damage, poison.Damage * unit.Hp.MaxValue.BasicValue * poison.WeaponAtkRatio);
        }
        Hurt(j, poison.Creator, damage, poison.DamageColdDown, ref state.DamageTimer);
    }
}
