namespace Vornhald.PlayerData;

public enum CurrencyType { Coin, BindDiamond, Diamond, Cash, Voucher, PassTokens, ProofOfHeroes }

// What the player can pay with.
public sealed partial class Account
{
    const long MostCoins = 9_999_999;
    static readonly Guid proofOfHeroes = new("da41901e-1296-429c-a641-50a64d07cdc0");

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
    public void AffordBinddiamond(long delta) => m_BindDiamond.Modify(delta);
    public bool CanAffordBinddiamond(long price) => CanAfford(price, CurrencyType.BindDiamond);
    public void ModifyRefreshTick(int delta) => m_RefreshTicket.Modify(delta);
    public void ModifyRebornTick(int delta) => m_RebornTicket.Modify(delta);
    public void ModifyDoubleCoinTicket(int delta) => m_DoubleCoinTicket.Modify(delta);
    public int MaterialPackData_GetMaterialCount(Guid material) => m_MaterialPackData.GetMaterialCount(material);
    public void MaterialPackData_AddMaterial(Guid material, int count) => m_MaterialPackData.AddMaterial(material, count);
    public void MaterialPackData_RemoveMaterial(Guid material, int count) => m_MaterialPackData.RemoveMaterial(material, count);
    public MaterialItemData? MaterialPackData_GetMaterialItemData(Guid material) => m_MaterialPackData.GetMaterialItemData(material);
    public void MaterialPackData_DisableMaterialIsNew(Guid material) => m_MaterialPackData.DisableMaterialIsNew(material);

    public bool MaterialPackData_CanConsume(Guid material, int count) => m_MaterialPackData.GetMaterialCount(material) >= count;
    public bool MaterialPackData_CanConsume(MaterialBase material, int count) => MaterialPackData_CanConsume(material.Guid, count);

    public bool MaterialPackData_CanConsume(IEnumerable<MaterialParam> materials) =>
        materials.All(param => MaterialPackData_CanConsume(param.Material.Value?.Guid ?? Guid.Empty, param.Count));

    /// <summary>Takes them, or gives them when the sign is positive.</summary>
    public void MaterialPackData_Modify(IEnumerable<MaterialParam> materials, int sign)
    {
        foreach (MaterialParam param in materials)
        {
            if (param.Material.Value is not { } material)
                continue;
            if (sign > 0)
                m_MaterialPackData.AddMaterial(material.Guid, param.Count);
            else
                m_MaterialPackData.RemoveMaterial(material.Guid, param.Count);
        }
    }

    /// <summary>The ingredients for drinks that the player has.</summary>
    public Dictionary<Guid, int> MaterialPackData_GetBartendingMaterialDic() => m_MaterialPackData.Materials
        .Where(static owned => Database.Get<MaterialBaseDatabase>()?.Find(owned.Key) is BartendingRawMaterial)
        .ToDictionary(static owned => owned.Key, static owned => owned.Value.Count);

    public void OrnamentData_DecomposeOrnament(OrnamentItemData ornament, IEnumerable<MaterialParam> yield)
    {
        MaterialPackData_Modify(yield, 1);
        m_OrnamentData.OrnamentItemList.Remove(ornament);
    }

    public void OrnamentData_UpgradeOrnament(OrnamentItemData ornament, OrnamentItemData target, IEnumerable<MaterialParam> price)
    {
        MaterialPackData_Modify(price, -1);
        m_OrnamentData.OrnamentItemList.Remove(ornament);
        m_OrnamentData.OrnamentItemList.Add(target);
    }
}
