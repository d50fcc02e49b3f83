namespace Vornhald.Battle.Buffs;

/// <summary>Parts of the weapon that work better together.</summary>
public struct AttributeResonator : IBuffData
{
    [Keep] public Guid PartGuid;

    // While it lasts.
    [Sum] public int ActivePartCount;
    [Sum] public int Count;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class AttributeResonatorBuffVariable : BuffVariable<AttributeResonator>;
