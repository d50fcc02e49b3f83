using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle.Progression;

/// <summary>Bonuses of heroes, drinks, pets and improvements.</summary>
public sealed class StatEntryTests : InWholeBattle
{
    public StatEntryTests() => battle.Steer = static _ => Vector2.UnitY; // away from the chests beside him

    T Get<T>() where T : struct => battle.World.Get<T>(battle.Hero);
    LiquorData Rules => battle.Director.LiquorData;

    /// <summary>They are given twice: what adds up adds up, and what replaces replaces.</summary>
    [Fact]
    public void Bonuses_do_what_they_say()
    {
        battle.Enter(MapMode.Normal);
        battle.World.Put(battle.Hero, new CreateCoinMachine { CoinIntervalRange = new(2, 3), Time = -1 });
        foreach ((StatEntry entry, Func<float> number, float once, float twice) in new (StatEntry, Func<float>, float, float)[]
        {
            (new ShieldStatEntry { Shield = new Shield { ShieldCount = new(2), ShieldHp = 10 } }, () => Get<Shield>().ShieldCount.Value, 2, 4),
            (new ShieldHpStatEntry { Ratio = true, Value = 0.5f }, () => Get<Shield>().ShieldHp.Value, 30, 40),
            (new ShieldBreakReleasesShockWaveStatEntry { Value = 0.5f }, () => Get<ShieldBreakReleasesShockWave>().Scale.Value, 0.5f, 1),
            (new HeroBuffStatEntry<ShockWave> { Value = { Value = new ShockWave { Radius = 3 } } }, () => Get<ShockWave>().Radius.Value, 3, 6),
            (new ShockWaveRadiusStatEntry { Value = 1 }, () => Get<ShockWave>().Radius.Value, 7, 8),
            (new AddWaveRadius { Value = 1 }, () => battle.World.Has<Hiding>(battle.Hero) ? 1 : 0, 0, 0),
            (new CharacterScaleAdditionEntry { Value = 1 }, () => Get<SpriteTransform>().Scale, 2, 4),
            (new PlayerBuffImmuneEntry { BuffList = [new BuffKind(ComponentTypes.Of(typeof(Freeze)))] }, () => Get<Buf<ImmuneBuffData>>().Count, 1, 2),
            (new ReviveMechanicsEntry { Value = 1 }, () => Math.Min(Get<MechanicsData>().ReviveCount, Get<MechanicsData>().MaxReviveCount), 2, 3),
            (new UpGradeMechanicsEntry { DamageValue = 3 }, () => Get<MechanicsData>().UpGradeDamage, 3, 3),
            (new FanaticismProgressMechanicsEntry { Ratio = -1 }, () => Get<FanaticismData>().PerKillIncreaseValue, 0, 0),
            (new EnemySpawnAdditionEntry { Value = 0.5f }, () => Rules.EnemySpawnAddRatio - Rules.CoinEnemyCountAddRatio, 0.5f, 1),
            (new EnemyAttackRangeEntry { Value = 0.5f }, () => Rules.EnemyAttackRangeAddRatio, 0.5f, 0.5f),
            (new EliteEnemyDropCoinEntry { BaseCoinRate = 10 }, () => Rules.EliteDropCoin.BaseCoinNum, 10, 20),
            (new EmergencyTreatmentStatEntry { AddValue = 1.5f }, () => Get<EmergencyTreatment>().AddValue, 1.5f, 3),
            (new SingleDeadGetCoinStatEntry { GenerateCount = 3 }, () => Rules.IgnoreEmptyTreasureCount, 3, 6),
            (new AddCoinMachineEfficient { Value = 0.75f, MinValue = 1 }, () => Get<CreateCoinMachine>().CoinIntervalRange.Y, 2.25f, 2),
        })
        {
            entry.Invoke(battle.Battle, battle.Hero);
            Assert.Equal((entry.GetType().Name, once), (entry.GetType().Name, number()));
            entry.Invoke(battle.Battle, battle.Hero);
            Assert.Equal((entry.GetType().Name, twice), (entry.GetType().Name, number()));
        }
        battle.Play(1);
    }

    /// <summary>It doesn't matter what the map, the hero or the thing itself had put into the same number before.</summary>
    [Fact]
    public void A_quarter_more_is_a_quarter_more_and_can_be_taken_back()
    {
        battle.Enter(MapMode.Normal);
        battle.World.Put(battle.Hero, new TurnSprint { MoveSpeedAddRatio = 1.2f, Time = -1 });
        foreach ((StatEntry entry, Func<float> number, float factor) in new (StatEntry, Func<float>, float)[]
        {
            (new EnemyHpAdditionEntry { Value = 0.25f }, () => 1 + Get<MechanicsData>().EnemyHpAddRatio, 1.25f),
            (new EnemySpeedAdditionEntry { Value = 0.25f }, () => 1 + Get<MechanicsData>().EnemySpeedAddRatio, 1.25f),
            (new EnemyAttackEntry { Value = 0.25f }, () => 1 + Get<MechanicsData>().EnemyAtkAddRatio, 0.75f),
            (new GameLevelMechanicsEntry { HpRatio = 0.25f }, () => 1 + Get<MechanicsData>().EnemyHpAddRatio, 1.25f),
            (new TurnSprintDashSpeedRatioStatEntry { Value = 0.25f }, () => 1 + Get<TurnSprint>().MoveSpeedAddRatio, 1.25f),
        })
        {
            float before = number();
            entry.Invoke(battle.Battle, battle.Hero);
            Assert.Equal(factor, number() / before, 0.001f);
            entry.Opposite?.Invoke(battle.Battle, battle.Hero);
            Assert.True(entry.Opposite == null || Math.Abs(number() - before) < 0.001f);
        }
        // Coins are found one by one, and none of them is worth a quarter more.
        float coins = battle.Gains.Coin, bonus = 1 + battle.Gains.GetCoinAddition();
        battle.World.Get<Player>(battle.Hero).CoinAddition.BasicValue += 0.25f;
        for (int i = 0; i < 100; i++)
            battle.Gains.ModifyCoin(1);
        Assert.Equal(100 * (bonus + 0.25f), battle.Gains.Coin - coins, 1f);
    }

    /// <summary>Whatever makes coins more for him does so here, too.</summary>
    [Theory]
    [InlineData(MapMode.Easy, Rarity.Normal, 0, 75)]
    [InlineData(MapMode.Standard, Rarity.Normal, 0, 150)]
    [InlineData(MapMode.Normal, Rarity.Epic, 0, 400)]
    [InlineData(MapMode.Normal, Rarity.Rare, 0.5f, 125)] // after the drink that brings more chests
    public void Chests_hold_coins(MapMode mode, Rarity rarity, float ratio, int coins)
    {
        battle.Enter(mode);
        battle.Director.LiquorData = Rules with { ExtraTreasureChestCoinAdjustRatio = ratio };
        battle.World.Get<Player>(battle.Hero).CoinAddition.BasicValue += 1;
        float before = battle.Gains.Coin, worth = 1 + battle.Gains.GetCoinAddition();
        int found = battle.Gains.UnpackCoins(rarity);
        Assert.Equal(found, battle.Gains.Coin - before);
        Assert.InRange(found / worth, 0.69f * coins, 1.31f * coins);
    }

    [Fact]
    public void Drinks_change_how_a_battle_begins()
    {
        BartendingFormula formula = Database.Get<BartendingFormulaDatabase>().Values[0];
        List<StatEntry> features = formula.AdditionalFeatures;
        formula.AdditionalFeatures =
        [
            new StartEvoRandomSuperWeaponStatEntry { InitEvoRandomSuperWeapon = true }, new SingleDeadGetCoinStatEntry { GenerateCount = 2 },
            new RandomSpawnPetStatEntry { RandomCount = 1 }, new FanaticismStatusEntry(),
        ];
        Account.Instance.BartendingData.PossessBartendPossessEffectiveDataList.Add(new BartendPossessEffectData { Guid = formula.Guid, isFormula = true });
        battle.Enter(MapMode.Normal);
        formula.AdditionalFeatures = features;
        while (!battle.Director.Start)
            battle.Play(BattleClock.Tick);
        Assert.Equal(2, battle.World.Query<TreasureChest>().Count); // the first round lays one, too, whenever it likes
        battle.Play(1);
        Assert.True(battle.Gains.WeaponDictionary[0].IsEvo);
        Assert.Equal(1, battle.World.Query<Pet>().Count);
        Assert.True(battle.Battle.Clock.DefaultTimeSpeed > 1);
    }

    /// <summary>Those that need another one first change how he fights, too.</summary>
    [Fact]
    public void Blessings_at_the_end_of_a_chain_are_felt()
    {
        battle.Enter(MapMode.Easy);
        AttributeEntryConfig[] late = [.. Enum.GetValues<PartType>().SelectMany(static color => color.Entries()?.Values ?? [])
            .Where(static bless => bless.PrependAttributeEntryConfigs.Count > 0)];
        float attack = Attack();
        foreach (AttributeEntryConfig bless in late)
            bless.EnableAttributeEntry(battle.Battle, battle.Hero);
        Assert.Equal(0.15f, Attack() / attack - 1, 0.01f);
        battle.Gains.EvoWeapon(battle.Gains.WeaponDictionary[0], WeaponEvoType.Red);
        float evolved = Attack();
        new SpecifiesWeaponFeatureStatEntry
        {
            StatModifiers = [new StatModifer { StatType = StatType.Atk, ModiferType = ModiferType.Scale,
            Value = -0.15f }]
        }.Invoke(battle.Battle, battle.Hero);
        Assert.True(Attack() < evolved, "What his first weapon has become is as strong as without the blessing");
        battle.Play(8);
        Assert.NotEmpty(battle.World.Query<IceRoadSlotEffect>().ToList());
        ref HPData life = ref battle.World.Get<HPData>(battle.Hero);
        life.Hp.CurrentValue = 50;
        battle.World.Get<BeDamagedShockWave>(battle.Hero).Timer = 60; // whenever the last one was
        battle.World.Get<Buf<DamageEvent>>(battle.Hero).Add(new DamageEvent { Damage = 20 });
        battle.Play(0.1f);
        Assert.NotEmpty(battle.World.Query<ShockWaveLogic>().ToList());
        Assert.InRange(Get<DefenseData>().LoseHpToIncreaseDefenseValue, 0.4f, 0.8f);

        float Attack() => battle.World.Get<EquipmentData>(battle.Gains.DefaultWeaponEntity).Atk.Value;
    }

    /// <summary>Only a drink that wears off is sold on the way.</summary>
    [Fact]
    public void A_loop_of_an_endless_run_sobers_up_and_replaces_its_templates()
    {
        battle.Enter(MapMode.Endless);
        while (!battle.Director.Start) // no boss falls before
            battle.Play(0.5f);
        Guid[] kinds = [.. battle.Director.Night.Creatures.Templates.Keys];
        BartendingFormula recipe = Database.Get<BartendingFormulaDatabase>().Values.First(static recipe =>
            recipe.AdditionalFeatures.Exists(static entry => entry is CatNipStatEntry)); // nobody else counts on what it does
        (List<StatEntry> features, List<StatModifer> modifiers) = (recipe.AdditionalFeatures, recipe.AdditionalModiferFeatures);
        var drink = new BartendPossessEffectData { Guid = recipe.Guid, isFormula = true };
        recipe.AdditionalFeatures = [new FanaticismStatusEntry()];
        Assert.False(drink.WearsOff);
        recipe.AdditionalFeatures = [new MaxHpStatEntry { Ratio = true, Value = 0.5f }, new LuckyAdditionStatEntry { Value = 7 }];
        recipe.AdditionalModiferFeatures = [new StatModifer { StatType = StatType.Atk, ModiferType = ModiferType.Scale, Value = 1 }];
        Assert.True(drink.WearsOff);
        (float, float, float) sober = Strength();
        battle.Director.Drink(drink);
        Assert.NotEqual(sober, Strength());
        battle.Play(0.1f); // a night that begins opens the stores that are still due
        Task over = battle.Director.Night.Loops.OnKillEndlessBoss(battle.World.Create(new Boss()));
        for (int i = 0; i < 600 && !over.IsCompleted; i++)
            battle.Play(0.1f);
        Assert.Equal((true, 1, sober), (over.IsCompletedSuccessfully, battle.Director.EndlessLoopRound, Strength()));
        Assert.Empty(battle.Director.BartendPossessEffectDatas);
        Assert.Empty(kinds.Except(battle.Director.Night.Creatures.Templates.Keys)); // those who are left may bring more of theirs
        Assert.Equal(battle.Director.Night.Creatures.Templates.Count, battle.World.Query<Enemy, Prefab>().Count);
        (recipe.AdditionalFeatures, recipe.AdditionalModiferFeatures) = (features, modifiers);

        (float Health, float Luck, float Attack) Strength() => (Get<HPData>().Hp.MaxValue.Value, Get<Player>().Lucky.Value,
            battle.World.Get<EquipmentData>(battle.Gains.DefaultWeaponEntity).Atk.Value);
    }

    [Fact]
    public void Crates_rain_when_a_chest_is_opened()
    {
        battle.Enter(MapMode.Normal);
        new OpenTreasureChestEntry
        {
            RandomValue = new(3, 3), RandomSpawnPos = new(6, 8),
            SpecificAirPropConfigs = [Database.Get<PropsDatabase>().Values[0].Guid]
        }
            .Invoke(battle.Battle, battle.Hero);
        battle.Battle.Events.Raise(new OnClaimTreasureChestEvent(Rarity.Normal));
        battle.Play(0.1f);
        Assert.Equal(3, battle.World.Query<AirDrop>().Count);
    }
}
