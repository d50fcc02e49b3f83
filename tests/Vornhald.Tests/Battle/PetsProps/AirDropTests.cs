namespace Tests.Battle.PetsProps;

/// <summary>The player carries two props into a battle.</summary>
public sealed class AirDropTests : IDisposable
{
    readonly PropsDatabase props = Content.Load<PropsDatabase>();
    readonly TestApp app = new();
    readonly TestWorld test = TestWorld.With(typeof(Crates), typeof(AirDropSystem), typeof(SkyFallsLogicSystem), typeof(TransformSystem),
        typeof(DestroySystem), typeof(EcsEventSystem), typeof(InvulnerabilitySystem), typeof(HeroGains), typeof(ClaimSystem));
    readonly Entity hero;

    public AirDropTests()
    {
        test.Battle.Get<PathFindingGrid>().SetGrid(1, 1, 100, new(-50), [true]);
        test.Services.GetPlayerEntity = hero = test.Create(new Player(), new HPData(100), new SpeedData(4), new Translation(0, 0),
            new LocalToWorld(), new Buf<DamageEvent>(), new FanaticismData { FanaticismStatusDuration = 5 });
    }

    public void Dispose()
    {
        test.Dispose();
        app.Dispose();
        Assert.Empty(test.Logged);
    }

    Crates Drops => test.Battle.Frame.Find<Crates>()!;
    T Prop<T>() where T : PropBaseConfig => props.Values.OfType<T>().First();

    [Fact]
    public void Crates_come_one_by_one_and_open_for_the_hero()
    {
        test.Battle.Loadout.Props.AddRange([Prop<HpRecoveryPropConfig>().Guid, Prop<LockHpPropConfig>().Guid]);
        float pause = props.AirDropCdLevelList[0].X;
        test.Battle.Clock.GameSpeed = 2; // which brings no crate earlier
        test.Tick(0.1f, (int)(pause * 10) - 5);
        Assert.Equal((2, 0), (Drops.WaitPropList.Count, Drops.CreatePropList.Count));
        test.Tick(0.1f, 10);
        Entity crate = test.World.Query<AirDrop>().First();
        Assert.True(test.Has<Fall>(crate));
        test.Services.PlayerPosProp = test.Get<Fall>(crate).TargetPoint + new Vector2(4.1f, 0);
        test.Tick(0.1f, 60);
        Assert.True(test.Has<AirDropCreated>(crate));
        test.Services.PlayerPosProp -= new Vector2(0.2f, 0);
        test.Tick(0.1f, 3);
        Assert.False(test.World.Exists(crate));
        AirDropData content = test.Get<BoxOpenProp>(test.World.Query<BoxOpenProp>().First()).EffectData;
        Assert.Equal([content], Drops.CreatePropList);
        Assert.Single(Drops.WaitPropList);
    }

    /// <summary>It may come to lie anywhere.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(-10)]
    public void A_crate_comes_from_above_what_is_seen(float below)
    {
        Entity crate = Drops.Drop(new AirDrop(), test.Services.PlayerPosProp - new Vector2(0, below));
        Assert.True(test.Get<Translation>(crate).Y > test.Services.PlayerPosProp.Y + test.Services.CameraRectHeight / 2);
    }

    [Fact]
    public void Armour_that_a_drink_forbids_makes_nobody_faster_for_good()
    {
        float normal = test.Get<SpeedData>(hero).Value;
        test.World.Add<BanLockHp>(hero);
        Prop<LockHpPropConfig>().Invoke(test.Battle, default);
        test.Tick(times: 3);
        Assert.Equal(normal, test.Get<SpeedData>(hero).Value, 4);
    }

    [Fact]
    public void A_second_coffee_lasts_longer_but_is_no_stronger()
    {
        HpRecoveryPropConfig coffee = Prop<HpRecoveryPropConfig>();
        float normal = test.Get<SpeedData>(hero).Value;
        coffee.Invoke(test.Battle, default);
        float fast = test.Get<SpeedData>(hero).Value;
        Assert.True(fast > normal);
        test.Tick(1, 5);
        coffee.Invoke(test.Battle, default);
        test.Tick(1, (int)(2 * coffee.DurationTime) - 6);
        Assert.Equal((fast, coffee.HpRecoveryAdd), (test.Get<SpeedData>(hero).Value, test.Get<HPData>(hero).HpRecovery));
        test.Tick(1, 3);
        Assert.Equal((normal, 0), (test.Get<SpeedData>(hero).Value, test.Get<HPData>(hero).HpRecovery));
    }

    [Fact]
    public void Hot_weapons_fire_faster_then_not_at_all_then_as_ever()
    {
        OverloadChipPropConfig chip = Prop<OverloadChipPropConfig>();
        Entity weapon = test.Create(new EquipmentData { ColdDown = 2 });
        test.World.Add<Buf<BulletData>>(weapon);
        var gains = test.Battle.Frame.Find<HeroGains>()!;
        gains.WeaponDictionary.Add(new WeaponDetail(weapon, new WeaponConfig(), 0, false));
        chip.Invoke(test.Battle, default);
        Assert.Equal(2 * (1 - chip.ColdDownRatio), test.Get<EquipmentData>(weapon).ColdDown.Value);
        test.Tick(1, (int)chip.Duration + 2);
        Assert.Equal(2, test.Get<EquipmentData>(weapon).ColdDown.Value);
        Assert.False(test.Battle.Get<WeaponControl>().EnableGenerateJob);
        test.Tick(1, (int)chip.ColdTime + 2);
        Assert.True(test.Battle.Get<WeaponControl>().EnableGenerateJob);
    }

    [Fact]
    public void Whoever_takes_the_next_chip_as_the_last_one_ends_goes_on_firing()
    {
        OverloadChipPropConfig chip = Prop<OverloadChipPropConfig>();
        chip.Invoke(test.Battle, default);
        test.Get<OverloadChipPropState>(hero).Timer = 0;
        test.Tick();
        chip.Invoke(test.Battle, default); // before its end is heard of
        test.Tick(times: 2);
        Assert.True(test.Battle.Get<WeaponControl>().EnableGenerateJob);
    }

    /// <summary>Either may be over first.</summary>
    [Fact]
    public void Weapons_wait_until_they_are_cool_and_the_hero_is_whole()
    {
        OverloadChipPropConfig chip = Prop<OverloadChipPropConfig>();
        WeaponControl weapons = test.Battle.Get<WeaponControl>();
        test.World.Add<SelfAssemblyState>(hero);
        chip.Invoke(test.Battle, default);
        Assert.False(weapons.EnableGenerateJob);
        test.Tick(1, (int)(chip.Duration + chip.ColdTime) + 4);
        Assert.Equal((false, false), (test.World.Has<OverloadChipPropState>(hero), weapons.EnableGenerateJob));

        chip.Invoke(test.Battle, default);
        test.Tick(1, (int)chip.Duration + 2);
        test.World.Remove<SelfAssemblyState>(hero);
        test.Battle.Events.Raise(new OnRebornEvent());
        test.Tick(0.1f);
        Assert.False(weapons.EnableGenerateJob);
        test.Tick(1, (int)chip.ColdTime + 2);
        Assert.True(weapons.EnableGenerateJob);
    }
}
