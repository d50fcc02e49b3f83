namespace Vornhald.Battle.Enemies;

/// <summary>Spills coins when it is hurt, and what is left when it is killed.</summary>
public struct DropCoinWhenHurt : IUnitLogic
{
    /// <summary>Coins for each hit that hurts more than any before.</summary>
    public int OnceDropNum;
    public int DropTotalNum;
    public Vector2 SpeedRange;
    [Needed] public Parabola Parabola;
    /// <summary>Whether the rest comes in about <see cref="DeadMaxDropCoin"/> larger pieces when it dies.</summary>
    public bool DeadMaxDropCoinLimit;
    public int DeadMaxDropCoin;
    /// <summary>The fewest hit points that it has had; 0 before the first look.</summary>
    public float CurrentHp;
    public int DropSum;
    public float Duration { get; set; }
}

sealed class DropCoinWhenHurtLogicSystem : UnitLogicSystem<DropCoinWhenHurt>
{
    [EvenAtRest, None<Dead, Destroy>]
    void Spill(Job j, ref DropCoinWhenHurt purse, in HPData hp, in LocalToWorld place)
    {
        if (purse.CurrentHp == 0)
            purse.CurrentHp = hp.Hp.MaxValue.Value;
        if (purse.CurrentHp <= hp.Hp.CurrentValue)
            return;
        purse.CurrentHp = hp.Hp.CurrentValue;
        int count = Math.Min(purse.OnceDropNum, purse.DropTotalNum - purse.DropSum);
        Throw(j, purse, place.Position, count, worth: 1);
        if ((purse.DropSum += count) >= purse.DropTotalNum)
            j.Remove<DropCoinWhenHurt>(j.Self);
    }

    [EvenAtRest]
    void Burst(Job j, in DropCoinWhenHurt purse, in Dead dead, in LocalToWorld place)
    {
        j.Remove<DropCoinWhenHurt>(j.Self);
        if (dead.Killer.IsNull)
            return;
        int left = purse.DropTotalNum - purse.DropSum;
        int pieces = purse.DeadMaxDropCoinLimit ? Math.Min(left, purse.DeadMaxDropCoin) : left;
        for (int i = 0; i < pieces; i++) // their worths add up to all that is left
            Throw(j, purse, place.Position, 1, worth: left * (i + 1) / pieces - left * i / pieces, turn: i);
    }

    void Throw(Job j, DropCoinWhenHurt purse, Vector2 place, int count, int worth, int turn = 0)
    {
        var random = Rng.FromIndex(j.Rng().State + (uint)turn);
        for (int i = 0; i < count; i++)
            Particles.TossCoin(j, ref random, place, worth, purse.SpeedRange, purse.Parabola);
    }
}
