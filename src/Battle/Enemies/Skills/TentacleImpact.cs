namespace Vornhald.Battle.Enemies;

/// <summary>Slams a long strip of ground in front of the boss. On a run it is the column that the hero runs in.</summary>
public struct TentacleImpact : IUnitLogic
{
    public float DelayTime;
    public float DurationTime;
    public float AttackWidth;
    /// <summary>How much of his lead the hero loses on a run.</summary>
    public int BackDistance;
    /// <summary>Damage a second.</summary>
    public float Damage;
    public float Duration { get; set; }
}

/// <summary>A blow that is under way: it warns, strikes, and rests or goes back to the middle of the lane.</summary>
public struct TentacleImpacting : ISkillStage
{
    public int Stage { get; set; }
    public float Timer { get; set; }
    /// <summary>The column of the lane that it strikes on a run.</summary>
    public float AttackCenter;
    /// <summary>Elsewhere it strikes a strip, which begins at the boss.</summary>
    public Vector2 From, Way;
}

sealed class TentacleImpactLogicSystem : SkillStages<TentacleImpact, TentacleImpacting>
{
    const float Length = 24, RestTime = 1, Slide = 0.1f, CloseEnough = 0.316f;

    protected override TentacleImpacting? Start(Job j, ref TentacleImpact impact, Entity boss, Vector2 place)
    {
        var way = j.TryGet(boss, out DirectionData direction) && direction.Value != Vector2.Zero
            ? direction.Value : (HeroPos - place).Direction();
        var first = new TentacleImpacting { Timer = impact.DelayTime, AttackCenter = HeroPos.X, From = place, Way = way };
        if (Services.Resources.isParkour)
            Events.Raise(j, new WarningAreaEvent(impact.DelayTime, HeroPos.X));
        else
            Warn(j, place, impact.AttackWidth / 2, impact.DelayTime + impact.DurationTime, way * Length);
        return first;
    }

    /// <summary>How many circles show the ground that is struck.</summary>
    static int Circles(in TentacleImpact impact) => (int)MathF.Round(Length / Math.Max(impact.AttackWidth, 1));
    static Vector2 Circle(in TentacleImpact impact, in TentacleImpacting now, int i) =>
        now.From + now.Way * (impact.AttackWidth * (i + 0.5f));

    protected override void Go(Job j, ref TentacleImpact impact, ref TentacleImpacting now, Entity boss)
    {
        bool isRun = Services.Resources.isParkour;
        if (isRun ? !RunStage(j, impact, now, boss) : !Stage(j, impact, now))
            return;
        switch (now.Stage++)
        {
            case 0:
                now.Timer = impact.DurationTime;
                for (int i = 0; i < Circles(impact) && !isRun; i++)
                    ShowStrike(j, Circle(impact, now, i), impact.AttackWidth / 2);
                break;
            case 1:
                now.Timer = RestTime;
                break;
            default:
                Rest(j, boss);
                break;
        }
    }

    /// <summary>Moves the blow on. True at the end of a stage.</summary>
    bool Stage(Job j, TentacleImpact impact, TentacleImpacting now)
    {
        var center = now.From + now.Way * (Length / 2);
        if (now.Stage == 1 && EcsMath.IsInRect(HeroPos, center, new(impact.AttackWidth, Length), now.Way.Angle()))
            j.Append(Hero, new DamageEvent
            {
                AttackerBullet = j.Self, Damage = impact.Damage, MulByDeltaTime = true, DamageColdDown = 1,
            });
        return now.Timer < 0;
    }

    /// <summary>The boss follows its tentacle to the column and back. One hit ends the strike.</summary>
    bool RunStage(Job j, TentacleImpact impact, TentacleImpacting now, Entity boss)
    {
        if (now.Stage == 1)
        {
            if (MathF.Abs(HeroPos.X - now.AttackCenter) >= impact.AttackWidth / 2 || j.Has<ParkourIgnoreObstacle>(Hero))
                return now.Timer < 0;
            Events.Raise(j, new AttackAreaEvent(impact.BackDistance));
            return true;
        }
        float x = now.Stage == 0 ? now.AttackCenter : 0;
        bool isThere = !j.TryGet(boss, out Translation place) || MathF.Abs(x - place.X) <= CloseEnough;
        if (!isThere)
            j.Set(boss, place with { X = place.X + (x - place.X) * Slide });
        return now.Stage == 0 ? now.Timer < 0 : isThere;
    }
}
