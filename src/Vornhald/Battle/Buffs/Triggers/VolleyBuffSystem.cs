namespace Vornhald.Battle.Buffs;

/// <summary>A buff that makes its weapon fire more. The weapon itself makes the shots, in the same tick.</summary>
abstract class VolleyBuffSystem<T> : BuffSystem<T> where T : struct, IBuffData
{
    /// <summary>Aims anew, and orders the first shots of a volley of that size.</summary>
    protected void Order(Job j, EquipmentData weapon, ref Buf<GenerateJob> shots, ReadOnlySpan<EmissionData> steps, DirType aim,
        Vector2 place, int count, int volley)
    {
        if (!j.TryGet(j.Self, out EmissionPointData point))
            return;
        Rng random = j.Rng();
        weapon.DirType = aim;
        WeaponSystemUtility.Aim(j, ref weapon, ref random, point.PointEntity, place, Units, Hero, Services.Control.LastJoyStickValue);
        for (int i = 0; i < count; i++)
            shots.Add(WeaponSystemUtility.CreateGenerateJob(i, volley, weapon, ref random, steps, isLastAttack: false));
    }

    /// <summary>Hits on the hero that count in this tick.</summary>
    protected bool IsHeroHit(Job j) => j.TryGet(Hero, out Buf<DamageEvent> hits) && hits.Count > 0;
}
