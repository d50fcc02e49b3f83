namespace Vornhald.Battle.Buffs;

/// <summary>Makes another shot at a hit, which goes on with what is left.</summary>
public struct Proliferation : IBuffData
{
    /// <summary>-1 never ends.</summary>
    [Sum] public int Count;

    public Entity Creator { get; set; }
    public float Time { get; set; }

    public readonly bool CanRemove() => MathUtility.IsUsedUp(Count);
    public void Did() => MathUtility.UseOnce(ref Count);
}

sealed class ProliferationBuffSystem : BuffSystem<Proliferation>
{
    const float Apart = 0.1f;

    protected override bool CanRemove(in Proliferation buff) => buff.CanRemove();

    [None<Destroy>]
    void Multiply(Job j, ref Proliferation buff, in EquipmentLogicData bullet, in Translation place, in Buf<CollisionEvent> contacts)
    {
        if (contacts.Count == 0 || buff.CanRemove())
            return;
        buff.Did();
        Entity next = ShotPieces.CopyShot(j, bullet);
        Rng random = j.Rng();
        j.Set(next, buff);
        j.Set(next, bullet with { Timer = 0 });
        j.Set(next, new Translation(place.X + random.NextFloat(Apart), place.Y + random.NextFloat(Apart), place.Z));
        j.Set(next, new DirectionData { Value = EcsMath.ToVector(random.NextFloat(MathF.Tau)) });
        buff.Count = 0;
    }
}
