namespace Vornhald.Battle.Buffs;

/// <summary>Lets the weapon fire another volley after some.</summary>
[Keep]
public struct AdditionalAttack : IBuffData
{
    public int AttackCount;

    // These change while it lasts.
    public float BulletCounter;
    public float DeferShootTimer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class AdditionalAttackBuffSystem : VolleyBuffSystem<AdditionalAttack>
{
    const float Pause = 0.1f;

    void Fire(Job j, ref AdditionalAttack buff, ref Buf<GenerateJob> shots, in EquipmentData weapon, in Buf<EmissionData> steps,
        in LocalToWorld place)
    {
        buff.BulletCounter += shots.Count;
        int volley = weapon.BulletCount.Value;
        if (buff.BulletCounter < buff.AttackCount * volley || (buff.DeferShootTimer += Dt) <= Pause)
            return;
        buff.BulletCounter = buff.DeferShootTimer = 0;
        Order(j, weapon, ref shots, steps.Span, DirType.SecondNearestEnemy, place.Position, volley, volley);
    }
}
