namespace Vornhald.Battle.Buffs;

/// <summary>Fireflies rise from the enemy when he dies, the more often he was infected the more.</summary>
public struct FireflyParasitism : IBuffData
{
    /// <summary>How often he was infected.</summary>
    [Sum] public int Value;
    /// <summary>Fireflies for each time.</summary>
    [Sum] public int FireflyParasitismRatio;
    [Sum] public int FireflyParasitismMaxCount;
    [Sum] public float BulletSpeedRatio;
    [Sum] public float BulletSizeRatio;
    [Sum] public float BulletAtkRatio;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class FireflyParasitismStatEntry : BuffVariable<FireflyParasitism>
{
    protected override FireflyParasitism Add(FireflyParasitism present, FireflyParasitism added) =>
        base.Add(present, added) with { Time = MathUtility.Infinity };
}
