namespace Vornhald.Battle.Buffs;

/// <summary>Enemies that are hit throw coins.</summary>
public struct DamageDropCoin : IBuffData
{
    /// <summary>Seconds an enemy has for it.</summary>
    [Keep] public float Duration;
    /// <summary>A coin is worth less than this.</summary>
    [Keep] public int DropCoinSingleValue;
    public float Prob;
    [Keep] public Vector2 SpeedRange;
    [Keep] public Parabola Parabola;

    // While it lasts.
    public bool Init;
    public int DropCoinCount;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class DamageDropCoinBuffVariable : BuffVariable<DamageDropCoin>
{
    public Int2 SingleCoinDropCountRange;
    public Vector2 SingleCoinDropCountLimitTime;

    public override void AddBulletBuff(World world, Entity weapon)
    {
        if (!world.Has<DamageDropCoinCollect>(weapon))
        {
            world.Put(weapon, new DamageDropCoinCollect
            {
                SingleCoinDropCountRange = SingleCoinDropCountRange,
                SingleCoinDropCountLimitTime = SingleCoinDropCountLimitTime,
                Enable = true,
            });
        }
        base.AddBulletBuff(world, weapon);
    }
}

/// <summary>On a weapon: how many coins its hits may bring before they pause.</summary>
public struct DamageDropCoinCollect
{
    /// <summary>Coins after which they pause.</summary>
    public Int2 SingleCoinDropCountRange;
    /// <summary>Seconds until they go on.</summary>
    public Vector2 SingleCoinDropCountLimitTime;
    public bool Init;
    public int CoinDropCount;
    public float Timer;
    public bool Enable;

    public void ResetData(bool enable)
    {
        (CoinDropCount, Timer) = (0, 0);
        Enable = enable;
    }
}
