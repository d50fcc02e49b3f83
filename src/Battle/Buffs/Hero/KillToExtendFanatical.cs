namespace Vornhald.Battle.Buffs;

/// <summary>Kills make a frenzy longer, but less and less.</summary>
[Keep]
public struct KillToExtendFanatical : IHeroBuff
{
    /// <summary>Seconds that a kill gains.</summary>
    public float FanaticalValueByKill;
    /// <summary>Seconds for which a period lasts.</summary>
    public float FanaticalTimeRate;
    /// <summary>The part of the gain that is left with each period.</summary>
    public float FanaticalValueRate;
    public float StartTime;
    [GoesOn] public float CurrentAttenuationRate;
    /// <summary>Seconds that can be gained in a period.</summary>
    public float MaxGetTime;

    // These change while it lasts.
    [GoesOn] public float TotalTimer;
    [GoesOn] public float CountDownTimer;
    [GoesOn] public float MaxGetTimeCount;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class KillToExtendFanaticalBuffSystem : BuffSystem<KillToExtendFanatical>
{
    void Extend(ref KillToExtendFanatical buff, ref FanaticismStatus frenzy)
    {
        if ((buff.TotalTimer += Dt) < buff.StartTime)
            return;
        if (buff.MaxGetTimeCount < buff.MaxGetTime)
        {
            float gain = buff.FanaticalValueByKill * buff.CurrentAttenuationRate * Battle.Get<Kills>().Count;
            frenzy.Timer += gain;
            buff.MaxGetTimeCount += gain;
        }
        if ((buff.CountDownTimer += Dt) < buff.FanaticalTimeRate)
            return;
        buff.MaxGetTimeCount = buff.CountDownTimer = 0;
        buff.CurrentAttenuationRate *= buff.FanaticalValueRate;
    }
}
