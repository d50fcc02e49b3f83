namespace Vornhald.Battle.Enemies;

/// <summary>Leaps up the map, and from there strikes all the way down.</summary>
public struct SuddenStrike : IUnitLogic
{
    /// <summary>Damage a second from each circle that the hero stands in.</summary>
    public float Damage;
    [Needed] public float DamageRadius;
    public float PrepareTime;
    public float DashForwardTime;
    public float DashForwardSpeed;
    public float AttackTime;
    /// <summary>The topmost circle.</summary>
    public Vector2 DamagePos;
    public float Duration { get; set; }
}

/// <summary>A strike that is under way: it winds up, leaps, strikes.</summary>
public struct SuddenStriking : ISkillStage
{
    public int Stage { get; set; }
    public float Timer { get; set; }
}

sealed class SuddenStrikeLogicSystem : SkillStages<SuddenStrike, SuddenStriking>
{
    const float Length = 44;

    protected override SuddenStriking? Start(Job j, ref SuddenStrike strike, Entity boss, Vector2 place)
    {
        Vector2 leap = Vector2.UnitY * (strike.DashForwardSpeed * strike.DashForwardTime);
        Vector2 landing = j.Has<IgnoreObstacles>(boss) ? place + leap : Map.Reach(place, leap, isPlayer: false);
        strike.DamagePos = PlaceOf(j, boss, landing, static shadow => shadow.SuddenStrikePos);
        for (int i = 0; i < Circles(strike); i++)
            Warn(j, Circle(strike, i), strike.DamageRadius, strike.PrepareTime + strike.DashForwardTime + strike.AttackTime);
        return new() { Timer = strike.PrepareTime };
    }

    static int Circles(in SuddenStrike strike) => (int)MathF.Ceiling(Length / Math.Max(strike.DamageRadius, 1));

    /// <summary>Where the circles lie that show the ground to be struck, farther and farther apart.</summary>
    static Vector2 Circle(in SuddenStrike strike, int i) => strike.DamagePos - Vector2.UnitY * (i * (i + 1) / 2);

    protected override void Go(Job j, ref SuddenStrike strike, ref SuddenStriking now, Entity boss)
    {
        switch (now.Stage)
        {
            case 0 when now.Timer < 0:
                (now.Stage, now.Timer) = (1, strike.DashForwardTime);
                break;

            case 1 when j.TryGet(boss, out Translation place):
                var step = Vector2.UnitY * (strike.DashForwardSpeed * Dt);
                place.XY = j.Has<IgnoreObstacles>(boss) ? place.XY + step : Map.Walk(place.XY, step, isPlayer: false);
                j.Set(boss, place);
                if (now.Timer >= 0)
                    return;
                (now.Stage, now.Timer) = (2, strike.AttackTime); // where the ground is red, even if he was pushed aside
                for (int i = 0; i < Circles(strike); i++)
                    ShowStrike(j, Circle(strike, i), strike.DamageRadius);
                break;

            case 2:
                for (int i = 0; i < Circles(strike); i++)
                {
                    if (Vector2.Distance(HeroPos, Circle(strike, i)) < strike.DamageRadius)
                        HurtHero(j, strike.Damage, bySecond: true);
                }
                if (now.Timer < 0)
                    Rest(j, boss);
                break;
        }
    }
}
