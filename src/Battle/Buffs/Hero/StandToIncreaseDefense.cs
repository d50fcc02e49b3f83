namespace Vornhald.Battle.Buffs;

/// <summary>The hero's defense is better while he stands.</summary>
public struct StandToIncreaseDefense : IHeroBuff
{
    [Sum] public float Ratio;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class StandToIncreaseDefenseBuffSystem : BuffSystem<StandToIncreaseDefense>
{
    void Defend(in StandToIncreaseDefense buff, ref DefenseData defense) =>
        defense.StandToIncreaseDefenseValue = Battle.HeroStands() ? buff.Ratio : 0;

    /// <summary>Takes back what is left of the defence when the buff is over.</summary>
    [All<Player>, None<StandToIncreaseDefense>]
    void Stop(ref DefenseData defense) => defense.StandToIncreaseDefenseValue = 0;
}
