namespace Vornhald.Battle.Buffs;

/// <summary>Rolls along: it turns by its speed, with another factor for each way.</summary>
[Keep]
public struct MoveWithRotation : IBuffData
{
    public int Left;
    public int Up;
    public int Right;
    public int Down;
    /// <summary>Degrees a second for each unit of speed.</summary>
    public float RotationSpeed;
    /// <summary>Its depth is fixed.</summary>
    public bool LockZ;
    public float ZValue;

    public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

public sealed class MoveWithRotationVariable : BuffVariable<MoveWithRotation>;
