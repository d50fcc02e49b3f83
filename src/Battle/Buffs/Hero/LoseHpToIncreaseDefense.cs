namespace Vornhald.Battle.Buffs;

/// <summary>The hero's defense rises as he loses hit points.</summary>
public struct LoseHpToIncreaseDefense : IHeroBuff
{
    /// <summary>How much more defence he would have without any hit points.</summary>
    [Sum] public float Ratio;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class LoseHpToIncreaseDefenseBuffSystem : BuffSystem<LoseHpToIncreaseDefense>
{
    void Defend(in LoseHpToIncreaseDefense buff, ref DefenseData defense, in HPData hp) =>
        defense.LoseHpToIncreaseDefenseValue = Math.Max(0, buff.Ratio * (1 - hp.Hp.FillAmount));

    /// <summary>Takes back what is left of the defence when the buff is over.</summary>
    [All<Player>, None<LoseHpToIncreaseDefense>]
    void Stop(ref DefenseData defense) => defense.LoseHpToIncreaseDefenseValue = 0;
}
