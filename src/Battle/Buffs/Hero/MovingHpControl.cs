namespace Vornhald.Battle.Buffs;

/// <summary>Standing costs hit points, moving brings them back.</summary>
public struct MovingHpControl : IBuffData
{
    /// <summary>The share of the missing hit points that he gets in a second.</summary>
    [Sum] public float RestoreValueRatio;
    /// <summary>The share of all hit points that he loses in a second.</summary>
    [Sum] public float ReduceHpRatio;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class MovingHpControlBuffSystem : BuffSystem<MovingHpControl>
{
    [None<Dead, Destroy, LockHp>]
    void Change(Job j, in MovingHpControl buff, ref HPData hp, in MoveData movement)
    {
        if (Battle.IsDecided) // whoever has won may stand and look
            return;
        float most = hp.Hp.MaxValue.Value;
        if (hp.Hp.CurrentValue <= 0)
            SelfAssembly.FallOrDie(j);
        else if (movement.StopTime > 0)
            hp.Hp.CurrentValue = BulletLockHp.Keep(j, hp.Hp.CurrentValue, hp.Hp.CurrentValue - buff.ReduceHpRatio * most * Dt);
        else
            hp.Hp.CurrentValue += buff.RestoreValueRatio * (most - hp.Hp.CurrentValue) * Dt;
    }
}
