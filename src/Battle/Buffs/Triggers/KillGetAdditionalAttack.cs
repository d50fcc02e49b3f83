namespace Vornhald.Battle.Buffs;

/// <summary>A kill may make the weapon fire once more.</summary>
[Keep]
public struct KillGetAdditionalAttack : IBuffData
{
    public float SlashChance;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class KillGetAdditionlAttackBuffVariable : BuffVariable<KillGetAdditionalAttack>;

sealed class KillGetAdditionalAttackBuffSystem : VolleyBuffSystem<KillGetAdditionalAttack>
{
    void Fire(Job j, in KillGetAdditionalAttack buff, ref Buf<GenerateJob> shots, in KillData kills, in EquipmentData weapon,
        in Buf<EmissionData> steps, in LocalToWorld place)
    {
        if (kills.KillPerFrame > 0 && j.Rng().Chance(buff.SlashChance))
            Order(j, weapon, ref shots, steps.Span, DirType.NearestEnemy, place.Position, 1, weapon.BulletCount.Value);
    }
}
