namespace Vornhald.Battle.Buffs;

/// <summary>Keeps all harm from the unit.</summary>
public struct LockHp : IBuffData, IFateRule
{
    public Entity Creator { get; set; }
    public float Time { get; set; }

    /// <summary>Protects the unit for so many seconds at least.</summary>
    internal static void Protect(World world, Entity unit, float seconds)
    {
        if (!world.TryGet(unit, out LockHp present) || present.Time <= seconds && !MathUtility.IsInfinity(present.Time))
            world.Put(unit, present with { Time = seconds });
    }
}
