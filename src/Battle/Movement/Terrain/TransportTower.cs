namespace Vornhald.Battle.Movement;

/// <summary>Loads while the hero is near; loaded, it fetches him back before he falls.</summary>
public struct TransportTower
{
    /// <summary>The way from the tower to the middle of its circle.</summary>
    public Vector2 Offset;
    public float Radius;
    public float PrepareTime;
    public float ColdTime;
    public TransportTowerState State;
    public float Timer;
}

public enum TransportTowerState
{
    Cooling = -1,
    Idle = 0,
    Charged = 1,
}
