namespace Vornhald.Battle.Progression;

/// <summary>What the hero has agreed on with the stores of an endless run.</summary>
public sealed class EndlessDeals
{
    public const int MostContracts = 3;

    /// <summary>Purchases of each kind of prop.</summary>
    public Dictionary<Guid, int> Bought { get; internal set; } = [];

    /// <summary>Improvements until the run ends, as often as he has bought them.</summary>
    public List<Guid> Improvements { get; internal set; } = [];

    /// <summary>Whether all his coins are staked on the coming loop, so that whatever he earns in it counts twice.</summary>
    public bool HasSignHuntingContract { get; internal set; }
    public int SignedHuntingContractCount { get; internal set; }
    public int Stake { get; internal set; }

    public bool CanSign(float coins) => !HasSignHuntingContract && SignedHuntingContractCount < MostContracts
        && coins >= Database.Get<EndlessSellItemDatabase>().LeastStake;

    public void Sign(HeroGains gains)
    {
        (HasSignHuntingContract, Stake) = (true, (int)gains.Coin);
        SignedHuntingContractCount++;
        gains.ModifyCoinWithOutAddition(-Stake);
    }

    /// <summary>The boss has fallen: a stake comes back, and what he has earned since then comes once more.</summary>
    public void Settle(HeroGains gains)
    {
        if (!HasSignHuntingContract)
            return;
        Won = Stake + (int)gains.Coin;
        (HasSignHuntingContract, Stake) = (false, 0);
        gains.ModifyCoinWithOutAddition(Won);
    }

    /// <summary>Coins that a bet has brought, until he has heard of it in the store.</summary>
    public int Won { get; set; }
}
