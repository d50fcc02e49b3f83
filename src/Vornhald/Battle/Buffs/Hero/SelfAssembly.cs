namespace Vornhald.Battle.Buffs;

/// <summary>The hero falls apart instead of dying, once, and puts himself together again.</summary>
public struct SelfAssembly : IBuffData
{
    /// <summary>Hit points he has then.</summary>
    public float LockValue;
    public float AssemblyDistance;
    public float AddSpeedRatio;
    public int AnimId;
    public float WaveRadius;
    public float DizzinessTime;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class SelfAssemblyVariable : BuffVariable<SelfAssembly>
{
    protected override SelfAssembly Add(SelfAssembly present, SelfAssembly added) =>
        base.Add(present, added) with { Time = MathUtility.Infinity };
}
