namespace Vornhald.Battle.Buffs;

/// <summary>Whoever it kills brings the shot once more.</summary>
public struct ContinuousChop : IBuffData
{
    /// <summary>It appears as far from the weapon.</summary>
    public Vector2 RandomRange;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class ContinuousChopVariable : BuffVariable<ContinuousChop>
{
    public override void AddBulletBuff(World world, Entity weapon)
    {
        base.AddBulletBuff(world, weapon);
        world.Add<Buf<ContiousBuffer>>(weapon);
    }
}

/// <summary>On a weapon: a shot that rests until its time has come.</summary>
public struct ContiousBuffer
{
    public float Timer;
    public Entity BulletEntity;
    /// <summary>Beside the weapon.</summary>
    public Vector3 BulletPos;
}
