namespace Vornhald.Battle.Buffs;

/// <summary>The hero's last hit points hold while he is under a shot of the bell.</summary>
public struct BulletLockHp : IBuffData
{
    public float LockValue;
    /// <summary>The point that must be under it, seen from the hero.</summary>
    [Keep] public Vector2 offset;
    /// <summary>It holds a few seconds longer.</summary>
    [Keep] public float RemoveMaxTime;

    // While it lasts.
    public Entity NearBullet;
    [Keep] public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class BulletLockHpVariable : BuffVariable<BulletLockHp>;
