namespace Vornhald.Config;

/// <summary>A curiosity found on a map.</summary>
public sealed class CollectionConfig : LocSerializedConfig
{
    [Needed] public AssetRef Icon;
    [Needed] public LocalizedString Desc;
    public bool Ignore;
    /// <summary>How it looks on the ground.</summary>
    public SpriteSheetParticleValue ParticleId;
}

public sealed class CollectionDatabase : SerializedDatabase<CollectionConfig>;
