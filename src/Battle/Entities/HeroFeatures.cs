namespace Vornhald.Battle.Entities;

/// <summary>
/// What makes a hero special, for himself and for the weapon he comes with, whatever it evolves into: by nature, by the
/// breakthroughs and skills he has reached, and by what he wears.
/// </summary>
public sealed class HeroFeatures
{
    sealed class Bonuses : HeroBonuses;

    const float PlainAttack = 100;

    readonly List<HeroBonuses> sources = [];
    Bonuses? worn;

    /// <summary>The light that he has to see by at night.</summary>
    internal Light Light { get; set; }

    internal void Learn(HeroConfig hero, int breakthroughs, int skills, OrnamentConfig? ornament)
    {
        sources.Clear();
        sources.Add(new Bonuses
        {
            AdditionalFeatures = hero.AdditionalFeatures, StatModifiers = hero.StatModifiers, PlayerBuff = hero.PlayerBuff,
            EquipmentBuff = hero.EquipmentBuff, BulletBuff = hero.BulletBuff, AttackBuff = hero.AttackBuff,
        });
        sources.AddRange(hero.Learned(breakthroughs, skills));
        worn = ornament == null ? null : new Bonuses
        {
            AdditionalFeatures = ornament.AdditionalFeatures, StatModifiers = ornament.StatModifiers,
            EquipmentBuff = ornament.EquipmentBuff, BulletBuff = ornament.BulletBuff, AttackBuff = ornament.AttackBuff,
        };
        if (worn != null)
            sources.Add(worn);
    }

    /// <summary>Gives the hero his features. What he wears comes before what he has learnt, which may improve it.</summary>
    public void AddToHero(BattleContext battle, Entity hero)
    {
        foreach (HeroBonuses source in sources.OrderBy(source => source == sources[0] ? 0 : source == worn ? 1 : 2))
        {
            foreach (StatEntry entry in source.AdditionalFeatures)
                entry.Invoke(battle, hero);
            foreach (BuffVariableBase buff in source.PlayerBuff)
                buff.AddBuff(battle.World, hero);
        }
    }

    /// <summary>Whether it counts in this battle what the player and his pets have gained for weapons.</summary>
    internal bool HasEnhancements { get; set; }

    public void EnhanceWeapon(BattleContext battle, Entity weapon, Entity hero)
    {
        if (!HasEnhancements)
            return;
        foreach (GlobalEnhancementConfig enhancement in Database.Get<GlobalEnhancementOverSeaDatabase>(GlobalEnhancementOverSeaDatabase.Equipment)?.Values
            ?? [])
        {
            if (battle.Loadout.LevelOf(enhancement) is > 0 and int level)
                enhancement.InvokeLevelValue(level, battle, hero, weapon);
        }
    }

    /// <summary>The stronger the hero, the harder his own weapon hits.</summary>
    public void AddToWeapon(World world, Entity weapon, Entity hero)
    {
        world.Get<EquipmentData>(weapon).Atk.More(world.Get<Player>(hero).Atk.Value / PlainAttack - 1);
        foreach (HeroBonuses source in sources)
        {
            foreach (BuffVariableBase buff in source.EquipmentBuff)
                buff.AddBuff(world, weapon);
            foreach (BuffVariableBase buff in source.BulletBuff)
                buff.AddBulletBuff(world, weapon);
            foreach (BuffVariableBase buff in source.AttackBuff)
                buff.AddAttackBuff(world, weapon);
            foreach (StatModifer modifier in source.StatModifiers)
                world.Get<EquipmentData>(weapon).Modify(modifier);
        }
    }
}
