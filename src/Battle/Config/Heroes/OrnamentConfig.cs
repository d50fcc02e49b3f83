namespace Vornhald.Config;

/// <summary>Something a hero wears.</summary>
public sealed class OrnamentConfig : LocSerializedConfig
{
    public enum OrnamentRarity { White, Blue, Purple, Gold }

    [Needed] public AssetRef IconReference;
    [Needed] public LocalizedString Desc;
    public OrnamentRarity Rarity;
    /// <summary>Whether it was made for few heroes; belongs to the season pass; is never found on maps that pay ornaments.</summary>
    public bool Exclusive, IsPass, IsSpecial;
    /// <summary>Heroes who can wear it; everybody, when it is empty.</summary>
    public List<Guid> CanEquipHero = [];
    public List<StatEntry> AdditionalFeatures = [];
    public List<StatModifer> StatModifiers = [];
    public List<BuffVariableBase> EquipmentBuff = [], BulletBuff = [], AttackBuff = [];

    static OrnamentDatabase All => Content.Ornaments;

    /// <summary>What it costs to make it better; null for gold, which is the best there is.</summary>
    public ItemNeeds? GetOrnamentUpgradeMaterial() => Rarity switch
    {
        OrnamentRarity.White => All.UpgradeMaterialsWhite,
        OrnamentRarity.Blue => All.UpgradeMaterialsBlue,
        OrnamentRarity.Purple => All.UpgradeMaterialsPurple,
        _ => null,
    };

    public ItemNeeds GetOrnamentDecomposeMaterial() => Rarity switch
    {
        OrnamentRarity.White => All.DecomposeMaterialsWhite,
        OrnamentRarity.Blue => All.DecomposeMaterialsBlue,
        OrnamentRarity.Purple => All.DecomposeMaterialsPurple,
        _ => All.DecomposeMaterialsGold,
    };

    /// <summary>The ornament that it becomes, if it can become better.</summary>
    public OrnamentConfig? GetUpgradeTarget()
    {
        foreach (List<ConfigRef<OrnamentConfig>> chain in All.UpgradeTargetList)
        {
            int place = chain.FindIndex(ornament => ornament.Value == this);
            if (place >= 0 && place < chain.Count - 1)
                return chain[place + 1];
        }
        return null;
    }
}

public sealed class OrnamentDatabase : SerializedDatabase<OrnamentConfig>
{
    public AssetRef WhiteBgIcon, BlueBgIcon, PurpleBgIcon, OrangeBgIcon;
    public ItemNeeds UpgradeMaterialsWhite = new(), UpgradeMaterialsBlue = new(), UpgradeMaterialsPurple = new();
    public ItemNeeds DecomposeMaterialsWhite = new(), DecomposeMaterialsBlue = new(), DecomposeMaterialsPurple = new(),
        DecomposeMaterialsGold = new();
    /// <summary>Chains of ornaments, each from the least to the best.</summary>
    public List<List<ConfigRef<OrnamentConfig>>> UpgradeTargetList = [];

    public AssetRef GetSprite(OrnamentConfig.OrnamentRarity rarity) => rarity switch
    {
        OrnamentConfig.OrnamentRarity.White => WhiteBgIcon,
        OrnamentConfig.OrnamentRarity.Blue => BlueBgIcon,
        OrnamentConfig.OrnamentRarity.Purple => PurpleBgIcon,
        _ => OrangeBgIcon,
    };
}
