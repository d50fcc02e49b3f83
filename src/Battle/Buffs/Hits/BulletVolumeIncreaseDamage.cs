namespace Vornhald.Battle.Buffs;

/// <summary>Large shots hit harder.</summary>
[Keep]
public struct BulletVolumeIncreaseDamage : IBuffData
{
    public float IncreaseDamageRatio;
    /// <summary>The size from which it no longer rises.</summary>
    public float MaxVolume;

    // These change while it lasts.
    public float IncreasedRatio;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class BulletVolumeIncreaseDamageBuffSystem : BuffSystem<BulletVolumeIncreaseDamage>
{
    void Strengthen(ref BulletVolumeIncreaseDamage buff, ref EquipmentData shot)
    {
        float share = (shot.BulletSize.Value - 1) / (buff.MaxVolume - 1);
        share = share < 0 ? 0 : share < 1 ? share : 1; // all of it also where it begins at the full size, which is 0 / 0
        shot.Atk.NoMore(buff.IncreasedRatio);
        buff.IncreasedRatio = share * buff.IncreaseDamageRatio;
        shot.Atk.More(buff.IncreasedRatio);
    }
}
