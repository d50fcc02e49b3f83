namespace Vornhald.Battle.Buffs;

/// <summary>Enemies that are hit throw coins.</summary>
public struct DamageDropCoin : IBuffData
{
    /// <summary>Seconds that an enemy has for it.</summary>
    [Keep] public float Duration;
    /// <summary>A coin is worth less than this.</summary>
    [Keep] public int DropCoinSingleValue;
    [Sum] public float Prob;
    [Keep] public Vector2 SpeedRange;
    [Keep, Needed] public Parabola Parabola;

    // These change while it lasts.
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

/// <summary>How many coins the hits of a weapon may bring before they pause.</summary>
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

sealed class DamageDropCoinBuffSystem : BuffSystem<DamageDropCoin>
{
    void Pace(Job j, ref DamageDropCoinCollect budget)
    {
        if (!budget.Init)
            (budget.Init, budget.Enable) = (true, true);
        budget.Timer += Dt;
        Rng random = j.Rng();
        Int2 most = budget.SingleCoinDropCountRange;
        if (budget.Enable && budget.CoinDropCount >= random.NextInt(most.X, Math.Max(most.Y, most.X + 1)))
            budget.ResetData(false);
        if (budget.Timer > random.NextFloat(budget.SingleCoinDropCountLimitTime.X, budget.SingleCoinDropCountLimitTime.Y))
            budget.ResetData(true);
    }

    void Mark(Job j, in DamageDropCoin buff, in EquipmentLogicData bullet, in Buf<CollisionEvent> contacts)
    {
        if (contacts.Count == 0 || !j.TryGet(bullet.EquipmentEntity, out DamageDropCoinCollect budget) || !budget.Enable)
            return;
        Rng random = j.Rng();
        int before = budget.CoinDropCount;
        foreach (CollisionEvent contact in contacts.Span)
        {
            if (!random.Chance(buff.Prob))
                break;
            int worth = Math.Max(1, random.NextInt(buff.DropCoinSingleValue));
            if (budget.CoinDropCount + worth > budget.SingleCoinDropCountRange.Y)
            {
                budget.CoinDropCount = budget.SingleCoinDropCountRange.Y;
                break;
            }
            budget.CoinDropCount += worth;
            if (j.Has<Enemy>(contact.Other) && !j.Has<DamageDropCoin>(contact.Other))
                j.Put(contact.Other, buff with { DropCoinCount = worth, Time = buff.Duration });
        }
        if (budget.CoinDropCount != before)
            j.Set(bullet.EquipmentEntity, budget);
    }

    [All<Enemy>]
    void Drop(Job j, ref DamageDropCoin buff, in Buf<DamageEvent> hits, in LocalToWorld place)
    {
        if (buff.Init || hits.Count == 0 || Dt == 0)
            return;
        buff.Init = true;
        Rng random = j.Rng();
        Particles.TossCoin(j, ref random, place.Position, buff.DropCoinCount, buff.SpeedRange, buff.Parabola);
    }
}
