namespace Vornhald.Battle.Buffs;

/// <summary>Heals the hero at each new level.</summary>
public struct UpGradeHpRestore : IHeroBuff
{
    [Sum] public float RestoreHp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class UpGradeHpRestoreBuffSystem : BuffSystem<UpGradeHpRestore>;
