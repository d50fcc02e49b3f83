namespace Vornhald.Battle.Buffs;

/// <summary>A shock wave goes out when the hero is hurt.</summary>
public struct BeDamagedShockWave : IHeroBuff
{
    /// <summary>Seconds until the next wave.</summary>
    public float InnerCd;
    public FloatNumeric Radius;
    public FloatNumeric Distance;

    // These change while it lasts.
    [GoesOn] public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class BeDamagedShockWaveBuffSystem : BuffSystem<BeDamagedShockWave>
{
    [None<Dead, Destroy>]
    void Answer(Job j, ref BeDamagedShockWave wave, in Buf<DamageEvent> hits, in LocalToWorld place)
    {
        if ((wave.Timer += Dt) < wave.InnerCd || hits.Count == 0)
            return;
        ShockWaveLogic.Release(j, Particles, place, wave.Radius.Value, wave.Distance.Value);
        wave.Timer = 0;
    }
}
