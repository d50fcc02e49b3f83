namespace Vornhald.Battle.Render;

/// <summary>The animations of one drawing, at most ten. Units name theirs by the address of the drawing, such as
/// "battle/enemies/gloop".</summary>
public sealed class SpriteSheetAnimator
{
    public const int MaxAnimations = 10;

    /// <summary>The place in the battle's list of animators.</summary>
    public int Id { get; set; }
    public int DefaultAnimationIndex { get; set; }
    public List<SpriteSheetAnimation> Animations { get; set; } = [];
}

public sealed class SpriteSheetAnimation
{
    public string AnimationName { get; set; } = "";
    public bool PlayOnStart { get; set; } = true;
    /// <summary>Pictures a second.</summary>
    public int Samples { get; set; } = 30;
    public SpriteSheetWrapMode WrapMode { get; set; }
    public string[] Sprites { get; set; } = [];
    public TransformAnimationData? TransformAnimationData { get; set; }
}

/// <summary>Moves, turns (in radians) and scales the whole sprite, a step for each element.</summary>
public sealed class TransformAnimationData
{
    public Vector3[] Position { get; set; } = [];
    public float[] Rotation { get; set; } = [];
    public Vector2[] Scale { get; set; } = [];
}
