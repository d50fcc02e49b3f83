namespace Vornhald.Battle.Render;

/// <summary>
/// A drawing that is moved sheet by sheet: its sheets from the lowest up, and where each is in every frame of its
/// animations. After the sheets comes what all of them do but the shadow.
/// </summary>
public sealed class Skeleton
{
    readonly (Vector4 Source, Matrix3x2 Part, Vector2 Joint, bool IsShadow)[] sheets;
    readonly Pose[][][] frames; // by animation, then frame
    readonly Vector2 pivot;
    readonly Matrix3x2 toQuad, fromQuad;

    /// <param name="pivot">The point where it stands, in shares of the whole drawing with y up.</param>
    public Skeleton(Puppet puppet, Vector2 pivot, SpriteSheetAnimator animator)
    {
        sheets = [.. puppet.Parts.Select(static part => (part.Sprite.Uv, PartOf(part.Sprite.Part), part.Joint, part.Name == Puppet.Shadow))];
        string[] names = [.. puppet.Parts.Select(static part => part.Name), Puppet.Whole];
        frames = [.. animator.Animations.Select(animation => puppet.Motions.GetValueOrDefault(animation.AnimationName) is { Length: > 0 } motion
            ? [.. motion.Select(frame => (Pose[])[.. names.Select(name => Pose.Of(frame, name))])]
            : (Pose[][])[[.. names.Select(static _ => Pose.Rest)]])];
        this.pivot = new Vector2(pivot.X, 1 - pivot.Y) * puppet.Size;
        toQuad = Matrix3x2.CreateScale(1 / puppet.Size.X, -1 / puppet.Size.Y) * Matrix3x2.CreateTranslation(-0.5f, 0.5f);
        Matrix3x2.Invert(toQuad, out fromQuad);
    }

    public int Count => sheets.Length;
    public Vector4 Source(int sheet) => sheets[sheet].Source;

    /// <summary>Places a sheet on the quad of the whole drawing, which reaches from -0.5 to 0.5.</summary>
    public Matrix3x2 Place(int sheet, ReadOnlySpan<Pose> poses)
    {
        Matrix3x2 place = poses[sheet].About(sheets[sheet].Joint);
        if (!sheets[sheet].IsShadow)
            place *= poses[^1].About(pivot);
        return sheets[sheet].Part * fromQuad * place * toQuad;
    }

    static Matrix3x2 PartOf(Vector4 part) => Matrix3x2.CreateScale(part.Z, part.W) * Matrix3x2.CreateTranslation(part.X, part.Y);

    /// <summary>Brings the poses a share of the way to where the animation has them.</summary>
    internal void Follow(Span<Pose> poses, int animation, float at, bool isLoop, float share)
    {
        Pose[][] all = frames[animation];
        int last = all.Length - 1, now = Math.Min((int)at, last);
        Pose[] from = all[now], to = all[now < last ? now + 1 : isLoop ? 0 : last];
        for (int i = 0; i < poses.Length; i++)
            poses[i] = Pose.Mix(poses[i], Pose.Mix(from[i], to[i], at % 1), share);
    }
}

/// <summary>
/// Lets the drawing of a unit be moved sheet by sheet instead of shown picture by picture. It plays the same animations, and one
/// flows into the next. Every sheet is a sprite of its own, so this is for few: companions and bosses, not crowds.
/// </summary>
public struct SkeletonEntitySkin
{
    public Skeleton Skeleton;

    internal static void Add(World world, Entity entity, Skeleton skeleton)
    {
        var poses = new Buf<Pose>();
        for (int i = 0; i <= skeleton.Count; i++)
            poses.Add(Pose.Rest);
        world.Put(entity, new SkeletonEntitySkin { Skeleton = skeleton });
        world.Put(entity, poses);
    }
}

sealed class SkeletonSkinSystem : BattleSystem
{
    const float Softness = 0.05f; // seconds until a sheet has come two thirds of its way

    float game, world;

    protected override bool Begin()
    {
        (game, world) = (ShareIn(Clock.Delta), ShareIn(Clock.FrameDelta));
        return true;
    }

    static float ShareIn(float seconds) => 1 - MathF.Exp(-seconds / Softness);

    /// <summary>Moves the parts of a drawing, also in a pause for whoever is made to go on then, as a boss that enters.</summary>
    void Move(in SkeletonEntitySkin skin, ref Buf<Pose> poses, in SpriteSheetAnimatorData animator, in SpriteSheetAnimationData data, in SpriteIndex index)
    {
        if ((data.UpdateMode == UpdateMode.GameTime ? game : world) is > 0 and var share)
            skin.Skeleton.Follow(poses.Span, animator.AnimationIndex, index.Play ? index.ElapsedFrames : index.Value,
                data.WrapMode == SpriteSheetWrapMode.Loop, share);
    }
}
