namespace Vornhald.Battle.Enemies;

/// <summary>Reaches for the hero, and drags him down with it, twice.</summary>
public struct Grab : IUnitLogic
{
    /// <summary>Damage a second to a hero who is in reach.</summary>
    public float Damage;
    [Needed] public float GrabRadius;
    public float PrepareTime;
    public float GrabTime;
    public float PullTime;
    public float PullSpeed;
    /// <summary>Where the hand is.</summary>
    public Vector2 GrabPos;
    public float Duration { get; set; }
}

/// <summary>A grab that is under way: it winds up, grabs, pulls, and pulls back its hand.</summary>
public struct Grabing : ISkillStage
{
    public int Stage { get; set; }
    public float Timer { get; set; }
    /// <summary>Seconds for which the hand sinks.</summary>
    public float GrabBack;
}

/// <summary>The hero has been dragged behind the boss, and isn't past it yet.</summary>
public struct GrabIn;

sealed class GrabLogicSystem : SkillStages<Grab, Grabing>
{
    const float Rests = 0.8f;

    protected override Grabing? Start(Job j, ref Grab grab, Entity boss, Vector2 place)
    {
        grab.GrabPos = PlaceOf(j, boss, place, static shadow => shadow.GrabPos);
        float untilSunk = grab.PrepareTime + grab.GrabTime + grab.PullTime;
        Warn(j, grab.GrabPos, grab.GrabRadius, untilSunk);
        Warn(j, grab.GrabPos - Vector2.UnitY * (grab.PullSpeed * grab.PullTime), grab.GrabRadius, untilSunk + Rests); // it drags him there, and grabs again
        return new() { Timer = grab.PrepareTime };
    }

    protected override void Go(Job j, ref Grab grab, ref Grabing now, Entity boss)
    {
        if (now.GrabBack > 0)
        {
            grab.GrabPos.Y -= grab.PullSpeed * Dt;
            if ((now.GrabBack -= Dt) <= 0 && j.Has<Imprison>(Hero))
            {
                j.Remove<Imprison>(Hero);
                if (j.Has<DespairShadow>(boss)) // nobody else is passed
                    j.Add<GrabIn>(Hero);
            }
        }
        if (now.Stage is 1 or 2 && Vector2.Distance(HeroPos, grab.GrabPos) < grab.GrabRadius)
            Drag(j, grab, now);
        if (now.Timer >= 0)
            return;
        switch (now.Stage++)
        {
            case 0:
                now.Timer = grab.GrabTime;
                break;
            case 1 or 2:
                (now.Timer, now.GrabBack) = (grab.PullTime + Rests, grab.PullTime);
                j.Put(boss, new LockHp { Time = MathUtility.Infinity });
                break;
            default:
                Rest(j, boss);
                j.Remove<LockHp>(boss);
                break;
        }
    }

    void Drag(Job j, Grab grab, Grabing now)
    {
        HurtHero(j, grab.Damage, bySecond: true);
        if (j.TryGet(Hero, out Translation place) && Map.IsWalkable(grab.GrabPos))
            j.Set(Hero, place with { Y = grab.GrabPos.Y });
        if (!j.Has<Imprison>(Hero))
            Hold(j, now.Timer + grab.PullTime + Rests);
    }

    [EvenAtRest, All<DespairShadow>]
    void Escape(Job j, in Translation boss)
    {
        if (HeroPos.Y > boss.Y && j.Has<GrabIn>(Hero))
            j.Remove<GrabIn>(Hero);
    }
}
