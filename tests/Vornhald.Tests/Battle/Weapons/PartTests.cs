namespace Tests.Battle.Weapons;

/// <summary>Parts do in a battle what their texts promise.</summary>
public sealed class PartTests
{
    /// <summary>What each part does, as true or as a number that is at least a fifth higher with it. One creature stands to the right, one far up.</summary>
    static readonly Dictionary<string, Func<WeaponFight, float>> promises = new()
    {
        ["Shotgun.Choke"] = static fight => Yes(fight.SeesShot(3, shot => Size(fight, shot) > 2)),
        ["Shotgun.SawnOff"] = static fight => fight.Made(3),
        ["Shotgun.Needle"] = static fight => Yes(fight.Sees<ShootNeedlingLogic>(4)),
        ["Shotgun.Button"] = static fight => Yes(fight.SeesShot(6, shot => Size(fight, shot) > 3)),
        ["Champagne.Wet"] = static fight => Yes(fight.SeesOnCreature<Drunk>(15)),
        ["Champagne.Animal"] = static fight =>
        {
            fight.Place(new Vector2(3, 0), hp: 1);
            fight.Test.Get<FanaticismData>(fight.Hero).PerSecondDecreaseValue = 0;
            float most = 0;
            fight.Sees(5, () => (most = Math.Max(most, fight.Test.Get<FanaticismData>(fight.Hero).Value)) < 0);
            return most;
        },
        ["Champagne.Magnum"] = static fight => Yes(fight.SeesShot(5, shot => Size(fight, shot) > 2.5f)),
        ["Champagne.Wall"] = static fight => Yes(fight.SeesTurn(6)),
        ["Bow.Heart"] = static fight => fight.Made(6),
        ["Bow.Return"] = static fight => Yes(fight.SeesTurn(6)),
        ["Bow.PS"] = static fight => fight.Made(12),
        ["Bow.Read"] = static fight => fight.HardestBlow(5),
        ["Tongue.Sore"] = static fight => fight.HardestBlow(12),
        ["Tongue.Shoulder"] = static fight => Yes(fight.SeesOnCreature<Dizziness>(30)),
        ["Tongue.Personal"] = static fight =>
        {
            fight.Hurt();
            return Yes(fight.SeesShot(2.5f, shot => fight.Test.Get<EquipmentData>(shot).BulletSize.Ratio >= 1));
        },
        ["Tongue.Butting"] = static fight => fight.Made(10),
        ["Matches.Ends"] = static fight => Yes(fight.SeesShot(4, shot => fight.Test.Get<DirectionData>(shot).Value.X < -0.2f)),
        ["Matches.Run"] = static fight => Yes(fight.Sees(5, () => fight.Test.Get<SpeedData>(fight.Hero).FixValue.Ratio >= 0.4f)),
        ["Matches.Pass"] = static fight => fight.Made(8),
        ["Matches.Keg"] = static fight => Yes(fight.Sees<ExplodeLogic>(5)),
        ["Arc.Chain"] = static fight =>
        {
            Entity outOfReach = fight.Place(new Vector2(8, 0));
            fight.Place(new Vector2(5.5f, 0));
            return Yes(fight.Sees(10, () => fight.Lost(outOfReach) > 0));
        },
        ["Arc.Cable"] = static fight =>
        {
            fight.Test.Services.JoyStickValue = Vector2.UnitX;
            return Yes(fight.Sees(2, () => fight.Gains.WeaponDictionary.Exists(held => fight.Test.Get<EquipmentData>(held.WeaponEntity).BulletRange.Ratio > 0.4f)));
        },
        ["Arc.Legs"] = static fight => Yes(fight.SeesOnCreature<SpeedChangeState>(4)),
        ["Arc.Fuse2"] = static fight =>
        {
            fight.Test.Tick(times: 150);
            fight.Hurt();
            return fight.Made(0.3f);
        },
        ["Bell.Teeth"] = static fight => fight.HardestBlow(20),
        ["Bell.Big"] = static fight => fight.HardestBlow(20),
        ["Bell.Upstream"] = static fight => Yes(fight.SeesTurn(12)),
        ["Bell.Second"] = static fight => fight.Made(4),
    };

    /// <summary>What each form does that the plain weapon doesn't.</summary>
    static readonly Dictionary<string, Func<WeaponFight, bool>> signatures = new()
    {
        ["Shotgun.Red"] = static fight =>
        {
            fight.Place(new Vector2(-4, 0)); // where he is shoved to
            return fight.SeesOnCreature<Dizziness>(6);
        },
        ["Shotgun.Blue"] = static fight => fight.Made(1.5f) > 20,
        ["Shotgun.Mixed"] = static fight =>
        {
            fight.Put(fight.Gains.WeaponDictionary[0], "Kick");
            return !fight.Sees(3, () => fight.Test.Get<Translation>(fight.Hero).XY.Length() > 0.3f);
        },
        ["Shotgun.Gold"] = static fight =>
        {
            fight.Place(new Vector2(3, 0), hp: 1);
            return fight.Sees(3, () => fight.Gains.WeaponDictionary.Exists(held => fight.Test.World.TryGet(held.WeaponEntity, out KillEnemyCoinAdd more) && more.TotalAddition > 0));
        },
        ["Champagne.Red"] = static fight =>
        {
            fight.Test.Get<HPData>(fight.Hero).ModifyMaxValue(ratio: false, 10000);
            return fight.HardestBlow(6) > 1000;
        },
        ["Champagne.Blue"] = static fight => fight.SeesOnCreature<Drunk>(20),
        ["Champagne.Green"] = static fight =>
        {
            fight.Test.Get<HPData>(fight.Hero).Hp.CurrentValue = 10;
            return fight.Sees(10, () => fight.Test.Get<HPData>(fight.Hero).Hp.CurrentValue > 15);
        },
        ["Champagne.Mixed"] = static fight => fight.Sees<LaunchGrenadeLogic>(5) && fight.Sees<ExplodeLogic>(6),
        ["Champagne.Gold"] = static fight => fight.SeesShot(4, shot => fight.Test.Get<DirectionData>(shot).Value.Y < -0.6f), // comes down again
        ["Champagne.Purple"] = static fight => fight.SeesOnCreature<Drunk>(20),
        ["Bow.Red"] = static fight => fight.Sees<PathGeneratingParticleTrigger>(8) && fight.Sees<ExplodeLogic>(3),
        ["Bow.Blue"] = static fight => fight.Sees<IceRoadSlotEffect>(8),
        ["Bow.Green"] = static fight => fight.SeesOnCreature<SpeedChangeState>(4),
        ["Bow.Gold"] = static fight => fight.Sees(1, () => fight.Gains.WeaponDictionary.Exists(held => fight.Test.Get<EquipmentData>(held.WeaponEntity).BulletCount.Value > 12)),
        ["Bow.Purple"] = static fight => fight.Sees<ExplodeLogic>(5),
        ["Tongue.Red"] = static fight => fight.Sees<SlashArea>(4),
        ["Tongue.Blue"] = static fight => fight.Sees<RipplingCircle>(4),
        ["Tongue.Mixed"] = static fight => fight.Gains.WeaponDictionary.Exists(held => held.WeaponEvoType == WeaponEvoType.Mixed) && fight.Made(5) > 20,
        ["Tongue.Gold"] = static fight =>
        {
            fight.Test.Create(new Coin(), new Props { Pick = true }, new Translation(1, 0), new LocalToWorld());
            return fight.Sees(2, () => fight.Test.Has<WordBladeCoinTrigger>(fight.Hero));
        },
        ["Matches.Gold"] = static fight =>
        {
            fight.Test.Services.LastJoyStickValue = Vector2.UnitX;
            Vector2 Place(Entity shot) => fight.Test.Get<LocalToWorld>(shot).Position;
            Entity flame = default;
            fight.SeesShot(4, shot => fight.Test.Get<EquipmentLogicData>(flame = shot).Timer > 0.3f);
            Vector2 before = Place(flame);
            fight.Test.Services.LastJoyStickValue = -Vector2.UnitX;
            fight.Test.Tick(times: 3);
            return Vector2.Dot(before.Direction(), Place(flame).Direction()) < -0.5f;
        },
        ["Arc.Mixed"] = static fight =>
        {
            Entity light = fight.Place(new Vector2(4, 0));
            fight.Test.Get<DefenseData>(light).AntiRepulseForce = 0;
            return fight.Sees(6, () => fight.Test.Get<Translation>(light).X < 3.5f);
        },
        ["Bell.Blue"] = static fight => fight.Sees(12, () => fight.Test.Get<Translation>(fight.Hero).XY.Length() > 3),
        ["Bell.Gold"] = static fight =>
        {
            Entity[] coins = [.. Enumerable.Range(-12, 25).Select(x => fight.Test.Create(new Coin(), new Props(), new Translation(x, 12), new LocalToWorld()))];
            return fight.Sees(12, () => coins.Any(coin => !fight.Test.World.Exists(coin) || fight.Test.Get<Props>(coin).Pick));
        },
        ["Bell.Purple"] = static fight =>
        {
            if (!fight.Sees(20, () => fight.Test.World.TryGet(fight.Hero, out BulletLockHp hold) && !hold.NearBullet.IsNull))
                return false;
            fight.Hurt(1e6f);
            fight.Test.Tick(times: 2);
            return !fight.Test.Has<Dead>(fight.Hero);
        },
    };

    static float Yes(bool happens) => happens ? 1 : 0;
    static float Size(WeaponFight fight, Entity shot) => fight.Test.Get<EquipmentData>(shot).BulletSize.Value;

    public static TheoryData<string> Parts => [.. promises.Keys];

    [Theory, MemberData(nameof(Parts))]
    public void A_part_does_what_its_text_promises(string name)
    {
        string weapon = name.Split('.')[0], part = name.Split('.')[1];
        float With(params string[] parts)
        {
            using WeaponFight fight = new(creatures: 0);
            fight.Place(new Vector2(3, 0));
            fight.Place(new Vector2(0, 8)); // where a fish comes along
            fight.Hold(WeaponFight.Find(weapon), parts: parts);
            return promises[name](fight);
        }
        float without = With(), with = With(part);
        Assert.True(with > without * 1.2f, $"{without} without, {with} with it.");
    }

    public static TheoryData<string> Forms => [.. signatures.Keys];

    [Theory, MemberData(nameof(Forms))]
    public void An_evolved_form_does_what_the_plain_weapon_cannot(string name)
    {
        string weapon = name.Split('.')[0];
        bool With(WeaponEvoType color)
        {
            using WeaponFight fight = new(creatures: 0);
            fight.Place(new Vector2(3, 0));
            fight.Place(new Vector2(0, 8));
            fight.Hold(WeaponFight.Find(weapon), color);
            return signatures[name](fight);
        }
        Assert.Equal((false, true), (With(WeaponEvoType.Basic), With(Enum.Parse<WeaponEvoType>(name.Split('.')[1]))));
    }

    [Fact]
    public void A_cat_whose_tail_is_stepped_on_fires_whatever_it_is_busy_with()
    {
        using WeaponFight fight = new(creatures: 0);
        fight.Hold(WeaponFight.Find("RocketCat"), parts: "Tail");
        int volleys = 0;
        for (int i = 0; i < 5; i++)
        {
            fight.Test.Tick(times: 400); // the part rests after each
            Assert.Equal(0, fight.Test.World.Query<RocketCatLogic>().Count);
            fight.Hurt();
            fight.Test.Tick(times: 5);
            volleys += fight.Test.World.Query<RocketCatLogic>().Count > 4 ? 1 : 0;
        }
        Assert.Equal(5, volleys);
    }

    [Fact]
    public void An_arc_strikes_a_creature_that_comes_back_at_once()
    {
        using WeaponFight fight = new(creatures: 0);
        WeaponDetail held = fight.Hold(WeaponFight.Find("Arc"));
        Entity creature = fight.Place(new Vector2(2, 0));
        fight.Test.Tick(times: 300);
        Assert.True(fight.Lost(creature) > 0);
        while (fight.Test.World.Get<EquipmentData>(held.WeaponEntity).Timer < 1) // soon after a volley
            fight.Test.Tick();
        fight.Test.Get<Translation>(creature).X = 30;
        fight.Test.Tick(times: 5);
        float before = fight.Lost(creature);
        fight.Test.Get<Translation>(creature).X = 2;
        fight.Test.Tick(times: 30);
        Assert.True(fight.Lost(creature) > before);
    }

    [Theory]
    [InlineData(WeaponEvoType.Basic)]
    [InlineData(WeaponEvoType.Purple)]
    public void Spinning_sickles_bring_what_lies_about(WeaponEvoType color)
    {
        using WeaponFight fight = new(creatures: 0);
        fight.Hold(WeaponFight.Find("Keys"), color, "Magnet");
        fight.Place(new Vector2(5, 0));
        var coins = new List<Entity>();
        for (int i = 0; i < 40; i++) // in a ring out of his reach
            coins.Add(fight.Test.Create(new Coin(), new Props(), new Translation(EcsMath.ToVector(i * MathF.Tau / 40) * 5), new LocalToWorld()));
        fight.Test.Tick(times: 600);
        Assert.Contains(coins, coin => !fight.Test.World.Exists(coin) || fight.Test.Get<Props>(coin).Pick);
    }
}
