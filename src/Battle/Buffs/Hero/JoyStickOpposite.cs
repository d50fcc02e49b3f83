namespace Vornhald.Battle.Buffs;

/// <summary>Steering is reversed from time to time.</summary>
public struct JoyStickOpposite : IHeroBuff
{
    [Sum] public float RandomRange;
    /// <summary>Percent, each second.</summary>
    [Sum] public float Weight;
    [Sum] public Vector2 DurationRange;

    // These change while it lasts.
    public float Timer;
    public float TimeDuration;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The hero goes the wrong way.</summary>
public struct JoyStickOppositeInit { public float EndTime; }

sealed class JoyStickOppositeBuffSystem : BuffSystem<JoyStickOpposite>
{
    [None<JoyStickOppositeInit>]
    void Confuse(Job j, ref JoyStickOpposite buff, ref DirectionData direction)
    {
        buff.TimeDuration += Dt;
        if ((buff.Timer += Dt) > buff.RandomRange)
        {
            buff.Timer = 0;
            return;
        }
        if (buff.TimeDuration < 1)
            return;
        buff.TimeDuration = 0;
        Rng random = j.Rng();
        if (random.NextInt(100) >= buff.Weight)
            return;
        direction.OppositeValue = true;
        j.Put(j.Self, new JoyStickOppositeInit { EndTime = random.NextFloat(buff.DurationRange.X, buff.DurationRange.Y) });
    }

    void Recover(Job j, ref JoyStickOppositeInit confusion, ref DirectionData direction)
    {
        if ((confusion.EndTime -= Dt) > 0)
            return;
        direction.OppositeValue = false;
        j.Remove<JoyStickOppositeInit>(j.Self);
    }
}
