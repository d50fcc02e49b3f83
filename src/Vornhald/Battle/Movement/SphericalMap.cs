namespace Vornhald.Battle.Movement;

/// <summary>The map has no end: its opposite edges meet. One entity of the battle has it.</summary>
public struct SphericalMap
{
    public float MapHeight;
    public float MapWidth;
}
