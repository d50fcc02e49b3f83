namespace Vornhald.Battle.Buffs;

/// <summary>The weapon is better the more coins the hero has. Each value is a part of its basic one for a coin.</summary>
public struct CoinDamageAdd : IBuffData
{
    [Sum] public float SpeedAdd;
    [Sum] public float DamageAdd;
    /// <summary>How much the root of the coins adds.</summary>
    [Sum] public float SizeAdd;
    [Sum] public float BulletCountAdd;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>What the hero's coins add to the weapon's basic values now.</summary>
public struct CoinDamageAddState
{
    public float Speed;
    public float Damage;
    public float Size;
    public int BulletCount;
}

sealed class CoinDamageAddBuffSystem : BuffSystem<CoinDamageAdd>
{
    float coins;

    protected override bool Begin()
    {
        coins = Services.CenterControlComponent.Coin;
        return base.Begin();
    }

    void Count(Job j, in CoinDamageAdd buff, ref EquipmentData weapon)
    {
        if (j.TryGet(j.Self, out CoinDamageAddState last))
            Add(ref weapon, last, -1);
        var state = new CoinDamageAddState
        {
            Speed = buff.SpeedAdd * weapon.BulletSpeed.BasicValue * coins,
            Damage = buff.DamageAdd * weapon.Atk.BasicValue * coins,
            Size = buff.SizeAdd * weapon.BulletSize.BasicValue * MathF.Sqrt(coins),
            BulletCount = (int)(buff.BulletCountAdd * weapon.BulletCount.BasicValue * coins),
        };
        Add(ref weapon, state, 1);
        j.Put(j.Self, state);
    }

    [None<CoinDamageAdd>]
    void End(Job j, in CoinDamageAddState state, ref EquipmentData weapon)
    {
        Add(ref weapon, state, -1);
        j.Remove<CoinDamageAddState>(j.Self);
    }

    static void Add(ref EquipmentData weapon, in CoinDamageAddState state, int sign)
    {
        weapon.BulletSpeed.BasicValue += sign * state.Speed;
        weapon.Atk.BasicValue += sign * state.Damage;
        weapon.BulletSize.BasicValue += sign * state.Size;
        weapon.BulletCount.BasicValue += sign * state.BulletCount;
    }
}
