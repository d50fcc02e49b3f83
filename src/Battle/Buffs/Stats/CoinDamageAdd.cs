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

    /// <summary>Gives the weapon what so many coins are worth, in place of what it had for them before.</summary>
    internal readonly CoinDamageAddState Count(ref EquipmentData weapon, in CoinDamageAddState before, float coins)
    {
        before.Give(ref weapon, -1);
        var now = new CoinDamageAddState
        {
            Speed = SpeedAdd * weapon.BulletSpeed.BasicValue * coins,
            Damage = DamageAdd * weapon.Atk.BasicValue * coins,
            Size = SizeAdd * weapon.BulletSize.BasicValue * MathF.Sqrt(coins),
            BulletCount = (int)(BulletCountAdd * weapon.BulletCount.BasicValue * coins),
        };
        now.Give(ref weapon, 1);
        return now;
    }
}

/// <summary>What the hero's coins add to the weapon's basic values now.</summary>
public struct CoinDamageAddState
{
    public float Speed;
    public float Damage;
    public float Size;
    public int BulletCount;

    internal readonly void Give(ref EquipmentData weapon, int sign)
    {
        weapon.BulletSpeed.BasicValue += sign * Speed;
        weapon.Atk.BasicValue += sign * Damage;
        weapon.BulletSize.BasicValue += sign * Size;
        weapon.BulletCount.BasicValue += sign * BulletCount;
    }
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
        j.TryGet(j.Self, out CoinDamageAddState last);
        j.Put(j.Self, buff.Count(ref weapon, last, coins));
    }

    [None<CoinDamageAdd>]
    void End(Job j, in CoinDamageAddState state, ref EquipmentData weapon)
    {
        state.Give(ref weapon, -1);
        j.Remove<CoinDamageAddState>(j.Self);
    }
}
