namespace Vornhald.Battle.Buffs;

/// <summary>Puts buffs on somebody from outside. There is no other way, as this one asks whether he is spared.</summary>
static class Immunity
{
    /// <summary>Tells whether he got it. Whoever has its kind already keeps what he has, unless it begins anew or does more.</summary>
    public static bool Give<T>(this Job j, Entity target, in T buff, bool anew = false) where T : struct, IBuffData
    {
        Rng rng = j.Rng();
        if (j.TryGet(target, out T present) ? !Replaces(buff, present, anew)
            : j.TryGet(target, out Buf<ImmuneBuffData> immunities) && Spares<T>(immunities, ref rng))
            return false;
        j.Put(target, buff);
        return true;
    }

    /// <summary>Gives a buff from the main thread.</summary>
    public static bool Give<T>(this World world, Entity target, in T buff, bool anew = false) where T : struct, IBuffData
    {
        if (world.TryGet(target, out T present) ? !Replaces(buff, present, anew)
            : world.TryGet(target, out Buf<ImmuneBuffData> immunities) && Spares<T>(immunities, ref world.Random))
            return false;
        world.Put(target, buff);
        return true;
    }

    /// <summary>
    /// Whether a buff takes the place of the one that somebody has. Of <see cref="IGraded"/> ones the stronger stays, and what lasts for good.
    /// One that is nearly out doesn't end a weaker one that has more to do.
    /// </summary>
    public static bool Replaces<T>(in T added, in T present, bool anew = false) where T : struct, IBuffData =>
        added is not IGraded one || present is not IGraded other ? anew
        : !MathUtility.IsInfinity(present.Time) && (one.Strength > other.Strength
            && (MathUtility.IsInfinity(added.Time) || one.Strength * added.Time >= other.Strength * present.Time)
            || anew && one.Strength == other.Strength);

    public static bool Spares<T>(in Buf<ImmuneBuffData> immunities, ref Rng rng) where T : struct, IBuffData
    {
        ComponentType kind = ComponentTypes.Of(typeof(T));
        foreach (ref readonly ImmuneBuffData immunity in immunities.Span)
        {
            if (immunity.BuffType == kind && rng.Chance(immunity.Probability))
                return true;
        }
        return false;
    }
}
