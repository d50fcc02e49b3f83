namespace Vornhald.Battle.Director;

/// <summary>
/// What holds for all waves of a tide, however they are written: a strong hero doesn't wait for his crowd, and the end is the
/// worst of it. More creatures leave no more experience than those who are written.
/// </summary>
static class Crowds
{
    /// <summary>The seconds from which to which a crowd is measured: the strongest begin with as many creatures as others meet then.</summary>
    const float ThirdMinute = 120, FourthMinute = 180;
    /// <summary>The share of the crowd before them that comes with the boss, and for how long it does.</summary>
    const float BossShare = 0.5f, BossSeconds = 600;

    /// <summary>
    /// How hard the hero hits, and how much he can take: from 0 for a beginner to 1. A month makes half of that of the first
    /// one, and all of the best.
    /// </summary>
    public static float Strength(BattleContext battle)
    {
        const float Beginner = 100, Strongest = 270;
        World world = battle.World;
        if (!world.TryGet(battle.Hero, out HPData hp))
            return 0;
        float weapon = WeaponStrength.Of(world, battle.Gains.DefaultWeaponEntity);
        return Math.Clamp((hp.Hp.MaxValue.Value * weapon - Beginner) / (Strongest - Beginner), 0, 1);
    }

    /// <param name="strength">How strong the hero is, from 0 for a beginner to 1.</param>
    public static EnemyGroupConfig For(EnemyGroupConfigAsset waves, int round, float strength)
    {
        List<EnemyGroupConfig> rounds = waves.EnemyGroupConfigs;
        EnemyGroupConfig own = rounds[round];
        if (round > 0 && round == rounds.Count - 1 && own.EnemySubGroupConfigs.Exists(static group => group.WaitAllDead))
            return own.With(Math.Max(Pace(own), BossShare * Pace(rounds[round - 1])), BossSeconds);
        if (strength <= 0 || rounds.Take(round + 1).Sum(static one => one.MaxTime) > ThirdMinute)
            return own;
        return own.With(float.Lerp(Pace(own), Math.Max(Pace(own), PaceOfThirdMinute(rounds)), Math.Min(strength, 1)));
    }

    /// <summary>Creatures a second.</summary>
    static float Pace(EnemyGroupConfig round) => round.MaxTime > 0 ? round.EnemySubGroupConfigs.Sum(static group => group.TotalCount) / round.MaxTime : 0;

    static float PaceOfThirdMinute(List<EnemyGroupConfig> rounds)
    {
        float start = 0, creatures = 0;
        foreach (EnemyGroupConfig round in rounds)
        {
            float end = start + round.MaxTime;
            creatures += Pace(round) * Math.Max(0, Math.Min(end, FourthMinute) - Math.Max(start, ThirdMinute));
            start = end;
        }
        return creatures / (FourthMinute - ThirdMinute);
    }
}
