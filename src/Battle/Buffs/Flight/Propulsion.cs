namespace Vornhald.Battle.Buffs;

/// <summary>Pushes the hero on where he steers to.</summary>
public struct Propulsion : IBuffData
{
    [Sum] public float Speed;
    /// <summary>Degrees beside the way the shot looks.</summary>
    [Sum] public float AngleOffset;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class PropulsionBuffSystem : BuffSystem<Propulsion>
{
    /// <summary>How many shots push with all their might: as many as a bell without parts calls. A larger shoal is no faster.</summary>
    const float Shoal = 18;

    Query pushing = null!;

    protected override void OnCreate() => pushing = World.Query<Propulsion>();

    [None<Dead, Destroy>]
    void Push(Job j, ref Propulsion push, in Rotation rotation)
    {
        if (j.Has<StillState>(Hero))
        {
            push.Time = 0;
            return;
        }
        if (Battle.IsHeroHeld())
            return;
        bool isOnRun = j.Has<ParkourState>(Hero);
        Vector2 way = isOnRun ? Vector2.UnitY : EcsMath.ToVector(rotation.Angle + push.AngleOffset * MathF.PI / 180);
        if (isOnRun || Vector2.Dot(way, Services.Control.JoyStickValue) > 0) // else he couldn't turn or stop
            PushSteadily(j, Hero, push.Speed * Math.Min(Shoal / pushing.Count, 1), way);
    }
}
