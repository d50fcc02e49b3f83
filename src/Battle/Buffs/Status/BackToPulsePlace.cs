namespace Vornhald.Battle.Buffs;

/// <summary>Lets whoever was pushed walk back.</summary>
[Keep]
public struct BackToPulsePlace : IBuffData
{
    /// <summary>Seconds without steering until he does.</summary>
    public float WaitTime;
    public float SpeedPlus;

    // These change while it lasts.
    public Vector2 OriginPos;
    public bool CanBackToPos;
    public Vector2 OriginVector;
    public float Timer;
    public bool IsSpeedUp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class BackToRepulsePlaceSystem : BuffSystem<BackToPulsePlace>
{
    void Return(Job j, ref BackToPulsePlace way, ref SpeedData speed, ref Translation place, in Buf<ForceEvent> forces)
    {
        if (forces.Count > 0 && !way.CanBackToPos)
            (way.CanBackToPos, way.Timer, way.OriginPos) = (true, 0, place.XY);
        bool isElsewhere = Services.Control.JoyStickValue != Vector2.Zero || j.Has<TransportTag>(j.Self);
        if (isElsewhere)
            Stop(ref way, ref speed);
        if (isElsewhere || forces.Count > 0 || !way.CanBackToPos || (way.Timer += Dt) < way.WaitTime)
            return;
        if (!way.IsSpeedUp)
        {
            (way.IsSpeedUp, way.OriginVector) = (true, place.XY - way.OriginPos);
            speed.FixValue.Ratio += way.SpeedPlus;
        }
        place.XY = Map.Walk(place.XY, (way.OriginPos - place.XY).Direction() * (speed.Value * Dt), isPlayer: true);
        if (Vector2.Dot(place.XY - way.OriginPos, way.OriginVector) <= 0)
            Stop(ref way, ref speed);
    }

    static void Stop(ref BackToPulsePlace way, ref SpeedData speed)
    {
        if (way.IsSpeedUp)
            speed.FixValue.Ratio -= way.SpeedPlus;
        way.IsSpeedUp = way.CanBackToPos = false;
    }
}
