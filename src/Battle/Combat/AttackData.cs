namespace Vornhald.Battle.Combat;

/// <summary>A creature hurts the hero by being near.</summary>
public struct AttackData
{
    /// <summary>Damage per second.</summary>
    public float Atk;
    public float AttackRange;
    /// <summary>The attack the creature was created with.</summary>
    public float InitAtk;
}

/// <summary>A second point beside the creature from which it attacks.</summary>
public struct AttackOffset
{
    public Vector2 Offset;
    public bool RotateWithEntity;
    /// <summary>Shifts the drawing depth.</summary>
    public float ZOffset;
}

/// <summary>Hands the buffs of the creature to a hero in range, again and again.</summary>
public struct AddBuffToPlayer
{
    public float ColdDown;
    /// <summary>Seconds of grace at first.</summary>
    public float SafeCountDown;
    public float Timer;
}
