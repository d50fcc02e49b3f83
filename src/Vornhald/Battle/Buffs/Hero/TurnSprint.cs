namespace Vornhald.Battle.Buffs;

/// <summary>Pulling the stick from one side to the other makes the hero dash.</summary>
[Keep]
public struct TurnSprint : IBuffData
{
    /// <summary>Seconds the player has for it.</summary>
    public float MaxJobStickValueDuration;
    public float DashPrepareTime;
    public float MoveSpeedAddRatio;
    public float DashTime;
    public float DashCD;
    /// <summary>Leaves fire, in three stages.</summary>
    [Sum] public bool MoreFire;
    [Sum] public Vector2 ColliderOneSize;
    [Sum] public Vector2 ColliderTwoSize;
    [Sum] public Vector2 ColliderThreeSize;
    [Sum] public float ColliderBornInterval;
    [Sum] public float CheckBornInterval;
    [Sum] public float FireDamageRate;
    [Sum] public float FireRate;
    /// <summary>The hero rides: he plays the action instead of running.</summary>
    public bool Rider;
    public int ActionId;

    // While it lasts.
    public int ExtraFireState;
    public Vector3 FireBornPos;
    public float CheckPointCountTimer;
    public int Stage;
    public float MaxJobStickValueTimer;
    public Vector2 SecondLeaveJobStickBackUp;
    public float LeaveMaxJobStickValueTimer;
    public int LeaveMaxJobStickValueState;
    public Vector2 LeaveMaxJobStickValueBackUp;
    public float DashPrepareTimer;
    public Vector2 DashDirBackUp;
    public bool StartDash;
    public float DashTimer;
    public float CDTimer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class TurnSprintBuffVariable : BuffVariable<TurnSprint>
{
    public override void AddBuff(World world, Entity entity)
    {
        base.AddBuff(world, entity);
        world.Add<Buf<ExtraFireCheckPoint>>(entity);
    }
}

/// <summary>Where the dash may leave more fire.</summary>
public record struct ExtraFireCheckPoint(Vector3 Value);
