namespace Vornhald.Battle.Combat;

/// <summary>The unit is dying: it plays its end, pays its drops and then goes.</summary>
public struct Dead
{
    public Entity Killer;
    public Entity KillerBullet;
    /// <summary>Seconds since death.</summary>
    public float Time;
    public bool PlayDeadAnim;
    /// <summary>A boss: its death has been announced.</summary>
    public bool HandleDeadEvent;
}
