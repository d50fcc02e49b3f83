namespace Vornhald.Battle.Combat;

/// <summary>Strips the contacts with bodies that their owner may not hit again yet.</summary>
sealed class CollisionVarSystem : BattleSystem
{
    /// <summary>The share of a tick that sums of ticks may be off. Whoever waited for it would hit a whole tick later.</summary>
    const float Rounding = 0.01f;
    /// <summary>From so many on it is quicker to look them up. What lies over a whole crowd spares hundreds at a time.</summary>
    const int Many = 32;

    [ThreadStatic] static HashSet<Entity>? lookup;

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
        HashSet<Entity>? spared = immune.Count > Many && contacts.Count > 1 ? Enter(immune.Span) : null;
        for (int i = contacts.Count - 1; i >= 0; i--)
        {
            Entity other = contacts[i].Other;
            if ((spared?.Contains(other) ?? IsImmune(immune.Span, other)) || IsBeingHit(j, other))
                contacts.RemoveSwap(i);
        }
    }

    static HashSet<Entity> Enter(ReadOnlySpan<ImmuneCollision> immune)
    {
        lookup ??= new(SpatialHash.UsualCrowd);
        lookup.Clear();
        foreach (ref readonly var entry in immune)
            lookup.Add(entry.Other);
        return lookup;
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
