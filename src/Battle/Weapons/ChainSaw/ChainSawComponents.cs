using System.Text.Json.Serialization;

namespace Vornhald.Battle.Weapons;

public struct ChainSawEquipment : IEquipment
{
    /// <summary>Seconds that a saw takes to start. Until then it hardly cuts.</summary>
    public float OpenTime;
    /// <summary>Degrees that it is held up.</summary>
    public float RotateAngle;

    /// <summary>There is never more than one.</summary>
    [JsonIgnore] public Entity Saw;
}

public struct ChainSawLogic : IEquipmentLogic
{
    public SawStage State;
    public float OpenTime;
    /// <summary>Its attack, and the pause between two hits, once it runs.</summary>
    public float Attack, DamageColdDown;
    /// <summary>How far it points up for each unit ahead.</summary>
    public float RotateOffsetY;
    /// <summary>The gain by a turn of the hero, which lasts for a while.</summary>
    public CyclotronSlashEffect Turn;
    /// <summary>Red: how worn it is, from 0 to 3.</summary>
    public int Wear;

    // Blue: where the hero looked, and the throw.
    public bool LastFlipX;
    public Vector2 ThrowDir, ThrowInitPos;
    public float ThrowStopTimer;

    // Green: the arm on which it swings.
    /// <summary>Degrees a second, against the clock.</summary>
    public float Force;
    public float LastCrossValue;
    public float Reach;
}

public enum SawStage
{
    Opening,
    Open,
    /// <summary>The saw was thrown.</summary>
    Flying,
    Hovering,
    Returning,
    /// <summary>Goes round by itself.</summary>
    Spinning,
}

/// <summary>
/// Red: A is how much harder the end of a saw hits than the saw, B its size, C its push. Blue: A is how many seconds a
/// thrown saw hovers, B what it gains in attack, C how fast it spins. Green: A is how easily the saw swings, B what it gains
/// in attack once it goes round by itself, C how much farther it reaches then.
/// </summary>
public sealed class ChainSawVariable : WeaponLogicVariable<ChainSawEquipment>;
