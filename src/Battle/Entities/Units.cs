namespace Vornhald.Battle.Entities;

/// <summary>A creature that fights the hero.</summary>
public struct Enemy
{
    /// <summary>The place of its kind in the list of all kinds.</summary>
    public int Index;
    public bool Elite;
    /// <summary>Red shows where it will rush to. It can be seen in the dark, too, or nobody would know who comes.</summary>
    public bool Announced;
    /// <summary>Its place among the variants of its kind.</summary>
    public byte Variant;
}

/// <summary>Places on a unit, relative to its feet.</summary>
public struct BoneData
{
    public Vector3 HeadPos;
    public Vector3 LeftHandPos;
    public Vector3 RightHandPos;
    public Vector3 BackPos;
}
