namespace Vornhald.Battle.Buffs;

/// <summary>The weapon fires one growing shot instead of many.</summary>
public struct BulletsGather : IBuffData
{
    public float DamageRatio;
    public float SpeedRatio;
    /// <summary>Once it can't grow any more, it gets stronger instead.</summary>
    public bool MaxSizeAddDamage;
    /// <summary>Ratio.</summary>
    [Max] public float MaxSize;

    // While it lasts.
    public int CurrentBulletCount;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The weapon has been given its speed and strength.</summary>
public struct BulletsGatherState;

[After<ScatteringBuffSystem>] // gathers what that adds before it can be fired
sealed class BulletsGatherBuffSystem : BuffSystem<BulletsGather>
{
    [None<BulletsGatherState>]
    void Start(Job j, ref BulletsGather buff, ref EquipmentData weapon)
    {
        buff.CurrentBulletCount = 1;
        weapon.BulletSpeed.ModifyRatio(buff.SpeedRatio);
        weapon.Atk.ModifyRatio(buff.DamageRatio);
        j.Add<BulletsGatherState>(j.Self);
    }

    void Gather(ref BulletsGather buff, ref EquipmentData weapon)
    {
        int count = weapon.BulletCount.Value, before = buff.CurrentBulletCount;
        if (count < 1)
            weapon.BulletCount = new IntNumeric(1); // what gave more for a while takes it back, but it has been gathered
        if (count < 2)
            return;
        weapon.BulletSize.ModifyRatio(MathF.Sqrt(before + count - 1) - MathF.Sqrt(before));
        if (weapon.BulletSize.Ratio > buff.MaxSize)
        {
            weapon.BulletSize.Ratio = buff.MaxSize;
            if (buff.MaxSizeAddDamage)
                weapon.Atk.ModifyRatio((count - 1f) / before);
        }
        weapon.BulletCount = new IntNumeric(1);
        buff.CurrentBulletCount++;
    }
}
