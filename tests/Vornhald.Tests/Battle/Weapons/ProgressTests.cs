using Vornhald.PlayerData;

namespace Tests.Battle.Weapons;

/// <summary>What a hero with a shotgun gains in a battle.</summary>
public sealed class ProgressTests : IDisposable
{
    static readonly Guid shotgun = new("c6d09ded-c2a5-41dd-a955-daf96f85ae6b");
    readonly TestApp app = new();
    readonly TestWorld test = TestWorld.With(typeof(HeroGains), typeof(FlameOutSystem), typeof(EcsEventSystem));
    readonly HeroGains progress;
    readonly Entity hero;
    readonly List<int> chosen = [];

    public ProgressTests()
    {
        GameContent.Load(Path.Combine(AppContext.BaseDirectory, "content"));
        progress = test.Battle.Frame.Find<HeroGains>()!;
        test.Services.GetPlayerEntity = hero = test.Create(
            new Player { PickRange = 2 }, new HPData(100), new DefenseData(), new SpeedData(5), new MechanicsData(),
            new FanaticismData(), new Translation(), new LocalToWorld());
        progress.ChooseLevelUp = (_, _) =>
        {
            Assert.True(test.Battle.Clock.IsPaused);
            chosen.Add(progress.Level);
            return Task.CompletedTask;
        };
    }

    public void Dispose()
    {
        test.Dispose();
        app.Dispose();
    }

    async Task<int> Gain(float experience)
    {
        await progress.ModifyExp(experience);
        return progress.Level;
    }

    [Theory]
    [InlineData(false, "50 69 96 133 183 249 337 454 608")]
    [InlineData(true, "50 200 350 500 650 800 950 1100 1250")]
    public void Levels_need_more_and_more(bool endless, string needs)
    {
        test.Services.IsEndless = endless;
        Assert.Equal(needs, string.Join(' ', Enumerable.Range(2, 9).Select(progress.LevelUpNeed)));
        Assert.Equal(progress.LevelUpNeed(51) == progress.LevelUpNeed(90), !endless);
    }

    [Fact]
    public void Each_new_level_brings_a_choice_and_a_dead_hero_waits_for_his()
    {
        test.Get<Player>(hero).ExpAddition = 1;
        test.World.Add<Dead>(hero);
        app.Finish(Gain(100));
        Assert.Equal((1, 200), (progress.Level, progress.Exp));
        test.World.Remove<Dead>(hero);
        app.Finish(Gain(0));
        Assert.Equal([2, 3], chosen);
        Assert.Equal((3, 81, 200), (progress.Level, progress.Exp, progress.TotalExp));
        Assert.False(test.Battle.Clock.IsPaused);
    }

    /// <summary>He may close the game in it.</summary>
    [Fact]
    public void What_he_gathers_in_a_pause_is_his_at_once_and_brings_its_levels_later()
    {
        TimeSystem.Pause();
        Task<int> gained = Gain(50 + 69);
        Assert.Equal((1, 119), (progress.Level, progress.Exp));
        TimeSystem.Resume();
        app.Finish(gained);
        Assert.Equal([2, 3], chosen);
    }

    [Theory]
    [InlineData(1, 2)]
    [InlineData(9, 9)]
    [InlineData(-1, -1)] // for ever
    public void A_new_level_can_protect_the_hero_but_never_ends_what_does(float protectedFor, float expected)
    {
        test.Get<MechanicsData>(hero).IsLevelUpInvincible = true;
        test.World.Put(hero, new LockHp { Time = protectedFor });
        app.Finish(Gain(50));
        Assert.Equal(expected, test.Get<LockHp>(hero).Time);
    }

    [Fact]
    public void The_purse_is_never_less_than_empty_nor_more_than_full()
    {
        test.Get<Player>(hero).CoinAddition = 0.25f;
        int changes = 0;
        progress.OnCoinChanged += () => changes++;
        progress.ModifyCoin(10);
        Assert.Equal(12, progress.Coin);
        progress.ModifyCoinWithOutAddition(-500);
        Assert.Equal(0, progress.Coin);
        progress.ModifyCoinWithOutAddition(60000);
        Assert.Equal(50000, progress.Coin);
        Assert.Equal(3, changes);
    }

    [Fact]
    public void Three_bets_are_taken_in_a_run()
    {
        EndlessDeals deals = test.Battle.Get<EndlessDeals>();
        progress.ModifyCoinWithOutAddition(2000);
        for (int bets = 0; bets < 3; bets++)
        {
            Assert.True(deals.CanSign(progress.Coin));
            deals.Sign(progress);
            deals.Settle(progress);
        }
        Assert.Equal((false, 2000), (deals.CanSign(progress.Coin), progress.Coin));
    }

    [Fact]
    public void What_helps_all_weapons_for_a_while_helps_those_that_come_meanwhile()
    {
        var edge = new StatModifer { StatType = StatType.Atk, ModiferType = ModiferType.BasicScale, Value = 2 };
        WeaponDetail Take() => progress.GetWeapon(Database.Get<WeaponDatabase>().Find(shotgun)!);
        float Strength(WeaponDetail weapon) => test.Get<EquipmentData>(weapon.WeaponEntity).Atk.Value;
        float usual = Strength(Take());
        progress.Boost(edge);
        WeaponDetail late = Take();
        Assert.Equal(2 * usual, Strength(late), 3);
        progress.EndBoost(edge);
        Assert.Equal(usual, Strength(late), 3);
    }

    [Fact]
    public void Offers_follow_the_room_on_a_weapon()
    {
        WeaponDetail weapon = progress.GetWeapon(Database.Get<WeaponDatabase>().Find(shotgun)!, isDefault: true);
        string Offers() => string.Join(' ', progress.GetWeaponPartSelectList(weapon, 4).Select(part => part is WeaponPart ? "part" : "blessing"));
        Assert.Equal("part part blessing blessing", Offers());
        for (int i = 0; i < 6; i++)
            progress.AddPartItem(weapon, new WeaponPart(weapon.WeaponConfig.OverseasPartConfigs[i % 2]));
        Assert.Equal("blessing blessing blessing blessing", Offers());
        Assert.True(progress.CanAddPart(weapon));
        for (int i = 0; i < 3; i++)
            progress.AddPartItem(weapon, progress.DrawBlessing(PartType.Red)!);
        Assert.False(progress.CanAddPart(weapon));
        Assert.Empty(progress.GetCanAddWeaponPartWeaponList());
    }

    /// <summary>Many parts stand on a weapon only once, some keep others off, and some wait for a pair.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whatever_he_has_switched_off_a_weapon_gets_full(bool wasAllowedAll)
    {
        Account account = Account.CreateNew(new Version(1, 0, 0));
        foreach (WeaponConfig config in Database.Get<WeaponDatabase>().Values)
        {
            account.WeaponData.AddWeapon(config.Guid);
            WeaponItemData own = account.WeaponData.GetWeaponItemData(config.Guid)!;
            config.OverseasPartConfigs.ForEach(part => own.GainPart(part.Guid));
            foreach (PartConfig part in config.OverseasPartConfigs.OrderBy(static part => part.IsResonator ? 2 : part.IsSingle ? 1 : 0))
                own.SetPartState(part.Guid, PartState.Disable);
            if (wasAllowedAll)
            {
                foreach (PartItemData part in own.PartItemList)
                    part.PartState = PartState.Disable;
                account.AddFromContent();
            }
            test.Battle.Loadout.Weapons = account.Pack(default, Database.Get<MapDatabase>().Values[0]).Weapons;
            WeaponDetail weapon = progress.GetWeapon(config);
            while (progress.GetCanAddWeaponPartWeaponList().Contains(weapon))
                progress.AddPartItem(weapon, new WeaponPart(progress.GetWeaponParts(weapon, 1)[0]));
            Assert.Equal((config.Name, HeroGains.WeaponPartCount), (config.Name, weapon.WeaponParts.Count));
        }
    }

    [Fact]
    public void In_the_first_battle_a_tornado_becomes_something_for_sure()
    {
        test.Battle.Loadout.IsTaught = true;
        WeaponDetail weapon = progress.GetWeapon(Database.Get<WeaponDatabase>().Find("626942f0-6dd0-4c50-9083-d358bb69af9f")!);
        PartConfig first = progress.GetWeaponParts(weapon, 1)[0];
        Assert.Equal("Config/Part.Tornado.Dog.Name", first.Name.ToString());
        while (progress.GetWeaponPartSelectList(weapon, 4) is [PartBase offer, ..] && progress.CanAddPart(weapon))
            progress.AddPartItem(weapon, offer);
        Assert.Equal(6, weapon.WeaponParts.Count);
        Assert.All(weapon.WeaponParts.GroupBy(static part => part.PartConfig), copies => Assert.InRange(copies.Count(), 1, copies.Key == first ? 1 : 2));
        Assert.Equal(WeaponEvoType.Blue, progress.GetEvoWeapon(weapon).Type);
        Assert.True(progress.GetEvolutionGoal(weapon) is { IsReached: true, Type: WeaponEvoType.Blue });

        test.Battle.Loadout.HasFoughtAlone = true;
        weapon.WeaponParts.Clear();
        Assert.True(progress.GetWeaponParts(weapon, -1).Count > 5);
    }

    [Fact]
    public void Endless_runs_have_parts_and_limits_of_their_own()
    {
        WeaponConfig shotgunConfig = Database.Get<WeaponDatabase>().Find(shotgun)!;
        Assert.All(shotgunConfig.EndlessPartConfigs, part => Assert.Equal(shotgunConfig.FindPart(part.NormalPart)!.Name, part.Name));
        EndlessPartConfig any = new() { Guid = Guid.NewGuid() }, two = new() { Guid = Guid.NewGuid(), MaxLimit = 2 },
            unique = new() { Guid = Guid.NewGuid(), IsUnique = true }, other = new() { Guid = Guid.NewGuid(), IsUnique = true },
            never = new() { Guid = Guid.NewGuid(), Weight = 0 };
        WeaponDetail weapon = progress.GetWeapon(new WeaponConfig
        {
            WeaponLogicVariable = new DoubleBarreledShotgunLogicVariable(), EndlessPartConfigs = [any, two, unique, other, never],
        });
        test.Services.IsEndless = true;
        void Offers(params PartConfig[] expected) => Assert.Equal(expected.ToHashSet(), [.. progress.GetWeaponParts(weapon, 9)]);
        Offers(any, two, unique, other);
        for (int i = 0; i < 8; i++)
            progress.AddPartItem(weapon, new WeaponPart(any));
        progress.AddPartItem(weapon, new WeaponPart(two));
        progress.AddPartItem(weapon, new WeaponPart(unique));
        Offers(any, two, unique);
        progress.AddPartItem(weapon, new WeaponPart(two));
        Offers(any, unique);
        Assert.True(progress.CanAddPart(weapon));
    }

    [Theory]
    [InlineData(true, -1, -1, true)]
    [InlineData(true, 3, 3, false)]
    [InlineData(true, 3, -1, true)] // live ground beside thunder
    [InlineData(false, -1, -1, true)] // it came so
    public void Shots_that_stay_for_good_hear_of_parts_and_cards(bool isEndless, float duration, float own, bool isRenewed)
    {
        test.Services.IsEndless = isEndless;
        WeaponDetail weapon = progress.GetWeapon(new WeaponConfig { WeaponLogicVariable = new DoubleBarreledShotgunLogicVariable() });
        progress.EvoWeapon(weapon, WeaponEvoType.Red, new SuperEquipmentLogicConfig<DoubleBarreledShotgunEquipment, Red>
        {
            EquipmentData = new() { Atk = 1, ColdDown = 1, BulletDuration = duration },
        });
        Entity shot = Shoot(), evolved = weapon.WeaponEntity;
        progress.AddPartItem(weapon, new WeaponPart(new PartConfig { StatModifiers = [new StatModifer { StatType = StatType.Atk, Value = 1 }] }));
        Assert.Equal(2, test.Get<EquipmentData>(weapon.WeaponEntity).Atk.Value);
        Assert.Equal((isRenewed, isRenewed), (test.Has<Destroy>(shot), weapon.WeaponEntity != evolved));
        var card = new ChangeWeaponDamage { IsMainWeapon = true, Radio = 0.5f };
        foreach ((Action<BattleContext, Entity> turn, float damage) in ((Action<BattleContext, Entity>, float)[])[(card.Invoke, 3), (card.Remove, 2)])
        {
            Entity before = weapon.WeaponEntity;
            Shoot();
            turn(test.Battle, hero);
            Assert.Equal((isRenewed, damage), (weapon.WeaponEntity != before, test.Get<EquipmentData>(weapon.WeaponEntity).Atk.Value));
        }

        Entity Shoot()
        {
            Entity shot = test.Create(new EquipmentData { BulletDuration = own });
            test.Get<Buf<BulletData>>(weapon.WeaponEntity).Add(new BulletData { BulletEntity = shot });
            return shot;
        }
    }

    [Fact]
    public void What_sharpens_all_weapons_for_a_while_reaches_shots_that_stay_for_good()
    {
        WeaponDetail weapon = progress.GetWeapon(new WeaponConfig { WeaponLogicVariable = new DoubleBarreledShotgunLogicVariable() });
        Entity lasting = test.Create(new EquipmentData { Atk = 2, BulletDuration = -1 });
        Entity other = test.Create(new EquipmentData { Atk = 2, BulletDuration = 3 });
        test.Get<Buf<BulletData>>(weapon.WeaponEntity).Add(new BulletData { BulletEntity = lasting });
        test.Get<Buf<BulletData>>(weapon.WeaponEntity).Add(new BulletData { BulletEntity = other });
        (float, float) Damage() => (test.Get<EquipmentData>(lasting).Atk.Value, test.Get<EquipmentData>(other).Atk.Value);
        var edge = new StatModifer { StatType = StatType.Atk, ModiferType = ModiferType.BasicScale, Value = 1.5f };
        progress.Boost(edge);
        Assert.Equal((3, 2), Damage());
        progress.EndBoost(edge);
        Assert.Equal((2, 2), Damage());
    }

    [Fact]
    public void Parts_change_the_weapon_and_blessings_the_hero()
    {
        WeaponDetail weapon = progress.GetWeapon(Database.Get<WeaponDatabase>().Find(shotgun)!);
        int before = test.Get<EquipmentData>(weapon.WeaponEntity).BulletCount.Value;
        progress.AddPartItem(weapon, new WeaponPart(new PartConfig
        {
            StatModifiers = [new StatModifer { StatType = StatType.BulletCount, Value = 2 }],
        }));
        Assert.Equal(before + 2, test.Get<EquipmentData>(weapon.WeaponEntity).BulletCount.Value);

        var bed = new AttributeEntryConfig { MaxLimit = 1, StatEntries = [new SpeedStatEntry { Ratio = true, Value = 0.2f }] };
        progress.AddPartItem(weapon, new BlessPart(PartType.Green, bed));
        Assert.Equal(6, test.Get<SpeedData>(hero).Value, 3);
        Assert.False(progress.AttributeEntryMaxLimit(bed));
    }

    /// <summary>O is a part that adds a shot, R lets two of them work twice. R is offered to whoever has half of a pair for it and room for the rest.</summary>
    [Theory]
    [InlineData("", 1, false)]
    [InlineData("O", 2, true)]
    [InlineData("OR", 2, false)]
    [InlineData("ORO", 5, false)]
    [InlineData("ROOO", 6, true)]
    [InlineData("ROOR", 5, false)]
    [InlineData("ROOROO", 9, false)]
    public void Some_parts_make_others_work_twice(string parts, int shots, bool isOfferedAgain)
    {
        var one = new PartConfig { Guid = Guid.NewGuid(), StatModifiers = [new StatModifer { StatType = StatType.BulletCount, Value = 1 }] };
        var resonator = new PartConfig { IsResonator = true, EquipmentBuff = [new BuffVariable<AttributeResonator> { Value = new() { PartGuid = one.Guid } }] };
        WeaponDetail weapon = progress.GetWeapon(new WeaponConfig
        {
            WeaponLogicVariable = new DoubleBarreledShotgunLogicVariable { EquipmentData = new() { BulletCount = new(1) } },
            OverseasPartConfigs = [one, resonator],
        });
        foreach (char part in parts)
        {
            float? promised = progress.Preview(weapon, one)?.After;
            progress.AddPartItem(weapon, new WeaponPart(part == 'R' ? resonator : one));
            Assert.True(part == 'R' || promised == test.Get<EquipmentData>(weapon.WeaponEntity).BulletCount.Value);
        }
        Assert.Equal((shots, isOfferedAgain), (test.Get<EquipmentData>(weapon.WeaponEntity).BulletCount.Value,
            progress.GetWeaponParts(weapon, -1).Contains(resonator)));
        progress.EvoWeapon(weapon, WeaponEvoType.Blue,
            new SuperEquipmentLogicConfig<DoubleBarreledShotgunEquipment, Blue> { EquipmentData = new() { BulletCount = new(1) } });
        Assert.Equal(shots, test.Get<EquipmentData>(weapon.WeaponEntity).BulletCount.Value);
    }

    /// <summary>A fifth of the pause stays, however many of them there are, and then there is no use in another one.</summary>
    [Fact]
    public void Cards_promise_no_shorter_pause_than_will_come()
    {
        var sooner = new PartConfig
        {
            Guid = Guid.NewGuid(), StatModifiers = [new StatModifer { StatType = StatType.ColdDown, ModiferType = ModiferType.Scale, Value = -0.3f }],
        };
        WeaponDetail weapon = progress.GetWeapon(new WeaponConfig
        {
            WeaponLogicVariable = new DoubleBarreledShotgunLogicVariable { EquipmentData = new() { ColdDown = 2 } }, OverseasPartConfigs = [sooner],
        });
        var promised = new List<double>();
        while (progress.GetWeaponParts(weapon, -1) is [PartConfig offer] && progress.Preview(weapon, offer) is var (_, _, after))
        {
            promised.Add(Math.Round(after, 3));
            progress.AddPartItem(weapon, new WeaponPart(offer));
        }
        Assert.Equal([1.4, 0.8, 0.4], promised);
        Assert.Empty(progress.GetWeaponParts(weapon, -1));
    }

    /// <summary>All the real parts that name others are tried.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Parts_know_each_other_in_endless_runs_as_in_others(bool isEndless)
    {
        test.Services.IsEndless = isEndless;
        int exclusions = 0, resonators = 0;
        foreach (WeaponConfig config in Database.Get<WeaponDatabase>().Values)
        {
            List<Guid> all = config.OverseasPartConfigs.ConvertAll(static part => part.Guid);
            test.Battle.Loadout.Weapons.Add(new LoadoutWeapon { Guid = config.Guid, Parts = all, PartsOn = all });
            WeaponDetail With(params Guid[] kinds)
            {
                WeaponDetail weapon = progress.GetWeapon(config);
                foreach (Guid kind in kinds)
                    progress.AddPartItem(weapon, new WeaponPart(progress.PartsOf(config).Single(part => part.Kind == kind)));
                return weapon;
            }
            foreach (PartConfig part in config.OverseasPartConfigs)
            {
                bool IsOffered(WeaponDetail weapon) => progress.GetWeaponParts(weapon, 99).Exists(offer => offer.Kind == part.Guid);
                foreach (Guid other in part.MutexPartConfigs)
                {
                    Assert.True(IsOffered(With()));
                    Assert.Equal(isEndless && other == part.Guid
                        && progress.PartsOf(config).OfType<EndlessPartConfig>().Single(one => one.Kind == other).MaxLimit != 1, IsOffered(With(other)));
                    exclusions += other == part.Guid ? 0 : 1;
                }
                if (part.Resonator is not { } resonator)
                    continue;
                Assert.All(With(resonator.Value.PartGuid, resonator.Value.PartGuid, part.Guid).WeaponParts, static one => Assert.True(one.IsResonator));
                resonators++;
            }
        }
        Assert.True(exclusions > 1 && resonators > 4);
    }

    [Fact]
    public void A_full_weapon_becomes_what_its_blessings_lead_to()
    {
        var data = new EquipmentData { BulletCount = new(1) };
        var red = new SuperEquipmentLogicConfig<DoubleBarreledShotgunEquipment, Red> { EquipmentData = data };
        var config = new WeaponConfig
        {
            WeaponLogicVariable = new DoubleBarreledShotgunLogicVariable { EquipmentData = data, RedSuperEquipmentConfig = red },
        };
        WeaponDetail weapon = progress.GetWeapon(config);
        Entity old = weapon.WeaponEntity;
        test.Get<KillData>(old).KillCount = 7;
        var more = new PartConfig { StatModifiers = [new StatModifer { StatType = StatType.BulletCount, Value = 1 }] };
        var useless = new PartConfig { StatModifiers = more.StatModifiers, NotApplicableWeaponEvoTypes = [WeaponEvoType.Red] };
        for (int i = 0; i < 6; i++)
            progress.AddPartItem(weapon, new WeaponPart(i < 4 ? more : useless));
        progress.AddPartItem(weapon, new BlessPart(PartType.Red, new AttributeEntryConfig()));
        progress.AddPartItem(weapon, new BlessPart(PartType.Red, new AttributeEntryConfig()));
        progress.EvoWeapon(weapon);
        Assert.False(weapon.IsEvo);

        progress.AddPartItem(weapon, new BlessPart(PartType.Red, new AttributeEntryConfig()));
        Assert.Equal([weapon], progress.GetCanEvoWeaponList());
        progress.EvoWeapon(weapon);
        Assert.Equal((WeaponEvoType.Red, true), (weapon.WeaponEvoType, test.Has<Red>(weapon.WeaponEntity)));
        Assert.Equal((7, 1 + 4), (test.Get<KillData>(weapon.WeaponEntity).KillCount, test.Get<EquipmentData>(weapon.WeaponEntity).BulletCount.Value));
        Assert.True(test.Has<Destroy>(old));
        Assert.Empty(progress.GetCanEvoWeaponList());

        weapon.BlessParts[0] = new BlessPart(PartType.Blue, new AttributeEntryConfig());
        Assert.Equal((WeaponEvoType.Mixed, null), progress.GetEvoWeapon(weapon));
    }

    [Theory]
    [InlineData(true, 0.2f)]
    [InlineData(false, 0)]
    public void Pets_sharpen_a_new_weapon_unless_everybody_fights_alike(bool isEnhanced, float sharper)
    {
        Guid pet = Database.Get<PetsDatabase>().Values[0].Guid, hunter = new("f0441a24-2f61-597a-8c2a-0be54314d664");
        test.Battle.Loadout.Pets.Add(new LoadoutPet { Guid = pet, Traits = [hunter] });
        test.Battle.Get<StagePets>().StagePetEntities.Add(test.Create(new Pet { PetGuid = pet }));
        test.Battle.Get<HeroFeatures>().HasEnhancements = isEnhanced;
        WeaponDetail weapon = progress.GetWeapon(Database.Get<WeaponDatabase>().Find(shotgun)!);
        Assert.Equal(sharper, test.Get<EquipmentData>(weapon.WeaponEntity).Atk.Ratio);
    }

    [Fact]
    public void A_curse_puts_a_weapon_out_for_a_while()
    {
        Entity weapon = progress.GetWeapon(Database.Get<WeaponDatabase>().Find(shotgun)!, isDefault: true).WeaponEntity;
        Entity part = test.Create(new Parent(weapon));
        test.World.Put(hero, new FlameOut { Interval = 2, FlameTime = 1, IntervalTimer = 0.5f });
        bool IsOut() => test.Has<Disabled>(weapon) && test.Has<Disabled>(part);
        string burning = "";
        for (int i = 0; i < 16; i++)
        {
            test.Tick(0.25f);
            burning += IsOut() ? '-' : '+';
        }
        Assert.Matches("^\\+{1,3}-{4,5}\\+{7,9}-+$", burning);
        test.World.Remove<FlameOut>(hero); // lifted in the middle
        test.Tick(0.25f, 3);
        Assert.False(IsOut());
    }
}
