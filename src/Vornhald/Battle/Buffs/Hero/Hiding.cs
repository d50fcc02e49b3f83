namespace Vornhald.Battle.Buffs;

/// <summary>Whoever hits the hero loses sight of him, and goes for a decoy.</summary>
public struct Hiding : IBuffData
{
    public Vector4 ReplaceColor;
    public float moveAdditionPersent;
    public float hidingTime;
    public bool hasShockWave;
    /// <summary>Of the shock wave at the end.</summary>
    public float waveScale;
    /// <summary>Seconds the decoy lasts.</summary>
    public float splitEntityTime;
    public Trail Trail;
    public float alpha;
    public float ColdTime;
    /// <summary>Where the decoy's effect is, seen from the hero.</summary>
    public Vector3 hidingEffectOffset;

    // While it lasts.
    public float Timer;
    public float CodeTimer;

    public Entity Creator { get; set; }
    [Keep] public float Time { get; set; }
}

public sealed class HidingBuffVariable : BuffVariable<Hiding>;
