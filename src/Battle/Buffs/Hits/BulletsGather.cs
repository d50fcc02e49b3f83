namespace Vornhald.Battle.Buffs;

/// <summary>The weapon fires one growing shot instead of many.</summary>
public struct BulletsGather : IBuffData
{
    public float DamageRatio;
    public float SpeedRatio;
    /// <summary>Whether shots for which it can't grow any more make it stronger instead.</summary>
    public bool MaxSizeAddDamage;
    /// <summary>Ratio.</summary>
    [Max] public float MaxSize;

    // These change while it lasts.
    /// <summary>How many shots are in the one.</summary>
    public int CurrentBulletCount;

    /// <summary>So many shots have room in the one until it no longer grows.</summary>
    internal readonly float Room => (1 + MaxSize) * (1 + MaxSize);
    /// <summary>How many times as hard as one of the many it hits.</summary>
    internal readonly float Weight => CurrentBulletCount == 0 ? 1
        : (1 + DamageRatio) * (MaxSizeAddDamage ? Math.Max(CurrentBulletCount, Room) / Room : 1);

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The weapon has been given its speed and strength.</summary>
public struct BulletsGatherState;

[After<ScatteringBuffSystem>] // gathers what that adds before it can be fired
sealed class BulletsGatherBuffSystem : BuffSystem<BulletsGather>
{
    /// <summary>
    /// Begins to gather. The weapon makes another shot of all, so its damage counts for the whole, and other parts do beside it what
    /// they do anywhere.
    /// </summary>
    [None<BulletsGatherState>]
    void Start(Job j, ref BulletsGather buff, ref EquipmentData weapon)
    {
        buff.CurrentBulletCount = 1;
        weapon.BulletSpeed.ModifyRatio(buff.SpeedRatio);
        weapon.Atk.More(buff.DamageRatio);
        j.Add<BulletsGatherState>(j.Self);
    }

    void Gather(ref BulletsGather buff, ref EquipmentData weapon)
    {
        int before = buff.CurrentBulletCount, now = Math.Max(1, weapon.BulletCount.Whole); // fewer again when what gave more for a while ends
        weapon.BulletCount.CountAsOne();
        if (now == before)
            return;
        buff.CurrentBulletCount = now;
        float most = buff.Room;
        weapon.BulletSize.ModifyRatio(MathF.Sqrt(Math.Min(now, most)) - MathF.Sqrt(Math.Min(before, most)));
        if (buff.MaxSizeAddDamage)
            weapon.Atk.More(Math.Max(now, most) / Math.Max(before, most) - 1);
    }
}
