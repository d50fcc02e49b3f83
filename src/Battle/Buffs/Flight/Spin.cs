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

    // These change while it lasts.
    public bool IsFirstSet;
    public float Timer;
    public Vector2 OldPlayerPos;
    public float FinalOffset;
    public float FinalWaitTime;
    public bool IsInit;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class SpinBuffSystem : BuffSystem<Spin>
{
    const float FindsItsCircle = 3;

    [None<Destroy>]
    void Turn(Job j, ref Spin spin, in EquipmentData data, in SpeedData speed, ref Translation place, ref Rotation rotation,
        ref DirectionData direction)
    {
        if (!spin.IsInit)
        {
            spin.IsInit = true;
            spin.FinalOffset = spin.IsUseRandomOffset ? j.Rng().NextFloat(spin.OffsetRange.X, spin.OffsetRange.Y) : spin.Offset;
            spin.FinalWaitTime = spin.WaitTime * (spin.IsUseBulletLifeTime ? data.BulletDuration.Value : 1);
        }
        if ((spin.Timer += Dt) < spin.FinalWaitTime)
            return;
        float turn = spin.FinalOffset * Constant.Degree * Dt;
        if (spin.IsUseBulletSpeed)
            turn *= spin.IsUseCurrentSpeed ? speed.Value : data.BulletSpeed.Value;
        if (spin.IsRotateAroundThePlayer)
        {
            Circle(ref spin, ref place, turn, j.Beside(j.Self, HeroPos), data.EmissionPosOffset, data.BulletRange.Value);
            direction.Value = direction.Value.Rotate(turn);
        }
        if (!spin.IsRotateAroundThePlayer || spin.IsChangeRotate)
            rotation.Angle += turn;
    }

    /// <param name="hero">The place of the hero in the space of the shot, which may go along with him.</param>
    static void Circle(ref Spin spin, ref Translation place, float turn, Vector2 hero, Vector2 offset, float range)
    {
        bool keepsDistance = spin.IsFollowPlayer && spin.IsConstantDistance;
        Vector2 center = (keepsDistance && spin.IsFirstSet ? spin.OldPlayerPos : hero) + offset;
        Vector2 away = place.XY - center;
        float radius = away.Length();
        if (keepsDistance)
            radius = spin.Timer < FindsItsCircle ? Math.Min(radius, range) : range;
        place.XY = center + away.Direction().Rotate(turn) * radius;
        if (!spin.IsFollowPlayer)
            return;
        if (spin.IsFirstSet)
            place.XY += hero - spin.OldPlayerPos;
        (spin.IsFirstSet, spin.OldPlayerPos) = (true, hero);
    }

    [All<Enemy>, None<Dead, Destroy, Leviathan>]
    void TurnEnemy(in Spin spin, ref Rotation rotation) => rotation.Angle += spin.Offset * Constant.Degree * Dt;
}
