namespace Vornhald.Battle.Enemies;

/// <summary>The mind of a boss who is too large to turn quickly: whoever runs around it is out of reach of its pincers.</summary>
[Steers]
public struct Leviathan : IBossMind
{
    /// <summary>How many degrees it turns in a second.</summary>
    public float RotatePerSecond;
    /// <summary>The point that it swings around in a spinning rush, up being where it looks.</summary>
    public Vector2 SkillRotateOffset;
    public Vector2 SkillColdDownRange { get; set; }
    [GoesOn] public int PincerAttackCount;
    /// <summary>Whether it has caught the hero at least once.</summary>
    [GoesOn] public bool PincerAttackSuccess;
    public float Timer { get; set; }
}

sealed class LeviathanLogicSystem : BossMindSystem<Leviathan>
{
    const float AlmostThere = 0.999f;

    [None<StopMove, Spin, Dashing>]
    void Turn(ref DirectionData direction, in Leviathan mind, in LocalToWorld place)
    {
        var toHero = (HeroPos - place.Position).Direction();
        if (Vector2.Dot(toHero, direction.Value) >= AlmostThere || direction.Value == Vector2.Zero)
        {
            direction.Value = toHero;
            return;
        }
        float angle = EcsMath.SignedAngle(direction.Value, toHero), most = mind.RotatePerSecond * Constant.Degree * Dt;
        direction.Value = direction.Value.Rotate(Math.Clamp(angle, -most, most)).Direction();
    }

    [None<Imprison>]
    void Swing(ref Translation place, ref DirectionData direction, in Leviathan mind, in Spin spin)
    {
        var pivot = place.XY + mind.SkillRotateOffset.Rotate(direction.Value.Angle());
        direction.Value = direction.Value.Rotate(spin.Offset * Constant.Degree * Dt).Direction();
        place.XY = pivot + direction.Value * MathF.Abs(mind.SkillRotateOffset.Y);
    }
}
