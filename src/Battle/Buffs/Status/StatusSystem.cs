using System.Reflection;

namespace Vornhald.Battle.Buffs;

/// <summary>
/// A buff that changes its unit when it begins, and takes that back when it ends. In between the unit carries the state:
/// what has to be remembered for the end. The dead keep the look they died with.
/// </summary>
abstract class StatusSystem<T, TState> : BuffSystem<T> where T : struct, IBuffData where TState : struct
{
    protected const float Lasting = MathUtility.Infinity;
    static readonly bool isSeen = typeof(T).IsDefined(typeof(TintAttribute), inherit: false);

    static readonly bool holds = HoldsAttribute.All.Contains(typeof(T));

    /// <summary>Begins the status. Null for a unit that it doesn't show on.</summary>
    protected abstract TState? Start(Job j, ref T status);
    protected abstract void End(Job j, in TState state);

    [All<LocalToWorld>, None<Dead, Destroy>]
    void TakeEffect(Job j, ref T status)
    {
        if (holds)
            StatusLook.SetPace(j);
        if (j.Has<TState>(j.Self) || Start(j, ref status) is not { } state)
            return;
        j.Put(j.Self, state);
        if (isSeen)
            StatusLook.Tint(j);
    }

    [All<LocalToWorld>, None<Dead, Destroy>]
    void WearOff(Job j, in TState state)
    {
        if (j.Has<T>(j.Self))
            return;
        End(j, state);
        j.Remove<TState>(j.Self);
        if (isSeen)
            StatusLook.Tint(j);
        if (holds)
            StatusLook.SetPace(j);
    }

    /// <summary>Shows a particle that goes with the unit, for a time or until it is destroyed.</summary>
    protected Entity Show(
        Job j, SpriteSheetParticleValue particle, Vector3 place, float scale, float lifeTime = Lasting, bool ignoreZ = true) =>
        Particles.Create(j, new CreateParticleEvent(particle)
        {
            Position = place, Scale = new Vector3(scale), Parent = j.Self, LifeTime = lifeTime, IgnoreZ = ignoreZ,
        });

    /// <summary>The shorter side of the unit's picture.</summary>
    protected static float Width(Job j) =>
        j.TryGet(j.Self, out SpriteUv sprite) ? Math.Min(Math.Abs(sprite.SpriteQuadScale.X), Math.Abs(sprite.SpriteQuadScale.Y)) : 0;
}

/// <summary>Gives a status the colour of whoever has it.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class TintAttribute(float red, float green, float blue) : Attribute
{
    public Vector4 Color { get; } = new(red, green, blue, 1);
}

/// <summary>
/// How a unit looks and moves in this tick, worked out from all statuses that it has now. They come and go in any order, and
/// none of them knows of the others.
/// </summary>
static class StatusLook
{
    static readonly (ComponentType Status, Vector4 Color)[] tints = [.. typeof(StatusLook).Assembly.GetTypes()
        .Where(static type => type.IsDefined(typeof(TintAttribute), inherit: false)).OrderBy(static type => type.Name, StringComparer.Ordinal)
        .Select(static type => (ComponentTypes.Of(type), type.GetCustomAttribute<TintAttribute>()!.Color))];

    /// <summary>
    /// Colours the unit anew when a status begins or ends that does so. In between others may colour it. Who is hard to see stays so.
    /// </summary>
    public static void Tint(Job j)
    {
        if (j.Has<SpriteColor>(j.Self))
            j.Own<SpriteColor>().BasicColor = ColorOf(j) with { W = j.Own<SpriteColor>().BasicColor.W };
    }

    public static void SetPace(Job j)
    {
        if (j.TryGet(j.Self, out SpriteSheetAnimatorData animator) && animator.AnimationIndex == Animations.Walk) // other movements go on
            j.Own<SpriteSheetAnimationData>().Speed = IsHeld(j) ? 0 : 1;
    }

    /// <summary>The colour of the status that matters most to the player.</summary>
    static Vector4 ColorOf(Job j) =>
        j.Has<Freeze>(j.Self) || j.TryGet(j.Self, out SpeedChange speed) && speed.FreezeJudge ? StatusColors.Frozen
        : Array.Find(tints, tint => j.Has(j.Self, tint.Status)) is { Color.W: > 0 } seen ? seen.Color
        : j.Has<AttackData>(j.Self) && j.TryGet(j.Self, out AttackChange attack) && attack is { FixValue: < 0, NoColorChange: false } ? StatusColors.Weak
        : j.TryGet(j.Self, out ColorChange own) ? new Vector4(own.TargetColor, 1)
        : StatusColors.Normal;

    static readonly ComponentType[] holding = [.. HoldsAttribute.All.Select(ComponentTypes.Of)];
    static bool IsHeld(Job j)
    {
        foreach (ComponentType status in holding) // asked in each tick of each who is held: nothing may be allocated
        {
            if (j.Has(j.Self, status))
                return true;
        }
        return false;
    }
}

/// <summary>Tints that tell the player what a unit suffers from. Red isn't one of them: that is what he suffers from himself.</summary>
static class StatusColors
{
    public static readonly Vector4 Normal = Vector4.One, Frozen = new(0.2688679f, 0.7247503f, 1, 1),
        Weak = new(0.61f, 0.92f, 0.44f, 1);
}
