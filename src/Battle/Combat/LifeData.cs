namespace Vornhald.Battle.Combat;

/// <summary>How many seconds a unit has lived, and may live; -1 is for ever.</summary>
public struct LifeData(float maxLife)
{
    public float MaxLife = maxLife;
    public float Timer;
}
