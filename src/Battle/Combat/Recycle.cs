namespace Vornhald.Battle.Combat;

/// <summary>What happens to a creature that the hero left far behind.</summary>
public enum UnitRecycleType
{
    /// <summary>It comes back at the edge of the field.</summary>
    AlwaysRecycle,
    /// <summary>It comes back while its round lasts, then it goes.</summary>
    GroupRecycle,
    NotRecycle,
    /// <summary>It may wander anywhere.</summary>
    RemainNoRecycle,
}

public struct Recycle
{
    public UnitRecycleType RecycleType;
    /// <summary>The round the creature came in.</summary>
    public int GroupID;
}

/// <summary>A creature that goes for good when it is far away, and doesn't come back at the edge.</summary>
public struct NoRecycleTag;

/// <summary>An elite that is held inside the view.</summary>
public struct SpecialRecycle
{
    /// <summary>Whether it walks back through everything, which it can't do otherwise.</summary>
    public bool IsReturning;
    /// <summary>Whether it has been in the view. Then it stays there, however fast the hero leaves.</summary>
    public bool IsSeen;
}

/// <summary>The creature flees.</summary>
[Steers]
public struct Escaping
{
    public bool DestroyAfterEscape;
}
