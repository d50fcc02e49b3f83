namespace Vornhald.Battle.Render;

/// <summary>
/// One picture of the battle's atlas: its rectangle (left, top, right, bottom in shares of the atlas) and its size in
/// world units. Empty for a picture that doesn't exist, which is then simply not seen.
/// </summary>
public readonly record struct SpriteUvScaleData(Vector4 Uvs, Vector2 Scale, Vector4 Part)
{
    public SpriteUvScaleData(Vector4 uvs, Vector2 scale) : this(uvs, scale, Sprite.Whole) { }
}

/// <summary>The picture an entity shows now, and how large it is.</summary>
public struct SpriteUv
{
    public Vector4 Value;
    /// <summary>The part of the whole picture that it shows: see <see cref="Sprite.Part"/>.</summary>
    public Vector4 Part;
    public Vector2 SpriteQuadScale;
    /// <summary>The size with the flips in it, negative where mirrored.</summary>
    public Vector2 QuadScale;
    public float UnitSize;
    public float UnitAreaSize;
    public bool FlipX;
    public bool FlipY;
    /// <summary>A step in depth: larger ones lie further back.</summary>
    public int LayerOrder;

    public SpriteUv(in SpriteUvScaleData picture) => (Value, Part, SpriteQuadScale, QuadScale) = (picture.Uvs, picture.Part, picture.Scale, picture.Scale);
}

/// <summary>
/// The tint of an entity. Whoever changes <see cref="Value"/> does so every tick: after drawing it is basic again.
/// </summary>
public struct SpriteColor(Vector4 basicColor)
{
    public Vector4 BasicColor = basicColor;
    public Vector4 Value = basicColor;
    public float WhiteProgress;
    /// <summary>A hit sets it to 0.5 seconds.</summary>
    public float WhiteProgressTimer;
    /// <summary>0 for what never flashes.</summary>
    public float MaxWhiteProgress;
    /// <summary>1 where no light falls: a shape in the colour of the night, of which one sees the eyes.</summary>
    public float Shade;

    public static SpriteColor White => new(Vector4.One);
}

/// <summary>What the lights of the night do to the colour of an enemy or a thing of the map.</summary>
public struct SpriteLightColor
{
    public float LightEffectFadeOut;
    public float LightEffectFadeIn;
    public Vector3 LightColor;
    public Vector3 LastFrameColor;
}

/// <summary>The entity is seen before every crowd, as the hero is.</summary>
public struct StandsOut;

/// <summary>The point of its picture on which an entity stands: (0.5, 0) is the middle of the lower edge.</summary>
public struct SpritePivot(float x, float y)
{
    public Vector2 Value = new(x, y);
    public static SpritePivot Center => new(0.5f, 0.5f);
    public static SpritePivot Feet => new(0.5f, 0);
}

/// <summary>The quad as it is drawn, made anew every tick. Larger z lies further back.</summary>
public struct SpriteMatrix
{
    /// <summary>The x axis of the quad, then its y axis.</summary>
    public Vector4 Axes;
    public Vector3 Position;
}

/// <summary>Moves a sprite for this tick only, and scales it for good.</summary>
public struct SpriteTransform
{
    public Vector3 PosOffset;
    public float Scale;
}

/// <summary>The picture of an animation that is shown.</summary>
public struct SpriteIndex
{
    public bool Play;
    public float ElapsedFrames;
    public int Key;
    public int Value;
    public int MaxValue;

    /// <summary>The last picture is shown.</summary>
    public readonly bool IsPlayEnd => MaxValue == Value + 1;
}

/// <summary>The step that a movement of the whole sprite has reached.</summary>
public struct TransformIndex
{
    public bool Play;
    public float ElapsedFrames;
    public int Key;
    public int Value;
    public int MaxValue;
}

public struct SpriteSheetAnimatorData
{
    public int AnimatorId;
    public int AnimationIndex;
}

public struct SpriteSheetAnimationData
{
    public SpriteSheetWrapMode WrapMode;
    public UpdateMode UpdateMode;
    public int Samples;
    /// <summary>0 freezes the unit in its pose.</summary>
    public float Speed;
}

public enum SpriteSheetWrapMode { Default = 0, Clamp = 1, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 }

public enum UpdateMode
{
    /// <summary>Stops while the battle is paused.</summary>
    GameTime,
    EngineDeltaTime,
    UnscaleTime,
}
