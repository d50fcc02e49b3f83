namespace Vornhald.Battle.Buffs;

/// <summary>Puts buffs on somebody from outside. There is no other way, as this one asks whether he is spared.</summary>
static class Immunity
{
    /// <summary>Tells whether he got it. Whoever has its kind already keeps what he has, unless it begins anew.</summary>
    public static bool Give<T>(this Job j, Entity target, in T buff, bool anew = false) where T : struct, IBuffData
    {
        Rng rng = j.Rng();
        if (j.Has<T>(target) ? !anew : j.TryGet(target, out Buf<ImmuneBuffData> immunities) && Spares<T>(immunities, ref rng))
            return false;
        j.Put(target, buff);
        return true;
    }

    /// <summary>Gives it also to whoever has a weaker one, unless that lasts for good.</summary>
    public static bool GiveStronger<T>(this Job j, Entity target, in T buff) where T : struct, IGraded<T> =>
        j.Give(target, buff, anew: j.TryGet(target, out T present) && !MathUtility.IsInfinity(present.Time) && buff.Outdoes(present));

    /// <summary>Gives a buff from the main thread.</summary>
    public static bool Give<T>(this World world, Entity target, in T buff, bool anew = false) where T : struct, IBuffData
    {
        if (world.Has<T>(target) ? !anew : world.TryGet(target, out Buf<ImmuneBuffData> immunities) && Spares<T>(immunities, ref world.Random))
            return false;
        world.Put(target, buff);
        return true;
    }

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
