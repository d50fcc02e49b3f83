namespace Vornhald.Battle.Buffs;

/// <summary>Kills in a frenzy heal the hero.</summary>
public struct WildHarvest : IBuffData
{
    [Sum] public float healHpValue;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class WildHarvestBuffSystem : BuffSystem<WildHarvest>
{
    void Heal(Job j, in WildHarvest buff, in KillData kills)
    {
        if (kills.KillPerFrame > 0 && j.Has<FanaticismStatus>(Hero))
            j.Append(Hero, new RestoreHpEvent(buff.healHpValue * kills.KillPerFrame, RestoreType.LeechLife));
    }
}
