namespace Vornhald.Battle.Entities;

/// <summary>
/// What makes a hero special: for himself, and for the weapon he comes with, whatever it evolves into.
/// </summary>
public sealed class HeroFeatures
{
    const float PlainAttack = 100;

    internal HeroConfig Hero { private get; set; } = new();
    /// <summary>What he has to see by at night.</summary>
    internal Light Light { get; set; }

    public void AddToHero(World world, Entity hero)
    {
        foreach (StatEntry entry in Hero.AdditionalFeatures)
            entry.Invoke(world, hero);
        foreach (BuffVariableBase buff in Hero.PlayerBuff)
            buff.AddBuff(world, hero);
    }

    /// <summary>The stronger the hero, the harder his own weapon hits.</summary>
    public void AddToWeapon(World world, Entity weapon, Entity hero)
    {
        world.Get<EquipmentData>(weapon).Atk.ModifyRatio((world.Get<Player>(hero).Atk.Value - PlainAttack) / 100);
        foreach (BuffVariableBase buff in Hero.EquipmentBuff)
            buff.AddBuff(world, weapon);
        foreach (BuffVariableBase buff in Hero.BulletBuff)
            buff.AddBulletBuff(world, weapon);
        foreach (BuffVariableBase buff in Hero.AttackBuff)
            buff.AddAttackBuff(world, weapon);
        foreach (StatModifer modifier in Hero.StatModifiers)
            world.Get<EquipmentData>(weapon).Modify(modifier);
    }
}
