namespace Vornhald.Battle.Buffs;

public enum WindScatterStage
{
    NotEnable,
    /// <summary>They come closer.</summary>
    Stage1,
    /// <summary>They leave.</summary>
    Stage2,
}

/// <summary>In a frenzy whirlwinds circle the hero, come closer and leave.</summary>
[Keep]
public struct WindScatter : IBuffData
{
    [Sum] public int BulletCount;
    /// <summary>How far from the hero they appear.</summary>
    [Sum] public Vector2 GenerateRange;
    /// <summary>They pierce, and none of the weapon's buffs counts.</summary>
    public bool IgnoreEnhance;
    /// <summary>They move with the hero.</summary>
    public bool AffectByPlayerPos;
    public float SpeedTowardPlayer;
    public float SpeedPerpendicularToPlayer;
    public float LeaveSpeed;
    public float Stage1Duration;
    public float Stage2Duration;

    // While it lasts.
    /// <summary>Once for each frenzy.</summary>
    public bool CanActivate;
    public WindScatterStage Stage;
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class WindScatterBuffVariable : BuffVariable<WindScatter>;
