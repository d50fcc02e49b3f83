namespace Vornhald.Battle.Buffs;

/// <summary>A kill may make the weapon fire once more.</summary>
[Keep]
[FormerKind("KillGetAdditionlAttackBuffVariable")]
public struct KillGetAdditionalAttack : IBuffData
{
    public float SlashChance;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

[After<RecoilBuffSystem>] // these shots come for nothing: they neither push the hero nor are they repeated
sealed class KillGetAdditionalAttackBuffSystem : VolleyBuffSystem<KillGetAdditionalAttack>
{
    void Fire(Job j, in KillGetAdditionalAttack buff, ref Buf<GenerateJob> shots, in KillData kills, in EquipmentData weapon,
        in Buf<EmissionData> steps, in LocalToWorld place)
    {
        if (kills.KillPerFrame > 0 && j.Rng().Chance(buff.SlashChance))
            Order(j, weapon, ref shots, steps.Span, DirType.NearestEnemy, place.Position, 1, weapon.BulletCount.Value);
    }
}
