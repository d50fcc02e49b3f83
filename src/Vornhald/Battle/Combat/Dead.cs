namespace Vornhald.Battle.Combat;

/// <summary>The unit is dying: it plays its end, pays its drops and then goes.</summary>
public struct Dead
{
    public Entity Killer;
    public Entity KillerBullet;
    /// <summary>Seconds since death.</summary>
    public float Time;
    public bool PlayDeadAnim;
    /// <summary>The end of the battle was already announced for this death.</summary>
    public bool HandleDeadEvent;
}
