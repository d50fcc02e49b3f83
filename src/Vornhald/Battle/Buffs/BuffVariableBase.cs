namespace Vornhald.Battle.Buffs;

/// <summary>A configured buff, given to the hero, a weapon, its shots or whoever they hit.</summary>
public abstract class BuffVariableBase
{
    public abstract void AddBuff(World world, Entity entity);
    /// <summary>Each shot of the weapon gets it from now on.</summary>
    public abstract void AddBulletBuff(World world, Entity weapon);
    /// <summary>Whoever a shot of the weapon hits gets it from now on.</summary>
    public abstract void AddAttackBuff(World world, Entity weapon);
}
