namespace Vornhald.Battle.Combat;

/// <summary>Strips the contacts with bodies that their owner may not hit again yet.</summary>
sealed class CollisionVarSystem : BattleSystem
{
    /// <summary>The share of a tick that sums of ticks may be off. Whoever waited for it would hit a whole tick later.</summary>
    const float Rounding = 0.01f;

    float dt;

    protected override bool Begin()
    {
        dt = Clock.Delta;
        return true;
    }

    void Strip(Job j, ref Buf<CollisionEvent> contacts, ref Buf<ImmuneCollision> immune)
    {
        for (int i = immune.Count - 1; i >= 0; i--)
            if ((immune[i].Timer -= dt) <= dt * Rounding)
                immune.RemoveSwap(i);
        for (int i = contacts.Count - 1; i >= 0; i--)
            if (IsImmune(immune.Span, contacts[i].Other) || IsBeingHit(j, contacts[i].Other))
                contacts.RemoveSwap(i);
    }

    /// <summary>The last hit counts in this tick, and only then its pause begins.</summary>
    static bool IsBeingHit(Job j, Entity other)
    {
        if (!j.TryGet(other, out Buf<DamageEvent> hits))
            return false;
        foreach (ref readonly DamageEvent hit in hits.Span)
            if (hit.AttackerBullet == j.Self && hit.DamageColdDown > 0)
                return true;
        return false;
    }

    public static bool IsImmune(ReadOnlySpan<ImmuneCollision> immune, Entity other)
    {
        foreach (ref readonly var entry in immune)
            if (entry.Other == other)
                return true;
        return false;
    }
}
