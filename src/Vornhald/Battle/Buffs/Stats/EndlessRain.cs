namespace Vornhald.Battle.Buffs;

/// <summary>In a frenzy the weapon hardly stops.</summary>
[Keep]
public struct EndlessRain : IBuffData
{
    /// <summary>Seconds of each frenzy.</summary>
    [Sum] public float MaxEnableTime;
    public float ColdDownProtectTime;

    // While it lasts.
    public float EnableTimer;
    public float ColdDownBackUp;
    public bool Enable;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class EndlessRainBuffVariable : BuffVariable<EndlessRain>;
