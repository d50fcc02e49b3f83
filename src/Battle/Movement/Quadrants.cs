namespace Vornhald.Battle.Movement;

/// <summary>Who and what is near a place, renewed in every tick before anybody asks.</summary>
public sealed class Quadrants
{
    /// <summary>The hero and the enemies.</summary>
    public SpatialHash Units { get; } = new();
    /// <summary>Pickups.</summary>
    public SpatialHash Props { get; } = new();
    public SpatialHash Bullets { get; } = new();
}
