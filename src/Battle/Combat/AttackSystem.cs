namespace Vornhald.Battle.Combat;

/// <summary>Creatures hurt the hero by being near him.</summary>
[All<Enemy>, None<Dead, Destroy, Freeze>]
sealed class AttackSystem : CombatSystem
{
    float longer;
    Vector2 heroLook;
    BackwardDefense backDefense;
    /// <summary>A decoy stands in for the hero.</summary>
    bool hasDecoy;
    bool guardsBack;

    protected override bool Begin()
    {
        base.Begin();
        longer = Services.EnemySpawn.LiquorData.EnemyAttackRangeAddRatio;
        heroLook = Services.Control.LastJoyStickValue;
        guardsBack = World.TryGet(Hero, out backDefense);
        hasDecoy = Services.CenterControlComponent.IsSubstituteProp;
        return Dt > 0 && World.Has<LocalToWorld>(Hero); // even a hit of no time would calm him down
    }

    void AttackLogic(Job j, in AttackData attack, in Translation place)
    {
        if (hasDecoy || !Reaches(attack, place.XY))
            return;
        float damage = new DamageFactors { Defense = guardsBack && IsOnHeroBack(place.XY) ? backDefense.Defense : 0 }.Apply(attack.Touch);
        if (damage > 0)
            Hit(j, damage);
    }

    void AttackOffsetLogic(Job j, in AttackData attack, in AttackOffset beside, in Translation place)
    {
        var offset = beside.Offset;
        if (beside.RotateWithEntity && j.TryGet(j.Self, out Rotation rotation))
            offset *= EcsMath.ToVector(rotation.Angle);
        if (Reaches(attack, place.XY + offset))
            Hit(j, attack.Touch);
    }

    [None<Dizziness>]
    void HandOverBuffs(Job j, in AttackData attack, ref AddBuffToPlayer timing, in Translation place)
    {
        if (timing.SafeCountDown > 0)
        {
            timing.SafeCountDown -= Dt;
            return;
        }
        if ((timing.Timer -= Dt) > 0 || !Reaches(attack, place.XY)) // nobody misses his turn on the way
            return;
        timing.Timer = timing.ColdDown;
        BuffHandOver.ToHero(j, Hero);
    }

    bool Reaches(in AttackData attack, Vector2 from) => attack.Reaches(HeroPos - from, longer);

    bool IsOnHeroBack(Vector2 enemy)
    {
        var away = enemy - HeroPos;
        return away.Length() >= backDefense.OffSet && Vector2.Dot(-heroLook, away) >= 0;
    }

    void Hit(Job j, float damage) =>
        j.Append(Hero, new DamageEvent { Attacker = j.Self, Damage = damage, MulByDeltaTime = true });
}
