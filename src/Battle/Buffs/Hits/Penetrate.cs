namespace Vornhald.Battle.Buffs;

/// <summary>The shot flies on through those it hits.</summary>
public struct Penetrate : IBuffData
{
    /// <summary>Hits it survives; -1 is all of them.</summary>
    [EndlessSum] public int Count;

    public Entity Creator { get; set; }
    public float Time { get; set; }

    public readonly bool CanRemove() => MathUtility.IsUsedUp(Count);
    public void Did() => MathUtility.UseOnce(ref Count);
}

/// <summary>Keeps a shot from hitting the same unit in every tick in which it is inside. The weapon counts its hits.</summary>
sealed class PenetrateBuffSystem : BuffSystem<Penetrate>
{
    protected override bool CanRemove(in Penetrate buff) => buff.CanRemove();

    [All<Penetrate>, None<Buf<ImmuneCollision>, Destroy>]
    void PenetrateInit(Job j) => j.Add<Buf<ImmuneCollision>>(j.Self);

    [All<Penetrate>, None<DisableLogic>]
    void Penetrate_AddToImmuneCollision(in Buf<CollisionEvent> contacts, in EquipmentData weapon, ref Buf<ImmuneCollision> spared)
    {
        float seconds = weapon.DamageColdDown.Value;
        if (seconds > 0)
            seconds += Clock.FrameDelta; // the hit counts in the next tick
        foreach (CollisionEvent contact in contacts.Span)
            spared.Add(new ImmuneCollision(contact, seconds));
    }
}
