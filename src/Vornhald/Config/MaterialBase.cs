namespace Vornhald.Config;

/// <summary>Something that lies in the storeroom until it is used up.</summary>
public class MaterialBase : LocSerializedConfig
{
    public LocalizedString Desc;
    public AssetRef IconReference;
    public PropRarity PropRarity;
    /// <summary>Where it can be found.</summary>
    public List<LocalizedString> GetWay = [];
}

public sealed class MaterialBaseDatabase : SerializedDatabase<MaterialBase>;

/// <summary>So much of a material.</summary>
public struct MaterialParam
{
    public ConfigRef<MaterialBase> Material;
    public int Count;
}
