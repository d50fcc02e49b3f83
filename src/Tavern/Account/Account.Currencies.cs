namespace Vornhald.PlayerData;

public enum CurrencyType { Coin, BindDiamond, Diamond, Cash, Voucher, PassTokens, ProofOfHeroes }

// What the player can pay with.
public sealed partial class Account
{
    internal const long MostCoins = 9_999_999;
    static readonly Guid proofOfHeroes = new("da41901e-1296-429c-a641-50a64d07cdc0");

    [Saved] public LongVariable Coin { get; } = new(0, 0, MostCoins);
    [Saved] public LongVariable BindDiamond { get; internal set; } = new(0, 0, 10_000_000);
    [Saved] public LongVariable Diamond { get; internal set; } = new(0, 0, 1_000_000);
    [Saved] public LongVariable RefreshTicket { get; } = new(0, 0, 999);
    [Saved] public LongVariable RebornTicket { get; } = new(0, 0, 999);
    [Saved] public LongVariable DoubleCoinTicket { get; internal set; } = new(0, 0, 5);

    /// <summary>Null for what is no purse of its own.</summary>
    public LongVariable? GetLongVariableByCurrency(CurrencyType type) => type switch
    {
        CurrencyType.Coin => Coin,
        CurrencyType.BindDiamond => BindDiamond,
        CurrencyType.Diamond => Diamond,
        _ => null,
    };

    /// <summary>Some currencies lie in the storeroom; empty for others, and for tokens while no season is on.</summary>
    Guid MaterialOf(CurrencyType type) => type switch
    {
        CurrencyType.PassTokens => ActivityData.OpenPasses.FirstOrDefault()?.GetPassOverSeaActivity()?.Token ?? Guid.Empty,
        CurrencyType.ProofOfHeroes => proofOfHeroes,
        _ => Guid.Empty,
    };

    public long GetValueByCurrency(CurrencyType type) =>
        GetLongVariableByCurrency(type)?.Value ?? MaterialPackData.GetMaterialCount(MaterialOf(type));

    public bool CanAfford(long price, CurrencyType type = CurrencyType.Coin) => price >= 0 && type switch
    {
        CurrencyType.Cash or CurrencyType.Voucher => true,
        CurrencyType.PassTokens when MaterialOf(type) == Guid.Empty => false,
        _ => GetValueByCurrency(type) >= price,
    };

    /// <summary>What is paid in cash comes as coins.</summary>
    public void AddCurrency(long delta, CurrencyType type)
    {
        if (type is not (CurrencyType.PassTokens or CurrencyType.ProofOfHeroes))
            (GetLongVariableByCurrency(type) ?? Coin).Modify(delta);
        else if (MaterialOf(type) is var material && material == Guid.Empty)
            return;
        else if (delta >= 0)
            MaterialPackData.AddMaterial(material, (int)delta);
        else
            MaterialPackData.RemoveMaterial(material, (int)-delta);
    }

    /// <summary>Pays: the change is negative.</summary>
    public void Afford(long delta, CurrencyType type = CurrencyType.Coin)
    {
        AddCurrency(delta, type);
        if (type == CurrencyType.Coin)
            AddTaskProgress("SpendMoney", (int)-delta);
    }

    // What is asked for most.
    public void AddCoin(long delta) => Coin.Modify(delta);
    public void AddBinddiamond(long delta) => BindDiamond.Modify(delta);
    public void ModifyRefreshTick(int delta) => RefreshTicket.Modify(delta);
    public void ModifyRebornTick(int delta) => RebornTicket.Modify(delta);
    public void ModifyDoubleCoinTicket(int delta) => DoubleCoinTicket.Modify(delta);
}
