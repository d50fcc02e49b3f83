namespace Vornhald.Battle.Buffs;

/// <summary>Looks where the player steers, from its place at the hero.</summary>
[Keep]
public struct FollowJoyStick : IBuffData
{
    /// <summary>Degrees.</summary>
    public float AngleOffset;
    /// <summary>Y goes ahead, X aside.</summary>
    public Vector2 PosOffset;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}
