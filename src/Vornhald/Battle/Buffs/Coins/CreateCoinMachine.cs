namespace Vornhald.Battle.Buffs;

/// <summary>Machines appear near the hero that throw coins.</summary>
public struct CreateCoinMachine : IBuffData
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

    // While it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class CreatCoinMachineVariable : BuffVariable<CreateCoinMachine>;

/// <summary>Throws coins until its time is up.</summary>
public struct CoinMachinData
{
    public ParticleParam CoinMachine;
    public float Duration;
    /// <summary>Of the coins.</summary>
    public Vector2 SpeedRange;
    public Parabola Parabola;

    // While it stands.
    /// <summary>Seconds until the next coin.</summary>
    public float Timer;
    /// <summary>Coins left of the series.</summary>
    public int CurCoinCnt;
}

sealed class CreatCoinMachineSystem : BuffSystem<CreateCoinMachine>
{
    const float CoinScale = 1.5f;

    [All<Player>]
    void SetUp(Job j, ref CreateCoinMachine buff)
    {
        if ((buff.Timer -= Dt) > 0)
            return;
        buff.Timer = buff.CoinMachineInterval;
        Events.Raise(j, new CreatCoinMachineEvent(buff));
    }

    [None<Destroy>]
    void Throw(Job j, ref CoinMachinData machine, in LocalToWorld place)
    {
        if ((machine.Timer -= Dt) > 0 || !j.TryGet(Hero, out CreateCoinMachine buff))
            return;
        Rng random = j.Rng();
        if (machine.CurCoinCnt == 0)
        {
            machine.CurCoinCnt = (int)random.NextFloat(buff.CoinCntRange.X, buff.CoinCntRange.Y + 1);
            machine.Timer = random.NextFloat(buff.CoinIntervalRange.X, buff.CoinIntervalRange.Y);
            return;
        }
        machine.CurCoinCnt--;
        machine.Timer = random.NextFloat(buff.MultiCoinInterval.X, buff.MultiCoinInterval.Y);
        Entity coin = Particles.CreatePickup(j, (int)SpriteSheetParticleValue.Coin, place.Position, new Coin { Count = 1 }, picked: false, CoinScale);
        j.Put(coin, new DirectionData { Value = EcsMath.ToVector(random.NextFloat(MathF.Tau)) });
        j.Put(coin, new SpeedData { BasicValue = random.NextFloat(machine.SpeedRange.X, machine.SpeedRange.Y) });
        j.Put(coin, machine.Parabola with { Time = MathUtility.Infinity });
    }
}
