namespace Vornhald.Battle.Combat;

/// <summary>The end of a tick: marked entities go, their children are marked, and contacts are forgotten.</summary>
sealed class DestroySystem : BattleSystem
{
    const float FlashTime = 0.4f, FlashLife = 0.25f;

    [All<Destroy>]
    void Go(Job j)
    {
        j.Kill(j.Self);
        MarkChildren(j, j.Self);
    }

    [None<Destroy>]
    void Expire(Job j, ref SelfDestroy end)
    {
        if ((end.Timer -= Clock.Delta) > 0)
            return;
        if (!end.DeadState)
        {
            j.Add<Destroy>(j.Self);
        }
        else if (end.Stage < 1 && j.TryGet(j.Self, out SpriteColor color))
        {
            (end.Stage, end.Timer) = (1, FlashLife);
            j.Set(j.Self, color with { WhiteProgressTimer = FlashTime });
        }
        else
        {
            j.Add<Dead>(j.Self);
        }
    }

    void Forget(ref Buf<CollisionEvent> contacts) => contacts.Clear();

    void MarkChildren(Job j, Entity parent)
    {
        if (!World.Hierarchy.HasChildren(parent))
            return;
        foreach (var child in World.Hierarchy.Of(parent))
        {
            j.Add<Destroy>(child);
            MarkChildren(j, child);
        }
    }
}
