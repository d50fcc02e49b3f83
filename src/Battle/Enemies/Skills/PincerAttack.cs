namespace Vornhald.Battle.Enemies;

/// <summary>Opens over a place ahead of the boss. Whoever is still there when it snaps is held, and meets what the boss calls.</summary>
public struct PincerAttack : IUnitLogic
{
    public float Damage;
    /// <summary>Where the pincers are, seen from the boss, up being where it looks.</summary>
    public Vector2 PincerAttackOffset;
    [Needed] public float PincerAttackRadius;
    public float PrepareTime;
    /// <summary>Seconds until the called come; the hero is held a little longer.</summary>
    public float ImprisonTime;
    /// <summary>Seconds that the boss needs to get over a miss.</summary>
    public float FailedTime;
    public float Duration { get; set; }
}

/// <summary>An attack that is under way: it aims, winds up, holds, lets go, rests; or it has missed.</summary>
public struct PincerAttacking : ISkillStage
{
    public const int Missed = 5;

    public int Stage { get; set; }
    public float Timer { get; set; }
    public Vector2 Pincer;
}

sealed class PincerAttackLogicSystem : SkillStages<PincerAttack, PincerAttacking>
{
    const float Aims = 0.8f, HoldsOn = 1.8f, Never = 99;

    protected override PincerAttacking? Start(Job j, ref PincerAttack attack, Entity boss, Vector2 place)
    {
        if (!j.Has<Leviathan>(boss) || !j.TryGet(boss, out DirectionData direction) || !j.Has<ColliderShape2D>(Hero))
            return null;
        var pincer = place + attack.PincerAttackOffset.Rotate(direction.Value.Angle());
        Warn(j, pincer, attack.PincerAttackRadius, Aims + attack.PrepareTime);
        Call(j, Never);
        return new() { Timer = Aims, Pincer = pincer };
    }

    /// <summary>Sets when the creatures come that the attack brings.</summary>
    static void Call(Job j, float seconds)
    {
        if (j.Has<SpawnUnit>(j.Self))
            j.Own<SpawnUnit>().Timer = seconds;
    }

    /// <summary>Whether the pincer gets hold of a corner of the hero.</summary>
    bool Reaches(Vector2 pincer, float radius, ColliderShape2D hero)
    {
        var half = hero.ShapeType == ShapeType.Circle ? new(hero.Radius) : hero.Size / 2;
        foreach (var side in (ReadOnlySpan<Vector2>)[new(1, 1), new(1, -1), new(-1, 1), new(-1, -1)])
        {
            if (Vector2.Distance(pincer, HeroPos + hero.Center + half * side) <= radius)
                return true;
        }
        return false;
    }

    protected override void Go(Job j, ref PincerAttack attack, ref PincerAttacking now, Entity boss)
    {
        if (now.Timer >= 0)
            return;
        switch (now.Stage++)
        {
            case 0:
                bool lands = j.TryGet(Hero, out ColliderShape2D hero) && Reaches(now.Pincer, attack.PincerAttackRadius, hero);
                if (j.TryGet(boss, out Leviathan mind))
                    j.Set(boss, mind with
                    {
                        PincerAttackCount = mind.PincerAttackCount + 1,
                        PincerAttackSuccess = mind.PincerAttackSuccess || lands,
                    });
                now.Timer = lands ? attack.PrepareTime : attack.FailedTime;
                if (lands)
                    Call(j, attack.PrepareTime + attack.ImprisonTime);
                else
                    now.Stage = PincerAttacking.Missed;
                break;
            case 1:
                now.Timer = attack.ImprisonTime;
                HurtHero(j, attack.Damage, bySecond: false);
                Hold(j, attack.ImprisonTime + HoldsOn + 1);
                break;
            case 2:
                now.Timer = HoldsOn;
                break;
            case 3:
                now.Timer = j.TryGet(j.Self, out SpawnUnit called) ? called.Duration - HoldsOn : 0;
                j.Remove<Imprison>(Hero);
                break;
            default:
                Rest(j, boss);
                break;
        }
    }
}
