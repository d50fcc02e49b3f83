namespace Vornhald.Battle.Buffs;

/// <summary>The weapon reaches farther while the hero moves.</summary>
[Keep]
public struct MoveToIncreaseAttackRange : IBuffData
{
    public float IncreaseRangeRatio;

    // These change while it lasts.
    public float IncreasedRatio;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class MoveToIncreaseAttackRangeBuffSystem : BuffSystem<MoveToIncreaseAttackRange>
{
    void Reach(ref MoveToIncreaseAttackRange buff, ref EquipmentData weapon)
    {
        float step = buff.IncreaseRangeRatio * Dt;
        float next = Math.Clamp(buff.IncreasedRatio + (Battle.HeroStands() ? -step : step), 0, buff.IncreaseRangeRatio);
        weapon.BulletRange.ModifyRatio(next - buff.IncreasedRatio);
        buff.IncreasedRatio = next;
    }
}
