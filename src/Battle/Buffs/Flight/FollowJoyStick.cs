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

sealed class FollowJoyStickBuffSystem : BuffSystem<FollowJoyStick>
{
    [None<Destroy>]
    void Follow(in FollowJoyStick buff, in EquipmentData weapon, ref Translation place, ref Rotation rotation, ref DirectionData direction)
    {
        rotation.Angle = Services.Control.LastJoyStickValue.Angle() + buff.AngleOffset * MathF.PI / 180;
        direction.Value = EcsMath.ToVector(rotation.Angle);
        place = new Translation(weapon.StandardPos + direction.Value * buff.PosOffset.Y + direction.Value.Left() * buff.PosOffset.X);
    }
}
