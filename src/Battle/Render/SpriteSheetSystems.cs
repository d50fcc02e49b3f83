namespace Vornhald.Battle.Render;

/// <summary>Looks up the picture that each animated sprite shows now, and mirrors it.</summary>
sealed class SpriteSheetUvSystem : BattleSystem
{
    SpriteData pictures = null!;

    protected override void OnCreate() => pictures = Battle.Pictures;

    [Changed<SpriteIndex>]
    void Show(ref SpriteUv sprite, in SpriteIndex index)
    {
        if (index.MaxValue == 0)
            return;
        SpriteUvScaleData picture = pictures.Frame(index.Key, index.Value);
        (sprite.Value, sprite.Part) = (picture.Uvs, picture.Part);
        sprite.SpriteQuadScale = picture.Scale;
    }

    /// <summary>Turns what a unit wears or carries with it.</summary>
    [None<AssemblyPart>]
    void TurnWithParent(Job j, ref SpriteUv sprite, in Parent parent)
    {
        if (j.TryGet(parent.Value, out SpriteUv above))
            sprite.FlipX = above.FlipX;
    }

    void Mirror(ref SpriteUv sprite) => sprite.QuadScale = new Vector2(
        sprite.FlipX ? -sprite.SpriteQuadScale.X : sprite.SpriteQuadScale.X,
        sprite.FlipY ? -sprite.SpriteQuadScale.Y : sprite.SpriteQuadScale.Y);
}

/// <summary>Lets whoever was hit flash white, small ones more than large ones.</summary>
sealed class SpriteSheetColorSystem : BattleSystem
{
    const float FullFlashUntil = 0.35f, LargeArea = 24, SmallFlash = 0.6f, LargeFlash = 0.3f;

    float dt;

    protected override bool Begin()
    {
        dt = Clock.Delta;
        return !Clock.IsPaused;
    }

    void Flash(ref SpriteColor color, in SpriteUv sprite)
    {
        color.WhiteProgressTimer -= dt;
        color.WhiteProgress = color.WhiteProgressTimer < FullFlashUntil ? color.WhiteProgress * 0.5f
            : sprite.UnitAreaSize < LargeArea ? SmallFlash : LargeFlash;
        color.WhiteProgress = Math.Min(color.WhiteProgress, color.MaxWhiteProgress);
    }
}

/// <summary>Works out the quad of each sprite. Who is hit gives way a little.</summary>
sealed class SpriteSheetMatrixSystem : BattleSystem
{
    const float Wider = 0.16f, Lower = 0.12f;

    void Place(ref SpriteMatrix quad, in LocalToWorld world, in SpriteUv sprite, in SpritePivot pivot, in SpriteColor color)
    {
        Matrix3x2 m = world.Value;
        Vector2 size = sprite.QuadScale * new Vector2(1 + Wider * color.WhiteProgress, 1 - Lower * color.WhiteProgress);
        Vector2 right = new Vector2(m.M11, m.M12) * size.X, up = new Vector2(m.M21, m.M22) * size.Y;
        Vector4 part = sprite.Part;
        quad.Axes = new Vector4(right * part.Z, up.X * part.W, up.Y * part.W);
        quad.Position = new Vector3(
            m.Translation - right * (pivot.Value.X - 0.5f - part.X) - up * (pivot.Value.Y - 0.5f - part.Y), world.Z + sprite.LayerOrder);
    }

    void Shift(ref SpriteMatrix quad, ref SpriteTransform sprite)
    {
        quad.Position += sprite.PosOffset;
        sprite.PosOffset = Vector3.Zero;
    }
}
