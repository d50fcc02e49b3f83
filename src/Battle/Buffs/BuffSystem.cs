namespace Vornhald.Battle.Buffs;

/// <summary>
/// Gives one kind of buff to those it was asked for, and takes it away when its time is up. What the buff does in between
/// are the passes of the derived class. Who is asked for in one tick has the buff from the next but one.
/// </summary>
[None<BuffCreator>]
[RunsIn(BattleFrame.Effects)]
abstract class BuffSystem<T> : CombatSystem where T : struct, IBuffData
{
    /// <summary>Whether the buff is used up, however much time it has left.</summary>
    protected virtual bool CanRemove(in T buff) => false;
    /// <summary>The creator that a buff remembers when a shot has brought it.</summary>
    protected virtual Entity CreatorOf(Job j, Entity shot) => shot;
    /// <summary>Somebody who has the buff was to get it again. Tells whether that changes it: else it runs on as if nobody had asked.</summary>
    protected virtual bool ModifyStack(ref T buff) => false;

    [All<BuffCreator>]
    void Serve(Job j, in T buff, in Buf<ActingOnEntityBuffer> requests)
    {
        if (requests.Count == 0)
            return;
        Rng rng = j.Rng();
        foreach (ActingOnEntityBuffer request in requests.Span)
        {
            Entity target = request.Value;
            if (!j.Has<Translation>(target) || j.Has<Dead>(target) || j.Has<Destroy>(target))
                continue;
            if (j.TryGet(target, out T present) && !Immunity.Replaces(buff, present))
            {
                if (ModifyStack(ref present))
                    j.Set(target, present);
            }
            else if (!(j.TryGet(target, out Buf<ImmuneBuffData> immunities) && Immunity.Spares<T>(immunities, ref rng)))
            {
                T added = buff;
                added.Creator = CreatorOf(j, request.Creator);
                j.Put(target, added);
            }
        }
    }

    /// <summary>Somewhere around a place where the hero can go. The angles are in degrees.</summary>
    protected Vector2 FindPlace(ref Rng random, Vector2 center, Vector2 distances, Vector2 angles)
    {
        for (int i = 0; i < 50; i++)
        {
            float angle = random.NextFloat(angles.X, angles.Y) * MathF.PI / 180;
            Vector2 place = center + EcsMath.ToVector(angle) * random.NextFloat(distances.X, distances.Y);
            if (Map.PlayerMayStand(place))
                return place;
        }
        return center;
    }

    /// <summary>Gives one tick of a push that goes on. In a pause nobody moves, and pushes would only gather.</summary>
    protected void PushSteadily(Job j, Entity unit, float force, Vector2 way)
    {
        if (Dt > 0)
            j.Append(unit, new ForceEvent(force, way));
    }

    [After]
    void Expire(Job j, ref T buff)
    {
        if (buff.Time != MathUtility.Infinity && (buff.Time -= Dt) <= 0 || CanRemove(buff))
            j.Remove<T>(j.Self);
    }
}

/// <summary>Requests count for one tick. What is recorded in this one comes after.</summary>
sealed class EndBuffSystem : BattleSystem
{
    void Forget(ref Buf<ActingOnEntityBuffer> requests) => requests.Clear();
}
