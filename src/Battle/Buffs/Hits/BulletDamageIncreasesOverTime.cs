namespace Vornhald.Battle.Buffs;

/// <summary>The shot gets stronger as it flies.</summary>
[Keep]
public struct BulletDamageIncreasesOverTime : IBuffData
{
    public float ReachMaxDamageTime;
    public float DamageIncreaseRatio;

    // These change while it lasts.
    public float Timer;
    internal readonly float Gain => DamageIncreaseRatio * Math.Min(Timer / ReachMaxDamageTime, 1);

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class BulletDamageIncreasesOverTimeBuffSystem : BuffSystem<BulletDamageIncreasesOverTime>
{
    void Strengthen(ref BulletDamageIncreasesOverTime buff, ref EquipmentData shot)
    {
        if (buff.Timer >= buff.ReachMaxDamageTime)
            return;
        shot.Atk.NoMore(buff.Gain);
        buff.Timer += Dt;
        shot.Atk.More(buff.Gain);
    }
}
