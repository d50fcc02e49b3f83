namespace Vornhald.Config;

/// <summary>Where the storeroom shows a material.</summary>
public enum RepositoryItemType { Expendable, Material, Other }

/// <summary>Something that lies in the storeroom until it is used up.</summary>
public abstract class MaterialBase : LocSerializedConfig
{
    public PropRarity PropRarity;
    [Needed] public AssetRef IconReference;
    [Needed] public LocalizedString Desc;
    /// <summary>Texts that tell where it can be found.</summary>
    public List<LocalizedString> GetWay = [];

    public ItemLook Look => new(IconReference, Name, Desc);
    public virtual RepositoryItemType GetRepositoryItemType() => RepositoryItemType.Material;
}

public sealed class MaterialBaseDatabase : SerializedDatabase<MaterialBase>
{
    public List<T> GetMaterials<T>() where T : MaterialBase => [.. Source.OfType<T>()];
}

/// <summary>An amount of a material.</summary>
public struct MaterialParam
{
    public ConfigRef<MaterialBase> Material;
    [AtLeast(1)] public int Count;
}

/// <summary>What something costs, or gives back.</summary>
public sealed class ItemNeeds
{
    public List<MaterialParam> MaterialList = [];
    [AtLeast(0)] public int Coin;
}

/// <summary>A material for improvements.</summary>
public sealed class CommonMaterial : MaterialBase
{
    public bool IsOrnamentMaterial;
}

/// <summary>Brings experience to whoever gets it.</summary>
public abstract class ExpMaterial : MaterialBase
{
    [AtLeast(1)] public int Exp;
}

/// <summary>Makes a hero wiser.</summary>
public sealed class CharacterExpMaterial : ExpMaterial;

/// <summary>Makes a pet grow.</summary>
public sealed class PetExpMaterial : ExpMaterial;

/// <summary>A currency that is counted like a thing.</summary>
public sealed class CurrencyMaterial : MaterialBase
{
    public override RepositoryItemType GetRepositoryItemType() => RepositoryItemType.Other;
}

/// <summary>Pays for a supply box.</summary>
public sealed class SupplyBoxTicketMaterial : MaterialBase
{
    /// <summary>The name of its picture inside texts.</summary>
    public string TicketIcon = "";

    public override RepositoryItemType GetRepositoryItemType() => RepositoryItemType.Other;
}
