namespace Vornhald.Battle.Movement;

/// <summary>Where an entity looks and goes.</summary>
public struct DirectionData
{
    /// <summary>The direction, of length 1 or zero.</summary>
    public Vector2 Value;
    /// <summary>The hero goes the wrong way.</summary>
    public bool OppositeValue;
    /// <summary>The hero's way, which may differ from where he looks.</summary>
    public Vector2 StickValue;
}

/// <summary>Turns with its direction.</summary>
public struct SyncRotation;
