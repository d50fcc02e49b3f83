namespace Vornhald.Battle.Buffs;

/// <summary>The hero can't move.</summary>
public struct StillState : IHeroBuff
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The speed that somebody gets back who is held.</summary>
public record struct HeldSpeed(float Value);

sealed class StillStateBuffSystem : BuffSystem<StillState>
{
    [All<StillState>, None<HeldSpeed, Dead, Destroy>]
    void Hold(Job j, ref SpeedData speed)
    {
        j.Put(j.Self, new HeldSpeed(speed.BasicValue));
        speed.BasicValue = 0;
    }

    [None<StillState>]
    void Free(Job j, in HeldSpeed held, ref SpeedData speed)
    {
        speed.BasicValue += held.Value;
        j.Remove<HeldSpeed>(j.Self);
    }
}
