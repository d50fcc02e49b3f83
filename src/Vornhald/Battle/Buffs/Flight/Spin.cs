namespace Vornhald.Battle.Buffs;

/// <summary>The shot turns on the spot, or circles the hero.</summary>
public struct Spin : IBuffData
{
    /// <summary>Seconds, or a part of the shot's life, until it begins.</summary>
    [Sum] public float WaitTime;
    [Sum] public bool IsUseBulletLifeTime;
    /// <summary>Degrees a second.</summary>
    [Sum] public float Offset;
    /// <summary>Draws its pace from the range instead.</summary>
    [Sum] public bool IsUseRandomOffset;
    public Vector2 OffsetRange;
    /// <summary>Fast shots turn faster.</summary>
    [Sum] public bool IsUseBulletSpeed;
    /// <summary>Counts the speed it has now, not that of its weapon.</summary>
    [Sum] public bool IsUseCurrentSpeed;
    /// <summary>Circles the hero instead.</summary>
    [Sum] public bool IsRotateAroundThePlayer;
    /// <summary>The picture turns on the circle.</summary>
    [Sum] public bool IsChangeRotate;
    /// <summary>The circle moves with the hero.</summary>
    [Sum] public bool IsFollowPlayer;
    /// <summary>The circle is as wide as the weapon's range.</summary>
    public bool IsConstantDistance;

    // While it lasts.
    public bool IsFirstSet;
    public float Timer;
    public Vector2 OldPlayerPos;
    public float FinalOffset;
    public float FinalWaitTime;
    public bool IsInit;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class SpinBuffVariable : BuffVariable<Spin>;
