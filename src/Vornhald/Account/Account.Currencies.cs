namespace Vornhald.PlayerData;

public enum CurrencyType { Coin, BindDiamond, Diamond, Cash, Voucher, PassTokens, ProofOfHeroes }

public sealed partial class Account
{
    static readonly Guid proofOfHeroes = new("da41901e-1296-429c-a641-50a64d07cdc0");

    readonly LongVariable m_Coin = new(0, 0, 9_999_999), m_BindDiamond = new(0, 0, 10_000_000), m_Diamond = new(0, 0, 1_000_000),
        m_RefreshTicket = new(0, 0, 999), m_RebornTicket = new(0, 0, 999), m_DoubleCoinTicket = new(0, 0, 5);

    public LongVariable Coin => m_Coin;
    public LongVariable BindDiamond => m_BindDiamond;
    public LongVariable Diamond => m_Diamond;
    public LongVariable RefreshTicket => m_RefreshTicket;
    public LongVariable RebornTicket => m_RebornTicket;
    public LongVariable DoubleCoinTicket => m_DoubleCoinTicket;

    /// <summary>Null for what is no purse of its own.</summary>
    public LongVariable? GetLongVariableByCurrency(CurrencyType type) => type switch
    {
        CurrencyType.Coin => m_Coin,
        CurrencyType.BindDiamond => m_BindDiamond,
        CurrencyType.Diamond => m_Diamond,
        _ => null,
    };

    public long GetValueByCurrency(CurrencyType type) => type == CurrencyType.ProofOfHeroes
        ? m_MaterialPackData.GetMaterialCount(proofOfHeroes) : GetLongVariableByCurrency(type)?.Value ?? 0;

    public bool CanAfford(long price, CurrencyType type) => price >= 0
        && (type is CurrencyType.Cash or CurrencyType.Voucher || GetValueByCurrency(type) >= price);

    /// <summary>What is paid in cash comes as coins.</summary>
    public void AddCurrency(long delta, CurrencyType type)
    {
        if (type == CurrencyType.ProofOfHeroes)
            m_MaterialPackData.AddMaterial(proofOfHeroes, (int)delta);
        else if (type != CurrencyType.PassTokens)
            (GetLongVariableByCurrency(type) ?? m_Coin).Modify(delta);
    }

    /// <summary>Pays: the change is negative.</summary>
    public void Afford(long delta, CurrencyType type)
    {
        AddCurrency(delta, type);
        if (GetLongVariableByCurrency(type) != null)
            AddTaskProgress("SpendMoney", (int)-delta);
    }
}
