namespace Vornhald.Battle.Enemies;

static class AnimationEnd
{
    /// <summary>The visited unit has shown the whole animation. Whoever has no pictures has nothing to wait for.</summary>
    public static bool IsPlayed(this Job j, int animation) =>
        !j.TryGet(j.Self, out SpriteSheetAnimatorData animator) || !j.TryGet(j.Self, out SpriteIndex frame)
        || animator.AnimationIndex == animation && frame.IsPlayEnd;

    /// <summary>The visited unit is in the middle of the animation, and hasn't begun with something else.</summary>
    public static bool IsPlaying(this Job j, int animation) =>
        j.TryGet(j.Self, out SpriteSheetAnimatorData animator) && animator.AnimationIndex == animation && !j.IsPlayed(animation);
}
