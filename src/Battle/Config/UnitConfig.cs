namespace Vornhald.Config;

/// <summary>Something that stands on the map and is drawn.</summary>
public abstract class UnitConfig : LocSerializedConfig
{
    [Needed] public AssetRef SpriteReference;
    public string FolderName = "";
    /// <summary>Bottom centre: where the feet are.</summary>
    public Vector2 Pivot = new(0.5f, 0);
}
