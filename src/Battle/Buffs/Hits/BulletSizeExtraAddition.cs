namespace Vornhald.Battle.Buffs;

/// <summary>Shots are larger the more the hero has gained in speed.</summary>
public struct BulletSizeExtraAddition : IBuffData
{
    [Keep] public float ExtraSizeAddition;

    // These change while it lasts.
    public float BackUp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class BulletSizeExtraAdditionBuffSystem : BuffSystem<BulletSizeExtraAddition>
{
    void Grow(Job j, ref BulletSizeExtraAddition buff, ref EquipmentData weapon)
    {
        float own = weapon.BulletSize.BasicValue - buff.BackUp;
        buff.BackUp = j.TryGet(Hero, out SpeedData hero) ? own * hero.DeltaValue * buff.ExtraSizeAddition : 0;
        weapon.BulletSize.BasicValue = own + buff.BackUp;
    }
}
