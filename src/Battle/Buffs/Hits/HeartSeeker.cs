namespace Vornhald.Battle.Buffs;

/// <summary>Makes whatever pierces or bounces faster and stronger with every hit after the first.</summary>
public struct HeartSeeker : IBuffData
{
    public float FlySpeedAddRatio;
    public float DamageAddRatio;

    // These change while it lasts.
    public int Stage;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class HeartSeekerBuffSystem : BuffSystem<HeartSeeker>
{
    [Any<Penetrate, Rebound>, None<Dead, Destroy>]
    void Boost(ref HeartSeeker buff, ref EquipmentData data, ref SpeedData speed, in Buf<CollisionEvent> contacts)
    {
        if (contacts.Count == 0)
            return;
        if (buff.Stage == 0)
        {
            buff.Stage = 1;
            return;
        }
        data.BulletSpeed.ModifyRatio(buff.FlySpeedAddRatio);
        data.Atk.ModifyRatio(buff.DamageAddRatio);
        speed.FixValue.Ratio += buff.FlySpeedAddRatio;
    }
}
