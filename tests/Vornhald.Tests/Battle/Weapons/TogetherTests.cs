namespace Tests.Battle.Weapons;

/// <summary>Things that do what they say alone, and go wrong where two of them meet.</summary>
public sealed class TogetherTests
{
    /// <summary>Shares of the full pause add up, a chip halves what is left, and both end again.</summary>
    [Theory]
    [InlineData("Firefly", WeaponEvoType.Basic, "Lid", 6)]
    [InlineData("Bell", WeaponEvoType.Red, "Brass", 5)]
    public void A_weapon_with_hardly_a_pause_left_neither_floods_the_night_nor_falls_silent(string weapon, WeaponEvoType color, string part, int count)
    {
        using WeaponFight plain = new(), fast = new();
        float usual = Fired(plain, plain.Hold(WeaponFight.Find(weapon), color));
        WeaponDetail held = fast.Hold(WeaponFight.Find(weapon), color, [.. Enumerable.Repeat(part, count)]);
        float often = Fired(fast, held);
        var haste = new StatModifer { StatType = StatType.ColdDown, ModiferType = ModiferType.BasicScale, Value = 0.5f };
        fast.Gains.Boost(haste);
        Assert.InRange(Fired(fast, held), often * 1.5f, often * 2.5f);
        fast.Gains.EndBoost(haste);
        Assert.InRange(Fired(fast, held), often * 0.7f, often * 1.4f);
        Assert.InRange(often, usual, usual * 5.5f);

        static int Fired(WeaponFight fight, WeaponDetail held)
        {
            int attacks = 0;
            float before = 0;
            fight.Sees(20, () =>
            {
                float timer = fight.Test.Get<EquipmentData>(held.WeaponEntity).Timer;
                attacks += timer > before ? 1 : 0;
                before = timer;
                return false;
            });
            return attacks;
        }
    }

    /// <summary>In a frenzy at double speed ticks are three times as long, and these did a sixth less in the same time.</summary>
    [Theory]
    [InlineData("Trimmer", WeaponEvoType.Basic)]
    [InlineData("Tongue", WeaponEvoType.Green)]
    [InlineData("Puddle", WeaponEvoType.Blue)]
    public void Quick_time_costs_no_hits(string weapon, WeaponEvoType color)
    {
        Assert.InRange(Damage(pace: 3) / Damage(pace: 1), 0.95f, 1.05f);

        float Damage(int pace)
        {
            using WeaponFight fight = new();
            fight.Hold(WeaponFight.Find(weapon), color);
            fight.Test.Battle.Clock.GameSpeed = pace;
            fight.Test.Tick(times: 20 * 60 / pace);
            return fight.Damage;
        }
    }

    /// <summary>They came to rest a metre behind whoever they were thrown at.</summary>
    [Fact]
    public void Quick_time_takes_keys_no_farther()
    {
        Assert.Equal(Way(pace: 1), Way(pace: 3), 0.4f);

        float Way(int pace)
        {
            using WeaponFight fight = new();
            fight.Hold(WeaponFight.Find("Keys"));
            fight.Test.Battle.Clock.GameSpeed = pace;
            Entity still = default;
            Assert.True(fight.SeesShot(5, shot => fight.Test.Get<LockSickleLogic>(still = shot).Stage == SickleStage.Wind));
            return Vector2.Distance(fight.At(still), fight.Test.Get<EquipmentData>(still).EmissionPosOffset);
        }
    }

    /// <summary>They stood or flew about for the rest of the night, and hit nobody.</summary>
    [Fact]
    public void Shots_that_are_just_being_made_as_their_weapon_evolves_dont_stay_for_good()
    {
        using WeaponFight fight = new();
        WeaponDetail held = fight.Hold(WeaponFight.Find("Shotgun"));
        Assert.True(fight.SeesShot(10, fight.Test.World.Has<DisableLogic>));
        List<Entity> made = fight.Test.World.Query<DisableLogic>().ToList();
        fight.Gains.EvoWeapon(held, WeaponEvoType.Green);
        fight.Test.Tick(times: 60);
        Assert.DoesNotContain(made, fight.Test.World.Exists);
    }

    /// <summary>The arm of the saw lay in the street for the rest of the night.</summary>
    [Fact]
    public void Fewer_effects_leave_nothing_behind_that_was_there()
    {
        using WeaponFight fight = new(creatures: 0);
        fight.Hold(WeaponFight.Find("Trimmer"), WeaponEvoType.Green);
        Query links = fight.Test.World.Query<LinkOf>();
        Assert.True(fight.Sees(5, () => links.Count > 0));
        fight.Test.Services.Settings.PerformanceMode = true;
        fight.Move(fight.Hero, new(30, 0));
        fight.Test.Services.PlayerPosProp = fight.Spot(30, 0).XY;
        fight.Test.Tick(times: 10);
        Assert.All(links.ToList(), link => Assert.InRange(fight.At(link).X, 20, 40));
    }

    [Fact]
    public void What_goes_through_everybody_does_so_from_a_weapon_that_pierces_two()
    {
        using WeaponFight fight = new(creatures: 0);
        for (int i = 0; i < 12; i++)
            fight.Place(new Vector2(3 + i * 0.5f, 0));
        fight.Hold(WeaponFight.Find("Shotgun"), parts: ["Button"]);
        Entity charged = default;
        Assert.True(fight.SeesShot(10, shot => fight.Test.World.TryGet(shot, out Penetrate pierces) && pierces.Count == -1 && !(charged = shot).IsNull));
        fight.Test.Tick(times: 10);
        Assert.True(!fight.Test.World.Exists(charged) || fight.Test.Get<Penetrate>(charged).Count == -1);
    }

    /// <summary>A push for each volley of a weapon that fires without a pause would be more than he can walk.</summary>
    [Theory]
    [InlineData(WeaponEvoType.Basic)]
    [InlineData(WeaponEvoType.Gold)]
    public void Recoil_never_takes_the_heros_legs_away(WeaponEvoType color)
    {
        using WeaponFight fight = new(creatures: 0);
        fight.Place(new Vector2(5, 0));
        fight.Hold(WeaponFight.Find("Shotgun"), color, "Kick");
        fight.Test.Tick(times: 300);
        Assert.InRange(fight.At(fight.Hero).Length() / 5, 0.2f, fight.Test.Get<SpeedData>(fight.Hero).Value * 0.7f);
    }

    /// <summary>It gathers where the hero is pushed to, and with both in his hands he never was.</summary>
    [Fact]
    public void A_shotgun_that_doesnt_push_leaves_its_twin_the_lightning()
    {
        using WeaponFight fight = new();
        fight.Hold(WeaponFight.Find("Shotgun"), WeaponEvoType.Mixed);
        fight.Hold(WeaponFight.Find("Shotgun"), WeaponEvoType.Red);
        Assert.True(fight.Sees<LightningDamageArea>(10));
    }

    /// <summary>Else the waves would take a beginner for the strongest of all, and what strikes beside it would hit as hard as it does.</summary>
    [Fact]
    public void A_pellet_made_of_many_is_no_strength_of_its_weapon()
    {
        using WeaponFight fight = new(creatures: 0);
        Entity weapon = fight.Hold(WeaponFight.Find("Shotgun"), WeaponEvoType.Green, "Pellets", "Choke").WeaponEntity;
        fight.Test.Tick(times: 5);
        FloatNumeric attack = fight.Test.Get<EquipmentData>(weapon).Atk;
        Assert.True(attack.Value > 5 * attack.BasicValue);
        Assert.Equal(1, WeaponStrength.Of(fight.Test.World, weapon), 0.001f);
    }

    /// <summary>A curse puts out one weapon at a time. Coins would be neither blows nor money then.</summary>
    [Fact]
    public void Coins_are_money_while_the_golden_tongue_rests()
    {
        using WeaponFight fight = new(creatures: 0);
        Entity tongue = fight.Hold(WeaponFight.Find("Tongue"), WeaponEvoType.Gold).WeaponEntity;
        Assert.False(IsMoney());
        fight.Test.World.Add<Disabled>(tongue);
        Assert.True(IsMoney());

        bool IsMoney()
        {
            Entity coin = fight.Test.Create(new Coin { Count = 1 }, new Props { Pick = true }, fight.Spot(0.5f, 0), new LocalToWorld());
            return fight.Sees(1, () => fight.Test.Has<ClaimPropsState>(coin));
        }
    }

    /// <summary>The red shotgun lets him walk back where he was before its recoil, and there is the crowd that had felled him.</summary>
    [Fact]
    public void Who_was_saved_by_a_tower_stays_there()
    {
        const float Away = 40, Shove = 4;
        using WeaponFight fight = new();
        fight.Hold(WeaponFight.Find("Shotgun"), WeaponEvoType.Red);
        Assert.True(fight.Sees(5, () => fight.Test.Get<BackToPulsePlace>(fight.Hero).CanBackToPos));
        fight.Test.World.Put(fight.Hero, new ShortDistanceTransport { TargetPos = fight.Spot(Away, 0).XY, Time = -1 });
        fight.Test.World.Add<ShortDistanceTransporting>(fight.Hero);
        fight.Test.Tick(times: 300);
        Assert.Equal(Away, fight.At(fight.Hero).X, Shove);
    }

    /// <summary>Nights without end bring parts for it at any time. Only shots that stay for good are made anew for them.</summary>
    [Fact]
    public void Whirlwinds_dance_on_when_their_weapon_gets_another_part()
    {
        using WeaponFight fight = new(creatures: 0);
        WeaponDetail held = fight.Hold(WeaponFight.Find("Tornado"), WeaponEvoType.Mixed);
        fight.Test.Tick(times: 5);
        fight.Test.World.Put(fight.Hero, new FanaticismStatus(30));
        Assert.True(fight.Sees<WindScatterBullet>(1));
        fight.Put(held, "Bottle");
        fight.Test.Tick(times: 5);
        Assert.Equal(10, fight.Test.World.Query<WindScatterBullet>(typeof(Destroy)).Count);
    }

    /// <summary>A blessing that makes standing cost blood, and the fish below which nobody falls.</summary>
    [Fact]
    public void Below_the_bell_standing_still_costs_no_life()
    {
        using TestWorld test = TestWorld.With<MovingHpControlBuffSystem>();
        Entity hero = test.Create(new Player(), new HPData(100), new MoveData { StopTime = 1 }, new MovingHpControl { ReduceHpRatio = 0.5f, Time = -1 },
            new BulletLockHp { LockValue = 1, NearBullet = test.Create(), Time = -1 });
        test.Tick(times: 600);
        Assert.Equal(1, test.Get<HPData>(hero).Hp.CurrentValue, 0.01f);
    }

    /// <summary>Each of its pulses came as the one before it ended, and every other one for nothing.</summary>
    [Fact]
    public void Lios_light_slows_whom_it_shines_on_all_the_time()
    {
        using TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(QuadrantSystem), typeof(SpriteSheetParticleSystem),
            typeof(DecelerationRingBuffSystem),
            typeof(SpeedChangeBuffSystem));
        test.Services.PlayerPosProp = new(70, 30);
        test.Services.GetPlayerEntity = test.Create(new Player(), new Translation(70, 30), new LocalToWorld(),
            new DecelerationRing { Radius = 5, Ratio = -0.5f, Duration = 100, Interval = 6, Time = -1 });
        Entity creature = test.Create(new Enemy(), new ORCAAgent(), new Translation(72, 30), new LocalToWorld(), new SpeedData(4)),
            slower = test.Create(new Enemy(), new ORCAAgent(), new Translation(68, 30), new LocalToWorld(), new SpeedData(4),
                new SpeedChange { FixValue = new(-0.75f, 0), Time = 60 }); // by something else, which stays
        test.Tick(times: 60);
        for (int i = 0; i < 300; i++)
        {
            test.Tick();
            Assert.Equal((2, 1), (test.Get<SpeedData>(creature).Value, test.Get<SpeedData>(slower).Value));
        }
    }

    [Fact]
    public void Whoever_was_lured_is_free_once_the_lure_is_gone()
    {
        using TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(FollowTargetBuffSystem));
        Entity lure = test.Create(new Translation(90, 50), new LocalToWorld());
        Entity creature = test.Create(new Enemy(), new Translation(80, 50), new LocalToWorld(), new UpdateDir(), new DirectionData(),
            new FollowTarget { Target = lure, Time = -1 });
        test.Tick(times: 2);
        Assert.Equal(Vector2.UnitX, test.Get<DirectionData>(creature).Value);
        test.World.Destroy(lure);
        test.Tick(times: 3);
        Assert.False(test.Has<FollowTarget>(creature));
    }
}
