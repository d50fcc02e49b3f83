namespace Vornhald.Battle.Enemies;

/// <summary>In an endless run every creature is born stronger with each loop, and loses what belongs to other loops.</summary>
[All<Enemy, EndlessEnemy>, None<Dead, Destroy>]
sealed class EndlessGrowthSystem : BattleSystem
{
    const int LeastLoops = 6; // the first loops are as fast and as hard as this one
    const float MostImmunity = 0.95f;

    int loop;
    float growth;

    protected override bool Begin()
    {
        loop = Services.EnemySpawn.EndlessLoopRound;
        growth = Battle.Night?.Loops.Growth ?? 1;
        return Services.EnemySpawn.IsEndless;
    }

    bool IsNow(Int2 loops) => loop >= loops.X && (loops.Y == -1 || loop <= loops.Y);

    void ForgetSkills(ref Buf<SkillEntityData> skills)
    {
        for (int i = skills.Count - 1; i >= 0; i--)
        {
            if (skills[i].PartLoopUse && !IsNow(skills[i].UseLoop))
                skills.RemoveSwap(i);
        }
    }

    void ForgetBehaviours(Job j, in Buf<EndlessUnitLogicData> behaviours)
    {
        foreach (EndlessUnitLogicData behaviour in behaviours.Span)
        {
            if (!IsNow(behaviour.UseLoop))
                j.Remove(j.Self, behaviour.UnitLogic);
        }
    }

    void Harden(ref Buf<ImmuneBuffData> immunities)
    {
        foreach (ref ImmuneBuffData immunity in immunities.Span)
            immunity = immunity with { Probability = Math.Max(immunity.Probability, Math.Min(immunity.Probability + 0.2f * loop, MostImmunity)) };
    }

    void Enrich(ref ExpDrop drop) => drop.Count *= 1.5f * loop + 1;

    /// <summary>Makes a shell thicker: it takes stronger hits to break it at once, but never so many weak ones that nobody gets through it.</summary>
    void Thicken(ref Shell shell)
    {
        if (loop == 0)
            return;
        shell.ShellHp *= loop + 1;
        shell.Defence *= loop * loop * loop * 20;
    }

    // These grow with the creature's touch: what it does besides.
    void LoadBomb(ref SelfDestruct bomb, in AttackData attack) => bomb.Damage += MoreDamage(attack);
    void HeatShape(ref EnemyAttackShape shape, in AttackData attack) => shape.Damage += MoreDamage(attack);
    void HeatGround(ref AreaContinuousDamage ground, in AttackData attack) => ground.Damage += MoreDamage(attack);

    float Loops => Math.Max(loop, LeastLoops) * growth;
    float MoreDamage(in AttackData attack) => loop == 0 ? 0 : attack.InitAtk * 0.25f * Loops;

    /// <summary>Makes the creature itself stronger, as the last step: it happens once.</summary>
    void Grow(Job j, ref HPData hp, ref DefenseData defense, ref AttackData attack, ref SpeedData speed, in EndlessEnemy endless)
    {
        j.Remove<EndlessEnemy>(j.Self);
        if (loop == 0)
            return;
        attack.Atk = (attack.Atk + MoreDamage(attack)) * (1 + endless.MoreAtk);
        speed.FixValue.Ratio = (1 + (endless.IgnoreSpeedAdd ? speed.FixValue.Ratio : Loops * 0.15f)) * (1 + endless.MoreSpeed) - 1;
        float bonus = 0;
        for (int i = 1; i <= loop; i++)
        {
            defense.AntiRepulseForce += i + 1;
            hp.Hp.MaxValue.Ratio += (i * i * i * 0.5f + (i <= 4 ? 10 : 20)) * growth;
            bonus += 1500f * i * i * growth;
        }
        hp.Hp.MaxValue.SetValue((hp.Hp.MaxValue.Value + bonus) * (1 + endless.MoreHp));
        hp.Hp.Reset();
    }
}
