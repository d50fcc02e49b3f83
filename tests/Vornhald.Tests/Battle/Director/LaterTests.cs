using Vornhald.PlayerData;

namespace Tests.Battle.Director;

/// <summary>What changes weapons or creatures reaches those that come later, too.</summary>
public sealed class LaterTests : InWholeBattle
{
    static BartendPossessEffectData Mix<T>() => (
        from library in Database.Get<BartendingEffectLibraryDatabase>().Values
        from effect in library.BartendingEffectItemDatas
        where effect.LiquorStatEntries[^1].LiquorStatEntries is [T]
        select new BartendPossessEffectData { LevelDic = new() { [effect.Guid] = new(effect.LiquorStatEntries.Count, true) } }).First();

    EntityTemplate Elite => battle.Director.Night.Creatures.Templates.Values.First(static kind => kind.EnemyDataConfig.IsElite).Value;

    [Fact]
    public void Creatures_that_come_after_a_drink_or_a_blessing_know_of_it_and_of_the_curse()
    {
        battle.Enter(MapMode.Endless);
        battle.Play(0.1f);
        CurseEntryConfig curse = Database.Get<CurseDataBase>().Values.First(static curse => curse.CurseEntries is [EnemyAdjust { AtkValue: > 0 }, ..]);
        battle.Battle.Get<EndlessFate>().Lay(battle.Battle, [curse]);
        float cursed = battle.World.Get<AttackData>(Elite.Root).Atk;
        battle.Director.Drink(Mix<EnemyAttackEntry>());
        AttributeEntryConfig payday = PartType.Gold.Entries()!.Values.First(static entry => entry.StatEntries is [EliteEnemyDropCoinEntry]);
        payday.EnableAttributeEntry(battle.Battle, battle.Hero);
        battle.Play(0.1f);
        Assert.True(battle.World.Get<AttackData>(Elite.Root).Atk > 1.01f * cursed);
        Assert.True(battle.World.Has<RegularCoinDrop>(Elite.Root));
    }

    public static TheoryData<Type> WeaponProps => [typeof(WeaponAttackPropConfig), typeof(OverloadChipPropConfig)];

    /// <summary>He has a weapon that rests, one that evolves, and one that he finds meanwhile.</summary>
    [Theory, MemberData(nameof(WeaponProps))]
    public void A_prop_helps_all_weapons_as_long_as_it_lasts(Type kind)
    {
        LastingPropConfig prop = Database.Get<PropsDatabase>().Values.OfType<LastingPropConfig>().First(prop => prop.GetType() == kind);
        var without = Weapons(null);
        battle.Leave();
        var with = Weapons(prop);
        Assert.All(without.During.Zip(with.During), static pair => Assert.True(pair.Second > 1.2f * pair.First, $"{pair}"));
        Assert.All(without.After.Zip(with.After), static pair => Assert.Equal(pair.First, pair.Second, 0.01f));

        (float[] During, float[] After) Weapons(PropBaseConfig? used)
        {
            battle.Enter(MapMode.Easy);
            battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 99);
            battle.World.Add<NoExpDrop>(battle.Hero);
            WeaponConfig[] others = [.. Database.Get<WeaponDatabase>().Values.Where(weapon => weapon != battle.Gains.WeaponDictionary[0].WeaponConfig).Take(2)];
            battle.Gains.GetWeapon(others[0]);
            used?.Invoke(battle.Battle, default);
            battle.World.Add<Disabled>(battle.Gains.WeaponDictionary[1].WeaponEntity);
            battle.Gains.EvoWeapon(battle.Gains.WeaponDictionary[0], WeaponEvoType.Red);
            battle.Gains.GetWeapon(others[1]);
            battle.Play(1);
            float[] during = Strength();
            battle.Play(prop.Seconds + 1);
            return (during, Strength());
        }

        float[] Strength() => [.. battle.Gains.WeaponDictionary.Select(weapon => battle.World.Get<EquipmentData>(weapon.WeaponEntity))
            .Select(static weapon => weapon.Atk.Value / (weapon.ColdDown.Value > 0 ? weapon.ColdDown.Value : 1))];
    }

    /// <summary>Though he is hit at once, and nobody has fallen to him for a while.</summary>
    [Fact]
    public void The_anthem_drives_him_into_a_frenzy()
    {
        battle.Enter(MapMode.Easy);
        battle.Play(4);
        Database.Get<PropsDatabase>().Values.OfType<FanaticismPropConfig>().First().Invoke(battle.Battle, default);
        battle.World.Get<Buf<DamageEvent>>(battle.Hero).Add(new DamageEvent { Damage = 3 });
        battle.Play(0.1f);
        Assert.True(battle.World.Has<FanaticismStatus>(battle.Hero));
    }

    /// <summary>Whoever jumps out of a chest leaves as much as others of his kind.</summary>
    [Fact]
    public void A_chest_stands_where_the_hero_has_to_go_to()
    {
        Account.Instance.BartendingData.PossessBartendPossessEffectiveDataList.Add(new()
        {
            Guid = Bartender.Recipes.First(static recipe => recipe.AdditionalFeatures.Any(static entry => entry is PlayerRoundSpawnTreachestStatEntry)).Guid,
            isFormula = true,
        });
        battle.Enter(MapMode.Easy);
        battle.Play(0.1f);
        Entity chest = battle.World.Query<TreasureChest>().First();
        Assert.InRange(Vector2.Distance(battle.World.Get<Translation>(chest).XY, battle.World.Get<Translation>(battle.Hero).XY), 8, 40);

        var monster = Database.Get<PropsDatabase>().Values.OfType<TreasureChestMonsterPropConfig>().First();
        for (int i = 0; i < 30; i++)
            monster.Invoke(battle.Battle, new(5, 5));
        int kind = Database.Get<EnemyDatabase>().Values.FindIndex(kind => kind.Guid == monster.EnemyParam.Guid);
        Assert.Contains(battle.World.Query([typeof(Enemy)], [], [typeof(CoinDrop), typeof(ExpDrop)]).ToList(),
            creature => battle.World.Get<Enemy>(creature).Index == kind);
    }
}
