namespace Vornhald.Battle.Buffs;

/// <summary>
/// Makes the shot stronger and quicker while it hits somebody, and its push weaker. How many it hits doesn't matter, or it would do nothing
/// for one and wonders in a crowd.
/// </summary>
[Keep]
public struct NourishingBlood : IBuffData
{
    /// <summary>What it gains and loses in a second of hits.</summary>
    public float DamageRatio;
    public float ReduceRatio;
    public float EffectSpeedUpValue;
    public float EffectSpeedUpMaxValue;
    /// <summary>The seconds of hits after which it gains nothing more: both gains multiply. 0 for no end.</summary>
    public float WarmAfter;

    // These change while it lasts.
    public float Worked;
    public float SinceHit;

    public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

sealed class NourishingBloodBuffSystem : BuffSystem<NourishingBlood>
{
    const float ShortestPause = 0.02f;

    void Rage(Job j, ref NourishingBlood buff, ref EquipmentData shot, ref SpriteSheetParticleData particle, in Buf<CollisionEvent> contacts)
    {
        buff.SinceHit += Dt;
        if (contacts.Count == 0 || j.TryGet(j.Self, out ChainSawLogic saw) && saw.State == SawStage.Opening)
            return;
        float worked = Math.Min(buff.SinceHit, shot.DamageColdDown.Value);
        buff.SinceHit = 0;
        if (buff.WarmAfter > 0 && buff.Worked >= buff.WarmAfter)
            return;
        buff.Worked += worked;
        if (shot.DamageColdDown.Value >= ShortestPause)
            shot.DamageColdDown.ModifyRatio(-buff.ReduceRatio * worked);
        shot.Atk.ModifyRatio(buff.DamageRatio * worked);
        shot.RepulseForce.ModifyRatio(-buff.ReduceRatio * worked);
        if (particle.PlaySpeed <= buff.EffectSpeedUpMaxValue)
            particle.PlaySpeed *= 1 + buff.EffectSpeedUpValue * worked;
    }
}
