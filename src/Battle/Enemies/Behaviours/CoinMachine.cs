namespace Vornhald.Battle.Enemies;

/// <summary>Throws coins, some at a time, as often as the hero's buff says.</summary>
[FormerKind("CoinMachineLogicVariable")]
public struct CoinMachinData : IUnitLogic
{
    /// <summary>The picture of the machine.</summary>
    public ParticleParam CoinMachine;
    /// <summary>The speed of the coins.</summary>
    public Vector2 SpeedRange;
    [Needed] public Parabola Parabola;

    // These change while it stands.
    /// <summary>Seconds until the next coin.</summary>
    public float Timer;
    /// <summary>Coins left of the series.</summary>
    public int CurCoinCnt;

    public float Duration { get; set; }
}

sealed class CoinMachineSystem : UnitLogicSystem<CoinMachinData>
{
    [None<Dead, Destroy>]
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
        Particles.TossCoin(j, ref random, place.Position, worth: 1, machine.SpeedRange, machine.Parabola);
    }
}
