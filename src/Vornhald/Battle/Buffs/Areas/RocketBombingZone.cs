namespace Vornhald.Battle.Buffs;

/// <summary>Rockets come down on a place behind the hero.</summary>
public struct RocketBombingZone : IBuffData
{
    public float BombingZoneColdDown;
    /// <summary>Degrees of the sector it lies in.</summary>
    public float DetectionAngle;
    public float DetectionRadius;
    public float BombingZoneRadius;
    public float BombingZoneLifeTime;
    public float WarningTime;
    public int BombingTimesPerSecond;
    /// <summary>How far above they appear.</summary>
    public float RocketBornPos;
    public float RocketReachTime;
    public float RocketBombRadius;
    public SpriteSheetParticleValue BombEffect;
    public float BombingZoneRate;
    public float DamageRate;
    public float ForceRate;

    // While it lasts.
    public float BombingZoneColdDownTimer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class RocketBombingZoneBuffVariable : BuffVariable<RocketBombingZone>;
