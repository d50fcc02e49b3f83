namespace Vornhald.Battle.Buffs;

/// <summary>Lets the weapon fire all around when the hero is hurt.</summary>
[Keep]
public struct BeInjuredReleaseRoundBullet : IBuffData
{
    public float CoolDown;
    public int GenerateCount;

    // These change while it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

[After<RecoilBuffSystem>] // these shots come for nothing: they neither push the hero nor are they repeated
sealed class BeInjuredReleaseRoundBulletBuffSystem : VolleyBuffSystem<BeInjuredReleaseRoundBullet>
{
    static readonly EmissionData[] allAround =
        [new EmissionData { EmissionDataType = EmissionDataType.Rotation, SpawnAngleRangeType = SpawnAngleRangeType.AllRound }];

    void Fire(Job j, ref BeInjuredReleaseRoundBullet buff, ref Buf<GenerateJob> shots, in EquipmentData weapon, in LocalToWorld place)
    {
        if ((buff.Timer += Dt) <= buff.CoolDown || !IsHeroHit(j))
            return;
        buff.Timer = 0;
        Order(j, weapon, ref shots, allAround, DirType.NearestEnemy, place.Position, buff.GenerateCount, buff.GenerateCount);
    }
}
