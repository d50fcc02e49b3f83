namespace Vornhald.Battle.Buffs;

/// <summary>Makes the shot stronger and quicker with every hit, and its push weaker.</summary>
[Keep]
public struct NourishingBlood : IBuffData
{
    public float DamageRatio;
    public float ReduceRatio;
    public float EffectSpeedUpValue;
    public float EffectSpeedUpMaxValue;

    public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

sealed class NourishingBloodBuffSystem : BuffSystem<NourishingBlood>
{
    const float ShortestPause = 0.02f;

    void Rage(Job j, ref NourishingBlood buff, ref EquipmentData shot, ref SpriteSheetParticleData particle, in Buf<CollisionEvent> contacts)
    {
        if (contacts.Count == 0 || j.TryGet(j.Self, out ChainSawLogic saw) && saw.State == SawStage.Opening)
            return;
        if (shot.DamageColdDown.Value >= ShortestPause)
            shot.DamageColdDown.ModifyRatio(-buff.ReduceRatio * shot.DamageColdDown.Value);
        float pause = shot.DamageColdDown.Value;
        shot.Atk.ModifyRatio(buff.DamageRatio * pause);
        shot.RepulseForce.ModifyRatio(-buff.ReduceRatio * pause);
        if (particle.PlaySpeed <= buff.EffectSpeedUpMaxValue)
            particle.PlaySpeed *= 1 + buff.EffectSpeedUpValue * pause;
    }
}
