namespace Tests.Battle.Director;

/// <summary>Something that changes a night, what its text says about that, and how the night comes by it.</summary>
sealed record NightThing(string Name, string Text, Action<HeadlessBattle> Use)
{
    static string NameOf(LocalizedString text) => text.Key[..^".Name".Length];
    static void All(IEnumerable<StatEntry> entries, HeadlessBattle battle)
    {
        foreach (StatEntry entry in entries)
            entry.Invoke(battle.Battle, battle.Hero);
    }

    static void All(IEnumerable<StatModifer> changes, HeadlessBattle battle)
    {
        foreach (WeaponDetail weapon in battle.Gains.WeaponDictionary)
        {
            foreach (StatModifer change in changes)
                battle.World.Get<EquipmentData>(weapon.WeaponEntity).Modify(change);
        }
    }

    /// <param name="say">In English.</param>
    public static IEnumerable<NightThing> Drinks(Func<LocalizedString, string> say) =>
        Database.Get<BartendingFormulaDatabase>().Values.Select(drink => new NightThing(NameOf(drink.Name), say(drink.Desc), battle =>
    {
        All(drink.AdditionalFeatures, battle);
        All(drink.AdditionalModiferFeatures, battle);
        battle.Director.Night.Creatures.Change();
    }));

    public static IEnumerable<NightThing> Mixes(Func<LocalizedString, string> say) =>
        from library in Database.Get<BartendingEffectLibraryDatabase>().Values
        from effect in library.BartendingEffectItemDatas
        from level in effect.LiquorStatEntries
        select new NightThing(level.Desc.Key, say(level.Desc), battle =>
        {
            All(level.LiquorStatEntries, battle);
            All(level.LiquorStatModifiers, battle);
            battle.Director.Night.Creatures.Change();
        });

    public static IEnumerable<NightThing> Cards(Func<LocalizedString, string> say) =>
        Database.Get<FateCardDatabase>().Values.SelectMany(static group => group.All)
        .Select(card => new NightThing(card.Desc.Key, say(card.Desc), battle => battle.Battle.Get<EndlessFate>().TakeCards(battle.Battle, [card])));

    public static IEnumerable<NightThing> Curses(Func<LocalizedString, string> say) => Database.Get<CurseDataBase>().Values
        .Select(curse => new NightThing(NameOf(curse.Name), say(curse.Desc), battle => battle.Battle.Get<EndlessFate>().Lay(battle.Battle, [curse])));

    public static IEnumerable<NightThing> Goods(Func<LocalizedString, string> say) => Database.Get<AttributeImprovementPropDatabase>().Values
        .Select(thing => new NightThing(NameOf(thing.Name), say(thing.Desc), battle => thing.RewardItem(battle.Battle, battle.Gains)));

    public static IEnumerable<NightThing> Rules(Func<LocalizedString, string> say) =>
        from rule in Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig.SelectMany(static row => row.Skills).Select(static skill => skill.Value!)
        from level in Enumerable.Range(1, rule.MaxLevel - 1)
        let text = rule.GetLevelDesc(level)
        select new NightThing(text.Key, say(text), battle =>
        {
            rule.InvokeLevelValue(level, battle.Battle, battle.Hero, battle.Gains.DefaultWeaponEntity);
            battle.Director.Night.Creatures.Change();
        });

    public static IEnumerable<NightThing> Props(Func<LocalizedString, string> say) =>
        Database.Get<PropsDatabase>().Values.Where(static prop => prop is not ImitationPropConfig)
        .Select(prop => new NightThing(NameOf(prop.Name), say(prop.Desc), battle => prop.Invoke(battle.Battle, battle.World.Get<Translation>(battle.Hero).XY)));
}
