namespace Vornhald.Battle.Buffs;

/// <summary>When the hero is hurt, his shots are larger and shorter for a while.</summary>
public struct EmotionalConnection : IBuffData
{
    [Sum] public float SizeAddRate;
    [Sum] public float Duration;

    // While it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class EmotionalConnectionBuffVariable : BuffVariable<EmotionalConnection>;
