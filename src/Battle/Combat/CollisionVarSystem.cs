namespace Vornhald.Battle.Combat;

/// <summary>Strips the contacts with bodies that their owner may not hit again yet.</summary>
sealed class CollisionVarSystem : BattleSystem
{
    float dt;

    protected override bool Begin()
    {
        dt = Clock.Delta;
        return true;
    }

    void Strip(ref Buf<CollisionEvent> contacts, ref Buf<ImmuneCollision> immune)
    {
        for (int i = immune.Count - 1; i >= 0; i--)
            if ((immune[i].Timer -= dt) <= 0)
                immune.RemoveSwap(i);
        if (immune.Count == 0)
            return;
        for (int i = contacts.Count - 1; i >= 0; i--)
            if (IsImmune(immune.Span, contacts[i].Other))
                contacts.RemoveSwap(i);
    }

    public static bool IsImmune(ReadOnlySpan<ImmuneCollision> immune, Entity other)
    {
        foreach (ref readonly var entry in immune)
            if (entry.Other == other)
                return true;
        return false;
    }
}
