namespace Tests.Battle.Enemies;

/// <summary>A piece of ground that warns the player, as it is drawn: a circle around its foot, or a lane from there.</summary>
readonly record struct RedGround(Vector2 Foot, Vector2 Way, float Radius)
{
    const float Rounding = 0.3f;

    public static List<RedGround> In(World world) => [.. world.Query<SpriteSheetParticleData, Translation>(typeof(Destroy)).ToList()
        .Where(one => (SpriteSheetParticleValue)world.Get<SpriteSheetParticleData>(one).Id is SpriteSheetParticleValue.ExplodeWarningRing
            or SpriteSheetParticleValue.WarningLane or SpriteSheetParticleValue.ShadowOfTheOldDaysSummonGhost)
        .Select(one =>
        {
            bool isLane = world.Get<SpriteSheetParticleData>(one).Id == (int)SpriteSheetParticleValue.WarningLane;
            NonUniformScale scale = world.Get<NonUniformScale>(one);
            return new RedGround(world.Get<Translation>(one).XY, isLane ? scale.Y * Vector2.UnitY.Rotate(world.Get<Rotation>(one).Angle) : Vector2.Zero,
                scale.X / 2);
        })];

    public bool Holds(Vector2 place)
    {
        Vector2 offset = place - Foot, way = Way.Direction();
        if (Way == Vector2.Zero)
            return offset.Length() <= Radius + Rounding;
        float along = Vector2.Dot(offset, way);
        return along >= -Rounding && along <= Way.Length() + Rounding && Math.Abs(Vector2.Dot(offset, way.Left())) <= Radius + Rounding;
    }
}
