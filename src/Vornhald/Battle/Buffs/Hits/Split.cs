namespace Vornhald.Battle.Buffs;

/// <summary>How the pieces of a shot fly on.</summary>
public enum BulletFlyType
{
    /// <summary>Side by side.</summary>
    Abreast,
    /// <summary>As a fan.</summary>
    Sector,
    /// <summary>Side by side, and turning away from each other.</summary>
    AbreastOverlaySector,
}

/// <summary>The shot splits late in its flight.</summary>
[Keep]
public struct Split : IBuffData
{
    /// <summary>Pieces.</summary>
    [Sum] public int Count;
    /// <summary>The pieces look where they fly.</summary>
    public bool IsChangeRotation;
    /// <summary>Without it they fan out over 60 degrees, and the rest of the settings doesn't count.</summary>
    public bool CustomSplitProperty;
    public BulletFlyType BulletFlyType;
    /// <summary>Degrees between two in a fan.</summary>
    public float BulletFlyValue;
    /// <summary>Distance of two side by side.</summary>
    public float BulletFlyValue_A;
    /// <summary>Degrees between two that turn away from each other.</summary>
    public float BulletFlyValue_B;
    public float MinScaleParam;
    public float MinAtkParam;
    /// <summary>The pieces live as long as a new shot, times the duration.</summary>
    public bool CustomDuration;
    /// <summary>The part of its life after which it splits.</summary>
    public float Cycle;
    public float Duration;
    /// <summary>Splits again and again.</summary>
    public bool ContinuousSplit;
    public float FixedAtkParam;
    public float FixedScaleParam;
    /// <summary>Seconds from one to the next.</summary>
    public float FixedTime;
    public int ContinuousSplitCount;
    /// <summary>It stands still for these last seconds.</summary>
    public float SplitBufferTime1;
    /// <summary>The pieces take these seconds to turn to their own way.</summary>
    public float SplitBufferTime2;
    /// <summary>Every other piece looks like this,</summary>
    public ParticleParam BufferParticleParam1;
    /// <summary>the rest like that.</summary>
    public ParticleParam BufferParticleParam2;

    // While it lasts.
    public int CurrentContinuousCount;
    public float LastContinuousTime;

    public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

public sealed class SplitBuffVariable : BuffVariable<Split>;
