namespace Vornhald.Battle.Combat;

/// <summary>Regeneration and healing, before the damage of the tick.</summary>
sealed class HealingSystem : DamageStep
{
    /// <summary>Small heals are summed up and shown this often.</summary>
    const float ShowInterval = 0.5f;
    static readonly Vector2 NumberPos = new(0, 3.55f);

    [None<OnPoisoned, BanHpCure>]
    void HpRecovery(ref HPData hp, in Buf<DamageEvent> hits)
    {
        if (!hp.NoHpRecovery && hits.Count == 0)
            hp.Hp.CurrentValue += Dt * Math.Max(hp.HpRecovery, 0);
        KeepWithinMaximum(ref hp);
    }

    /// <summary>The maximum may have fallen, for those who never heal, too.</summary>
    [All<BanHpCure>]
    void KeepWithinMaximum(ref HPData hp) => hp.Hp.CurrentValue = Math.Min(hp.Hp.CurrentValue, hp.Hp.MaxValue.Value);

    [None<Dead, BanHpCure>]
    void RestoreHpEventJob(Job j, ref HPData hp, ref Buf<RestoreHpEvent> heals, in LocalToWorld place)
    {
        ShowSum(j, ref hp, place.Position);
        if (heals.Count == 0)
            return;
        float ratio = j.TryGet(j.Self, out TreatmentEffect effect) ? effect.Ratio : 1;
        bool isNullified = j.TryGet(j.Self, out HealingNullify nullify) && AnyoneNear(place.Position, nullify.Around);
        for (int i = heals.Count - 1; i >= 0; i--)
        {
            if (!isNullified)
            {
                float amount = Take(j, ref heals[i], ref hp, ratio, place.Position);
                hp.Hp.CurrentValue += amount;
                if (j.TryGet(j.Self, out HealingToDamage hurting))
                    HurtAround(j, hurting, amount, place.Position);
            }
            if (heals[i] is not { RestoreType: RestoreType.Continuous, Timer: > 0 }) // a steady one outlasts those who are near
                heals.RemoveSwap(i);
        }
        KeepWithinMaximum(ref hp);
    }

    void ShowSum(Job j, ref HPData hp, Vector2 position)
    {
        if ((hp.RestoreHpDisplayTimer -= Dt) > 0)
            return;
        hp.RestoreHpDisplayTimer = ShowInterval;
        if (hp.RestoreHpDisplayNumber > 0)
            Show(j, hp.RestoreHpDisplayNumber, position);
        hp.RestoreHpDisplayNumber = 0;
    }

    /// <summary>Takes what a heal gives in this tick. Only a sudden one is shown by itself.</summary>
    float Take(Job j, ref RestoreHpEvent heal, ref HPData hp, float ratio, Vector2 position)
    {
        float amount;
        switch (heal.RestoreType)
        {
            case RestoreType.Continuous:
                amount = ratio * Math.Min(Dt, heal.Timer) * heal.Value;
                heal.Timer -= Dt;
                break;
            case RestoreType.LeechLife:
                amount = heal.Value;
                break;
            default:
                amount = ratio * heal.Value;
                Show(j, amount, position);
                return amount;
        }
        hp.RestoreHpDisplayNumber += amount;
        return amount;
    }

    void Show(Job j, float amount, Vector2 position)
    {
        Numbers.Show((int)amount, position + NumberPos, TextAppearType.Heal);
        Particles.Create(j, new(SpriteSheetParticleValue.HealingBlood)
        {
            Parent = j.Self, Position = new(-0.1f, 0, -0.1f), IgnoreZ = true,
        });
    }

    void HurtAround(Job j, in HealingToDamage hurting, float amount, Vector2 position)
    {
        var ring = new CreateParticleEvent(hurting.ParticleParam) { Parent = j.Self, IgnoreZ = true };
        if (!ring.AsAChild)
            ring.Position = new(position, 0);
        Particles.Create(j, ring);
        foreach (ref readonly var unit in Units.Near(position, hurting.Around))
            if (unit.Entity != Hero)
                j.Append(unit.Entity, new DamageEvent { Damage = amount * hurting.Radio });
    }

    bool AnyoneNear(Vector2 position, float around)
    {
        foreach (ref readonly var unit in Units.Near(position, around))
            if (unit.Entity != Hero)
                return true;
        return false;
    }
}
