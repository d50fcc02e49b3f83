namespace Vornhald.Battle.Buffs;

/// <summary>Twice as many shots, all at once, that live half as long.</summary>
public struct Scattering : IBuffData
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The weapon has been changed.</summary>
public struct ScatteringState;

sealed class ScatteringBuffSystem : BuffSystem<Scattering>
{
    [All<Scattering>, None<ScatteringState>]
    void Scatter(Job j, ref EquipmentData weapon)
    {
        weapon.BulletDuration.ModifyRatio(-0.5f);
        weapon.GenerateInterval.ModifyRatio(-1);
        weapon.BulletCount.ModifyRatio(1);
        j.Add<ScatteringState>(j.Self);
    }
}
