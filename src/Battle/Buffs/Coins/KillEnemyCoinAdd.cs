namespace Vornhald.Battle.Buffs;

/// <summary>Coins are worth more after kills.</summary>
public struct KillEnemyCoinAdd : IBuffData
{
    [Sum] public float PerAddition;
    /// <summary>Seconds for which a kill counts.</summary>
    [Max] public float Duration;

    // These change while it lasts.
    public float TotalAddition;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>A kill that still counts.</summary>
public struct KillEnemyCoinAddCounterData { public float Timer; }

sealed class KillEnemyCoinAddBuffSystem : BuffSystem<KillEnemyCoinAdd>
{
    const int Most = 100;

    [All<KillEnemyCoinAdd>, None<Buf<KillEnemyCoinAddCounterData>>]
    void Prepare(Job j) => j.Add<Buf<KillEnemyCoinAddCounterData>>(j.Self);

    void Count(ref KillEnemyCoinAdd buff, ref Buf<KillEnemyCoinAddCounterData> kills, in KillData weapon)
    {
        for (int i = kills.Count - 1; i >= 0; i--)
        {
            if ((kills[i].Timer -= Dt) <= 0)
                kills.RemoveSwap(i);
        }
        for (int i = 0; i < weapon.KillPerFrame && kills.Count < Most; i++)
            kills.Add(new KillEnemyCoinAddCounterData { Timer = buff.Duration });
        buff.TotalAddition = buff.PerAddition * kills.Count;
    }
}
