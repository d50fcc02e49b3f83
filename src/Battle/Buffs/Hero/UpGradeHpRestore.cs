namespace Vornhald.Battle.Buffs;

/// <summary>Each level heals the hero.</summary>
public struct UpGradeHpRestore : IHeroBuff
{
    [Sum] public float RestoreHp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class UpGradeHpRestoreBuffSystem : BuffSystem<UpGradeHpRestore>;
