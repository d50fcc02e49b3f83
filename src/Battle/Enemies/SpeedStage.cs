namespace Vornhald.Battle.Enemies;

/// <summary>Zero is true, so that a stage without the field counts as true.</summary>
public enum Bool
{
    True,
    False,
}

/// <summary>One leg of the way a creature's speed changes.</summary>
public struct SpeedStage
{
    public float Speed;
    /// <summary>Takes the speed at once instead of gliding to it.</summary>
    public Bool Immediately;
    /// <summary>Speed of turning across the way.</summary>
    public float NormalDirSpeed;
    public Bool NormalDirSpeedImmediately;
    public float Duration;

    /// <summary>The stages of a creature in a battle whose creatures are faster by the ratio.</summary>
    public static SpeedStage[] Scale(IReadOnlyList<SpeedStage> stages, float speedAddRatio)
    {
        var scaled = stages.ToArray();
        foreach (ref var stage in scaled.AsSpan())
            stage.Speed *= 1 + speedAddRatio;
        return scaled;
    }
}
