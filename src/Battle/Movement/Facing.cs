namespace Vornhald.Battle.Movement;

// What an enemy looks at, and so walks to.

/// <summary>The hero, or whoever stands in for him.</summary>
public struct UpdateDir
{
    public Vector2 OffsetFromCenter;
    /// <summary>Away from him.</summary>
    public bool Reverse;
}

/// <summary>Takes one look at the hero and keeps that direction.</summary>
public struct UpdateOnce;

public struct UpdateDirByPos
{
    public Vector2 TargetPos;
}

public struct UpdateDirByEntity
{
    public Entity TargetEntity;
}
