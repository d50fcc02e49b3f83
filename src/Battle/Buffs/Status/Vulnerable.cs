namespace Vornhald.Battle.Buffs;

/// <summary>The first hit of each tick hurts more.</summary>
[Tint(0.75f, 0.5f, 0.95f)]
public struct Vulnerable : IGraded
{
    /// <summary>0.5 is half as much again.</summary>
    [Sum] public float DamageAdd;

    public Entity Creator { get; set; }
    public float Time { get; set; }

    readonly float IGraded.Strength => DamageAdd;
}

public struct VulnerableState;

/// <summary>The unit has had its chance to get faster.</summary>
public struct VulnerableInit;

/// <summary>Shows it. The damage itself is the matter of <see cref="DamageFactors"/>.</summary>
sealed class VulnerableBuffSystem : StatusSystem<Vulnerable, VulnerableState>
{
    protected override VulnerableState? Start(Job j, ref Vulnerable status) => new VulnerableState();
    protected override void End(Job j, in VulnerableState state) { }

    [All<Enemy, Vulnerable>, None<VulnerableInit>]
    void Hurry(Job j, ref SpeedData speed)
    {
        if (j.TryGet(Hero, out VulnerableSpeedUp faster))
            speed.FixValue.Ratio += faster.SpeedUpRadio;
        j.Add<VulnerableInit>(j.Self);
    }
}
