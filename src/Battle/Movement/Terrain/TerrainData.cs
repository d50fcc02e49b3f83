namespace Vornhald.Battle.Movement;

/// <summary>A piece of ground that does something to those who stand on it.</summary>
public struct TerrainData
{
    public float Radius;
}

/// <summary>Sets the hero alight.</summary>
public struct FireTerrain
{
    [Needed] public float Damage;
    public float Interval;
    public FireBubbles GenerateBubble;
    public float GenerateEffectTimer;
}

public enum FireBubbles
{
    Never,
    /// <summary>Decided by chance at the first look.</summary>
    Undecided,
    Bubbles,
}

/// <summary>Slows the hero; deep, it swallows him when he stands still.</summary>
public struct SwampTerrain
{
    public Bool IsDeep;
}

/// <summary>A bubble of air.</summary>
public struct OxygenTerrain
{
    /// <summary>Seconds for which it still lasts with the hero inside.</summary>
    [Needed] public float Timer;
    /// <summary>Seconds for which a full one lasts.</summary>
    public float Lasts;
    public float Radius;
    public float EnemyDamage;
    public float PlayerDamage;
}

/// <summary>A bubble was breathed empty. Who leaves it behind finds it filled again.</summary>
public struct BurstBubble
{
    public OxygenTerrain Full;
    /// <summary>The place where it burst.</summary>
    public Vector2 Place;
    /// <summary>Seconds for which nobody has seen it.</summary>
    public float Unseen;
}

/// <summary>Takes the hero's air.</summary>
public struct LimitTerrain
{
    /// <summary>The change within a second.</summary>
    [Needed] public float ReduceSpeed;
}
