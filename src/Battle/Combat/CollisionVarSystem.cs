namespace Vornhald.Battle.Combat;

/// <summary>Strips the contacts with bodies that their owner may not hit again yet.</summary>
sealed class CollisionVarSystem : BattleSystem
{
    /// <summary>From so many on it is quicker to look them up. What lies over a whole crowd spares hundreds at a time.</summary>
    const int Many = 32;

    [ThreadStatic] static Dictionary<Entity, float>? lookup;

    float dt;

    protected override bool Begin()
    {
        dt = Clock.Delta;
        return true;
    }

    void Strip(Job j, ref Buf<CollisionEvent> contacts, ref Buf<ImmuneCollision> immune)
    {
        foreach (ref ImmuneCollision entry in immune)
            entry.Timer -= dt;
        Dictionary<Entity, float>? pauses = immune.Count > Many && contacts.Count > 1 ? Enter(immune.Span) : null;
        for (int i = contacts.Count - 1; i >= 0; i--)
        {
            ref CollisionEvent contact = ref contacts[i];
            float left = pauses?.GetValueOrDefault(contact.Other) ?? PauseOf(immune.Span, contact.Other);
            if (left > dt * BattleClock.Rounding || IsBeingHit(j, contact.Other))
                contacts.RemoveSwap(i);
            else
                contact.Late = -left;
        }
        for (int i = immune.Count - 1; i >= 0; i--)
        {
            if (immune[i].Timer <= dt * BattleClock.Rounding)
                immune.RemoveSwap(i);
        }
    }

    static Dictionary<Entity, float> Enter(ReadOnlySpan<ImmuneCollision> immune)
    {
        lookup ??= new(SpatialHash.UsualCrowd);
        lookup.Clear();
        foreach (ref readonly var entry in immune)
            lookup[entry.Other] = entry.Timer;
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

    public static bool IsImmune(ReadOnlySpan<ImmuneCollision> immune, Entity other) => PauseOf(immune, other) > 0;

    /// <summary>The seconds for which a body is spared; less than 0 when that ended within this tick.</summary>
    static float PauseOf(ReadOnlySpan<ImmuneCollision> immune, Entity other)
    {
        foreach (ref readonly var entry in immune)
            if (entry.Other == other)
                return entry.Timer;
        return 0;
    }
}
