namespace Vornhald.Battle.Buffs;

/// <summary>A buff that makes its weapon fire more. The weapon itself makes the shots, in the same tick.</summary>
abstract class VolleyBuffSystem<T> : BuffSystem<T> where T : struct, IBuffData
{
    /// <summary>Aims anew, and orders the first shots of a volley of that size.</summary>
    protected void Order(Job j, EquipmentData weapon, ref Buf<GenerateJob> shots, ReadOnlySpan<EmissionData> steps, DirType aim,
        Vector2 place, int count, int volley)
    {
        if (!j.Has<EmissionPointData>(j.Self))
            return;
        Rng random = j.Rng();
        Aim(j, ref weapon, ref random, aim, place);
        for (int i = 0; i < count; i++)
            shots.Add(WeaponSystemUtility.CreateGenerateJob(i, volley, weapon, ref random, steps, isLastAttack: false) with { IsExtra = true });
    }

    /// <summary>A single shot beside those that the weapon makes. The buff launches it.</summary>
    protected GenerateJob Prepare(Job j, EquipmentData weapon, ref Rng random, ReadOnlySpan<EmissionData> steps, DirType aim, Vector2 place)
    {
        Aim(j, ref weapon, ref random, aim, place);
        return WeaponSystemUtility.CreateGenerateJob(0, 1, weapon, ref random, steps, isLastAttack: false);
    }

    void Aim(Job j, ref EquipmentData weapon, ref Rng random, DirType aim, Vector2 place)
    {
        weapon.DirType = aim;
        Entity point = j.TryGet(j.Self, out EmissionPointData data) ? data.PointEntity : default;
        WeaponSystemUtility.Aim(j, ref weapon, ref random, point, place, Units, Hero, Services.Control.LastJoyStickValue);
    }

    /// <summary>Hits on the hero that count in this tick.</summary>
    protected bool IsHeroHit(Job j) => j.TryGet(Hero, out Buf<DamageEvent> hits) && hits.Count > 0;
}
