namespace Vornhald.Battle.Buffs;

/// <summary>What the unit drops flies to the hero at once.</summary>
public struct PickUp : IBuffData
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class PickUpBuffSystem : BuffSystem<PickUp>;
