namespace Vornhald.Battle.Progression;

/// <summary>What the hero has agreed on with the stores of an endless run.</summary>
public sealed class EndlessDeals
{
    public const int MostContracts = 3, LeastStake = 5000;

    /// <summary>Purchases of each kind of prop.</summary>
    public Dictionary<Guid, int> Bought { get; private set; } = [];

    /// <summary>All his coins are staked on the coming round: whatever he earns in it counts twice.</summary>
    public bool HasSignHuntingContract { get; private set; }
    public int SignedHuntingContractCount { get; private set; }
    public int Stake { get; private set; }

    public bool CanSign(float coins) => !HasSignHuntingContract && SignedHuntingContractCount < MostContracts && coins >= LeastStake;

    public void Sign(OuterSystem.PlayerControllerSystem gains)
    {
        (HasSignHuntingContract, Stake) = (true, (int)gains.Coin);
        SignedHuntingContractCount++;
        gains.ModifyCoinWithOutAddition(-Stake);
    }

    public void Record(BattleSnapshot snapshot)
    {
        (snapshot.m_HasSignHuntingContract, snapshot.m_SignedHuntingContractCount) = (HasSignHuntingContract, SignedHuntingContractCount);
        (snapshot.m_SingContractCoin, snapshot.m_EndLessStorePropLimit) = (Stake, Bought);
    }

    public void Receive(BattleSnapshot snapshot)
    {
        (HasSignHuntingContract, SignedHuntingContractCount) = (snapshot.m_HasSignHuntingContract, snapshot.m_SignedHuntingContractCount);
        (Stake, Bought) = (snapshot.m_SingContractCoin, snapshot.m_EndLessStorePropLimit);
    }

    /// <summary>Stake and winnings.</summary>
    public (int Stake, int Earned) Settle(OuterSystem.PlayerControllerSystem gains)
    {
        (int stake, int earned) = (Stake, (int)gains.Coin);
        (HasSignHuntingContract, Stake) = (false, 0);
        gains.ModifyCoinWithOutAddition(stake + earned);
        return (stake, earned);
    }
}
