namespace Vornhald.Battle.Buffs;

/// <summary>Machines appear near the hero that throw coins.</summary>
[FormerKind("CreatCoinMachineVariable")]
public struct CreateCoinMachine : IHeroBuff
{
    public CoinMachinData MachinData;
    public Vector2 DistanceRange;
    public Vector2 AngleRange;
    public float CoinMachineInterval;
    /// <summary>Coins at a time.</summary>
    public Vector2 CoinCntRange;
    /// <summary>Seconds from one coin to the next.</summary>
    public Vector2 MultiCoinInterval;
    /// <summary>Seconds from one series to the next.</summary>
    public Vector2 CoinIntervalRange;

    // These change while it lasts.
    /// <summary>Seconds until the next machine.</summary>
    [GoesOn] public float Timer;
    /// <summary>The timer runs in this battle, and not just in the one that was interrupted.</summary>
    public bool HasBegun;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class CreateCoinMachineSystem : BuffSystem<CreateCoinMachine>
{
    /// <summary>When a night goes on, the machine that stood there does, too, for the rest of its time.</summary>
    [All<Player>]
    void SetUp(Job j, ref CreateCoinMachine buff)
    {
        if (Dt == 0) // the hero of an interrupted night has his timer back only when all else is there
            return;
        float rest = buff.HasBegun ? 0 : buff.MachinData.Duration - (buff.CoinMachineInterval - buff.Timer);
        buff.HasBegun = true;
        if ((buff.Timer -= Dt) <= 0)
        {
            buff.Timer = buff.CoinMachineInterval;
            Events.Raise(j, new CreateCoinMachineEvent(buff));
        }
        else if (rest > 0)
        {
            Events.Raise(j, new CreateCoinMachineEvent(buff with { MachinData = buff.MachinData with { Duration = rest } }));
        }
    }
}
