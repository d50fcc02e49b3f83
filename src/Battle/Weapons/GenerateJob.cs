namespace Vornhald.Battle.Weapons;

/// <summary>A shot that the weapon has to make.</summary>
public struct GenerateJob(int maxCount)
{
    /// <summary>Shots in its pattern.</summary>
    public int MaxCount = maxCount;
    /// <summary>Its place in the pattern, from 0.</summary>
    public int CurrentCount;
    public float CurrentAngle;
    /// <summary>Its place, seen from the point from which the weapon fires.</summary>
    public Vector2 CurrentPos;
    /// <summary>Repeats an earlier shot.</summary>
    public bool IsCopy;
    /// <summary>Belongs to the last volley of its attack.</summary>
    public bool IsLastAttack;
    /// <summary>Comes besides the weapon's own attacks, whatever that is busy with.</summary>
    public bool IsExtra;
}

/// <summary>A shot of the weapon that was just made, and waits for its buffs.</summary>
public struct NewGenerateEquipmentLogicData
{
    public Entity Value;
    public GenerateJob GenerateJob;
    /// <summary>Whether it gets none of the weapon's buffs.</summary>
    public bool IgnoreBulletBuff;
}

/// <summary>A shot of the weapon that has to be repeated later.</summary>
public struct ContinuousFiringTask(in GenerateJob shot, float timer)
{
    public GenerateJob GenerateJob = shot with { IsCopy = true };
    public float Timer = timer;
}
