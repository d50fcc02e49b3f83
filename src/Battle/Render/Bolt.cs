namespace Vornhald.Battle.Render;

/// <summary>Arcs and beams are drawn four units long, from their foot up.</summary>
static class Bolt
{
    const float Length = 4;

    public static void Span(Vector2 from, Vector2 to, float width, ref Translation place, ref Rotation rotation, ref NonUniformScale scale)
    {
        Vector2 way = to - from;
        place.XY = from;
        rotation.Angle = way.Angle();
        scale = new NonUniformScale(width, way.Length() / Length);
    }
}
