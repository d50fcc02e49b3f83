namespace Vornhald.Battle.Buffs;

/// <summary>When the hero is hurt, the weapon fires all around.</summary>
[Keep]
public struct BeInjuredReleaseRoundBullet : IBuffData
{
    public float CoolDown;
    public int GenerateCount;

    // While it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class BeInjuredReleaseRoundBulletBuffVariable : BuffVariable<BeInjuredReleaseRoundBullet>;
