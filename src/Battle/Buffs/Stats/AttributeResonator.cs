namespace Vornhald.Battle.Buffs;

/// <summary>Parts of the weapon that work better together.</summary>
public struct AttributeResonator : IBuffData
{
    [Keep] public Guid PartGuid;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}
