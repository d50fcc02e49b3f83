namespace Vornhald.Battle.Render;

/// <summary>The wish for an animation. Every animated entity carries one; it is carried out in the next tick.</summary>
public struct PlayAnim(int animationIndex, float playSpeed = 1)
{
    public int AnimationIndex = animationIndex;
    public float PlaySpeed = playSpeed;
    public bool IsWanted = true;
}

public static class Animations
{
    // Every unit's animations begin with these.
    public const int Idle = 0, Walk = 1, Fall = 2, Attack = 3;
    // The animations of heroes go on with these.
    public const int Raise = 4, Conjure = 5, Settle = 6;

    /// <summary>
    /// Plays an animation from its first picture on, even the one that plays already. Who is dead falls, and does nothing
    /// else any more.
    /// </summary>
    public static void PlayAnimation(this Job j, Entity entity, int animationIndex, float playSpeed = 1)
    {
        if (animationIndex == Fall || !j.Has<Dead>(entity))
            j.Set(entity, new PlayAnim(animationIndex, playSpeed));
    }

    /// <summary>
    /// Gives an entity that has a <see cref="SpriteUv"/> the animations of a drawing. An unknown drawing gives none.
    /// </summary>
    public static void AddAnimator(this BattleContext battle, Entity entity, string drawing, float speed = 1, float scale = 1)
    {
        if (battle.Pictures.Animator(drawing) is not { } animator)
            return;
        World world = battle.World;
        SpriteSheetAnimation first = animator.Animations[animator.DefaultAnimationIndex];
        int key = SpriteData.GetAnimationsKey(animator.Id, animator.DefaultAnimationIndex);
        world.Put(entity, new SpriteSheetAnimatorData
        {
            AnimatorId = animator.Id, AnimationIndex = animator.DefaultAnimationIndex,
        });
        world.Put(entity, new SpriteSheetAnimationData { WrapMode = first.WrapMode, Samples = first.Samples, Speed = speed });
        world.Put(entity, new SpriteIndex { Play = first.PlayOnStart, Key = key, MaxValue = first.Sprites.Length });
        world.Put(entity, new PlayAnim { IsWanted = false });
        if (first.TransformAnimationData is { } movement)
            world.Put(entity, new TransformIndex { Play = first.PlayOnStart, Key = key, MaxValue = movement.Position.Length });

        SpriteUvScaleData picture = battle.Pictures.Frame(key, 0);
        ref SpriteUv sprite = ref world.Get<SpriteUv>(entity);
        (sprite.Value, sprite.Part) = (picture.Uvs, picture.Part);
        sprite.SpriteQuadScale = picture.Scale;
        sprite.UnitSize = picture.Scale.X * scale;
        sprite.UnitAreaSize = picture.Scale.X * picture.Scale.Y * scale;
        if (battle.Pictures.Skeleton(drawing) is { } skeleton)
            SkeletonEntitySkin.Add(world, entity, skeleton);
    }
}

/// <summary>Begins the animations that other systems asked for.</summary>
sealed class PlayAnimationSystem : BattleSystem
{
    void Begin(Job j, ref PlayAnim wish, ref SpriteSheetAnimatorData animator, ref SpriteSheetAnimationData data,
        ref SpriteIndex index)
    {
        if (!wish.IsWanted)
            return;
        wish.IsWanted = false;
        List<SpriteSheetAnimation> all = Battle.Pictures.Animators[animator.AnimatorId].Animations;
        if ((uint)wish.AnimationIndex >= (uint)all.Count) // a drawing without this animation goes on as it does
            return;
        SpriteSheetAnimation animation = all[wish.AnimationIndex];
        animator.AnimationIndex = wish.AnimationIndex;
        int key = SpriteData.GetAnimationsKey(animator.AnimatorId, wish.AnimationIndex);
        index = new SpriteIndex { Play = animation.PlayOnStart, Key = key, MaxValue = animation.Sprites.Length };
        data = new SpriteSheetAnimationData
        {
            WrapMode = animation.WrapMode, Samples = animation.Samples, Speed = wish.PlaySpeed,
        };
        if (animation.TransformAnimationData is { } movement)
            j.Put(j.Self, new TransformIndex { Play = animation.PlayOnStart, Key = key, MaxValue = movement.Position.Length });
        else if (j.Has<TransformIndex>(j.Self))
            j.Remove<TransformIndex>(j.Self);
    }
}

/// <summary>Lets the animations go on.</summary>
sealed class SpriteSheetAnimationSystem : BattleSystem
{
    float game, world;

    protected override bool Begin()
    {
        (game, world) = (Clock.Delta, Clock.FrameDelta);
        return true;
    }

    void Sprites(ref SpriteIndex index, in SpriteSheetAnimationData data)
    {
        if (index.Play && index.MaxValue > 0)
            Advance(ref index.ElapsedFrames, ref index.Value, ref index.Play, index.MaxValue, data, Delta(data));
    }

    void Transforms(ref TransformIndex index, in SpriteSheetAnimationData data)
    {
        if (index.Play && index.MaxValue > 0)
            Advance(ref index.ElapsedFrames, ref index.Value, ref index.Play, index.MaxValue, data, Delta(data));
    }

    float Delta(in SpriteSheetAnimationData data) => data.UpdateMode == UpdateMode.GameTime ? game : world;

    static void Advance(ref float elapsed, ref int value, ref bool play, int count, in SpriteSheetAnimationData data, float dt)
    {
        elapsed += data.Speed * dt * data.Samples;
        value = (int)elapsed;
        switch (data.WrapMode)
        {
            case SpriteSheetWrapMode.PingPong: // there and back, each end once
                int turn = Math.Max(1, 2 * (count - 1));
                if (elapsed >= turn)
                    elapsed %= turn;
                value = (int)elapsed < count ? (int)elapsed : turn - (int)elapsed;
                break;
            case SpriteSheetWrapMode.ClampForever:
                value = Math.Min(value, count - 1);
                break;
            case var mode when value >= count:
                play = mode == SpriteSheetWrapMode.Loop;
                elapsed = 0;
                value = count - 1;
                break;
        }
    }
}

/// <summary>Scales sprites, and moves those whose animation moves them as a whole.</summary>
sealed class SpriteTransformSystem : BattleSystem
{
    void Scale(ref NonUniformScale scale, in SpriteTransform sprite) => scale = new NonUniformScale(sprite.Scale);

    void Sample(ref SpriteTransform sprite, ref Rotation rotation, ref NonUniformScale scale, in TransformIndex index)
    {
        (int animator, int animation) = Math.DivRem(index.Key, SpriteSheetAnimator.MaxAnimations);
        TransformAnimationData movement = Battle.Pictures.Animators[animator].Animations[animation].TransformAnimationData!;
        float side = scale.X < 0 ? -1 : 1;
        sprite.PosOffset += movement.Position[index.Value] * new Vector3(side, 1, 1);
        rotation.Angle = movement.Rotation[index.Value] * side;
        scale.XY *= movement.Scale[index.Value];
    }
}
