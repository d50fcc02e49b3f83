namespace Vornhald.Battle.Combat;

/// <summary>A creature hurts the hero by being near.</summary>
public struct AttackData
{
    /// <summary>Damage per second, before a status changes it.</summary>
    public float Atk;
    /// <summary>The share that a status adds to it for now: -0.4 is 40 % less.</summary>
    public float Change;
    /// <summary>
    /// How far it reaches without the hero's body, which keeps everybody farther away than this. Whoever asks who is near asks <see
    /// cref="Reaches"/>.
    /// </summary>
    public float AttackRange;
    /// <summary>The attack the creature was created with.</summary>
    public float InitAtk;

    /// <summary>Damage of its touch in a second.</summary>
    public readonly float Touch => Math.Max(Atk * (1 + Change), 0);

    /// <param name="way">The way from the creature to the hero.</param>
    /// <param name="longer">The share by which all creatures reach farther.</param>
    public readonly bool Reaches(Vector2 way, float longer = 0) => way.Length() < Reach(longer);

    /// <summary>How far from it the hero is touched.</summary>
    public readonly float Reach(float longer)
    {
        const float HeroBody = 1;
        return MathF.Sqrt(HeroBody + AttackRange * AttackRange) * (1 + longer);
    }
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
