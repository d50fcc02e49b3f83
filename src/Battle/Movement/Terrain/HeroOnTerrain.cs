namespace Vornhald.Battle.Movement;

// These tell what the ground has done to the hero.

/// <summary>Swamps leave him alone.</summary>
public struct SwampDwellers;

public struct InDeepSwamp
{
    /// <summary>Seconds since he was there.</summary>
    public float Timer;
}

/// <summary>The hero sinks.</summary>
public struct DeepIntoSwamp
{
    public float DeepIntoTimer;
    /// <summary>Grace before he sinks on.</summary>
    public float FallBackIntoColdDownTimer;
    public Entity Particle;
}

/// <summary>The air he has, on maps that limit it.</summary>
public struct LimitData
{
    public float Value;
    /// <summary>Seconds until it changes again.</summary>
    public float Timer;
    /// <summary>The ground that takes it, or none.</summary>
    public Entity LimitTerrain;
}

/// <summary>The hero is, or has just been, where the air is thin.</summary>
public struct LimitBuff
{
    public float Timer;
}

/// <summary>The hero is short of air.</summary>
public struct Hypoxia;

public struct InBubble
{
    public Entity BubbleTerrain;
}
