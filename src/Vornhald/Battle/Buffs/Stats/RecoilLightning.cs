namespace Vornhald.Battle.Buffs;

/// <summary>Recoil gathers, and strikes as lightning where the hero is.</summary>
[Keep]
public struct RecoilLightning : IBuffData
{
    public float DamageRadiusRate;
    /// <summary>For each unit of force, like the next two.</summary>
    [Sum] public float DamageRate;
    public float ImpackRate;
    public float LightningRate;
    public float ColdDownTime;
    public float LightningLifeTime;
    public float DizzinessTime;

    // While it lasts.
    public bool CanLightning;
    public float AllForce;
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class RecoilLightningVariable : BuffVariable<RecoilLightning>;
