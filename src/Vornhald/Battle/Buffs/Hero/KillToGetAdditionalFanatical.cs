namespace Vornhald.Battle.Buffs;

/// <summary>Kills of the weapon fill the gauge of the frenzy faster.</summary>
[Keep]
public struct KillToGetAdditionalFanatical : IBuffData
{
    public float Magnification;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class KillToGetAdditionalFanaticalBuffVariable : BuffVariable<KillToGetAdditionalFanatical>;
