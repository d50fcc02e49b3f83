namespace Vornhald.Battle.Buffs;

/// <summary>Changes the speed of a unit, or of a shot.</summary>
public struct SpeedChange : IBuffData
{
    /// <summary>Slowed units show nothing.</summary>
    public bool isNotInitParticleParam;
    /// <summary>Of a shot: once, by (D + C x degrees beside the weapon's way) x something from A to B.</summary>
    public bool IsUseBullet;
    [Sum] public float A;
    [Sum] public float B;
    [Sum] public float C;
    [Sum] public float D;
    [Sum] public FixValue FixValue;
    /// <summary>Units don't get slower than this.</summary>
    [Min] public float MinSpeed;
    /// <summary>Tints the unit icy blue.</summary>
    public bool FreezeJudge;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class SpeedChangeBuffVariable : BuffVariable<SpeedChange>;
