namespace Vornhald.Battle.Weapons;

static class WeaponStrength
{
    /// <summary>
    /// How many times as hard a weapon hits as it did when it was new; 0 for none. That a single shot has the damage of all that are in
    /// it is no strength.
    /// </summary>
    public static float Of(World world, Entity weapon)
    {
        if (!world.TryGet(weapon, out EquipmentData data) || data.Atk.BasicValue <= 0)
            return 0;
        return data.Atk.Value / data.Atk.BasicValue / (world.TryGet(weapon, out BulletsGather one) ? one.Weight : 1);
    }
}
