namespace Vornhald.PlayerData;

public enum CurrencyType { Coin, BindDiamond, Diamond, Cash, Voucher, PassTokens, ProofOfHeroes }

// What the player can pay with.
public sealed partial class Account
{
    internal const long MostCoins = 9_999_999;
    static readonly Guid proofOfHeroes = new("da41901e-1296-429c-a641-50a64d07cdc0");

    public LongVariable Coin => m_Coin;
    public LongVariable BindDiamond { get => m_BindDiamond; internal set => m_BindDiamond = value; }
    public LongVariable Diamond { get => m_Diamond; internal set => m_Diamond = value; }
    public LongVariable RefreshTicket => m_RefreshTicket;
    public LongVariable RebornTicket => m_RebornTicket;
    public LongVariable DoubleCoinTicket { get => m_DoubleCoinTicket; internal set => m_DoubleCoinTicket = value; }

    /// <summary>Null for what is no purse of its own.</summary>
    public LongVariable? GetLongVariableByCurrency(CurrencyType type) => type switch
    {
        CurrencyType.Coin => m_Coin,
        CurrencyType.BindDiamond => m_BindDiamond,
        CurrencyType.Diamond => m_Diamond,
        _ => null,
    };

    /// <summary>Some currencies lie in the storeroom; empty for others, and for tokens while no season is on.</summary>
    Guid MaterialOf(CurrencyType type) => type switch
    {
        CurrencyType.PassTokens => m_ActivityData.OpenPasses.FirstOrDefault()?.GetPassOverSeaActivity()?.Token ?? Guid.Empty,
        CurrencyType.ProofOfHeroes => proofOfHeroes,
        _ => Guid.Empty,
    };

    public long GetValueByCurrency(CurrencyType type) =>
        GetLongVariableByCurrency(type)?.Value ?? m_MaterialPackData.GetMaterialCount(MaterialOf(type));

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
            (GetLongVariableByCurrency(type) ?? m_Coin).Modify(delta);
        else if (MaterialOf(type) is var material && material == Guid.Empty)
            return;
        else if (delta >= 0)
            m_MaterialPackData.AddMaterial(material, (int)delta);
        else
            m_MaterialPackData.RemoveMaterial(material, (int)-delta);
    }

    /// <summary>Pays: the change is negative.</summary>
    public void Afford(long delta, CurrencyType type = CurrencyType.Coin)
    {
        AddCurrency(delta, type);
        if (GetLongVariableByCurrency(type) != null)
            AddTaskProgress("SpendMoney", (int)-delta);
    }

    // What is asked for most.
    public void AddCoin(long delta) => m_Coin.Modify(delta);
    public void AddBinddiamond(long delta) => m_BindDiamond.Modify(delta);
    public void ModifyRefreshTick(int delta) => m_RefreshTicket.Modify(delta);
    public void ModifyRebornTick(int delta) => m_RebornTicket.Modify(delta);
    public void ModifyDoubleCoinTicket(int delta) => m_DoubleCoinTicket.Modify(delta);
}
