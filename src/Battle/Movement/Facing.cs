namespace Vornhald.Battle.Movement;

// These say what an enemy looks at, and so walks to.

/// <summary>It looks at the hero, or at whoever stands in for him.</summary>
public struct UpdateDir
{
    public Vector2 OffsetFromCenter;
    /// <summary>Whether it looks away from him instead.</summary>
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
