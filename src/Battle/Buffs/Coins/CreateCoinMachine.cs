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
    [GoesOn] public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class CreateCoinMachineSystem : BuffSystem<CreateCoinMachine>
{
    [All<Player>]
    void SetUp(Job j, ref CreateCoinMachine buff)
    {
        if ((buff.Timer -= Dt) > 0)
            return;
        buff.Timer = buff.CoinMachineInterval;
        Events.Raise(j, new CreateCoinMachineEvent(buff));
    }
}
