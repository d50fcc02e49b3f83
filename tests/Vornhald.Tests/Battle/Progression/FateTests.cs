namespace Tests.Battle.Progression;

/// <summary>Curses and cards of fate, with the game's own content.</summary>
public sealed class FateTests : IDisposable
{
    static readonly Type[] rules = [.. typeof(IFateRule).Assembly.GetTypes()
        .Where(static type => type.IsValueType && (type.IsAssignableTo(typeof(IFateRule)) || type.IsAssignableTo(typeof(IBuffData))))];

    readonly TestApp app = new();
    readonly TestWorld test = TestWorld.With(typeof(HeroGains), typeof(EnemyControlSystem), typeof(FateCardSystem));
    readonly Entity hero, creature;

    public FateTests()
    {
        GameContent.Load(Path.Combine(AppContext.BaseDirectory, "content"));
        test.Services.GetPlayerEntity = hero = test.Create(
            new Player { PickRange = 2, Lucky = 5 }, new HPData(100), new DefenseData(), new SpeedData(5), new MechanicsData(freshCount: 1, reviveCount: 2),
            new Translation(), new LocalToWorld());
        creature = test.World.MakeTemplate(test.Create(new Enemy(), new HPData(10), new SpeedData(2), new AttackData { Atk = 4 }, new DefenseData())).Root;
        test.Battle.Frame.Find<HeroGains>()!.GetWeapon(Database.Get<WeaponDatabase>().Values[0]);
    }

    public void Dispose()
    {
        test.Dispose();
        app.Dispose();
        Assert.Empty(test.Logged);
    }

    EndlessFate Fate => test.Battle.Get<EndlessFate>();

    /// <summary>Tells all that a card or a curse can change.</summary>
    string Describe()
    {
        Player player = test.Get<Player>(hero);
        HPData hp = test.Get<HPData>(hero), theirs = test.Get<HPData>(creature);
        DefenseData defense = test.Get<DefenseData>(hero);
        MechanicsData mechanics = test.Get<MechanicsData>(hero);
        EquipmentData weapon = test.Get<EquipmentData>(test.Battle.Frame.Find<HeroGains>()!.DefaultWeaponEntity);
        return FormattableString.Invariant($"""
            {player.PickRange.Value:0.00} {player.Lucky.Value:0.00} {hp.Hp.MaxValue.Value:0.00} {hp.HpRecovery:0.00} {hp.NoHpRecovery}
            {defense.DamageReduction:0.00} {defense.NoDefense} {mechanics.ReviveCount} {mechanics.NoReviveCount} {test.Get<SpeedData>(hero).Value:0.00}
            {weapon.BulletCount.Value} {weapon.ColdDown.Value:0.00} {weapon.Atk.Value:0.00} {weapon.BulletSize.Value:0.00}
            {string.Join(' ', rules.Where(rule => test.World.Has(hero, ComponentTypes.Of(rule))).Select(static rule => rule.Name))}
            {string.Join(' ', Fate.IgnoreBlessList)} {string.Join(' ', Fate.DepriveBlessList)}
            """);
    }

    string Creature() => FormattableString.Invariant(
        $"""
        {test.Get<HPData>(creature).Hp.MaxValue.Value} {test.Get<SpeedData>(creature).Value}
        {test.Get<AttackData>(creature).Atk} {test.Has<Buf<ImmuneBuffData>>(creature)}
        """);

    [Fact]
    public void Every_card_does_something_and_takes_it_back()
    {
        string before = Describe();
        foreach (FateCardEntryConfig card in Database.Get<FateCardDatabase>().Values.SelectMany(static group => group.All))
        {
            Fate.TakeCards(test.Battle, [card], seconds: 1);
            Assert.True(Describe() != before, card.Desc.ToString());
            test.Tick(0.3f, 4);
            test.World.Remove<LockHp>(hero); // it has a time of its own
            Assert.Equal(before, Describe());
        }
    }

    [Fact]
    public void A_barrel_counts_though_he_is_out_of_reach_for_a_moment()
    {
        FateCardEntryConfig barrel = Database.Get<FateCardDatabase>().Values.SelectMany(static group => group.All)
            .First(static card => card.FateCardEntries is [LockHpEntry]);
        test.World.Put(hero, new LockHp { Time = 0.5f });
        Fate.TakeCards(test.Battle, [barrel]);
        Assert.Equal(20, test.Get<LockHp>(hero).Time);

        test.World.Put(hero, new LockHp { Time = 8 }); // minutes later he has found a barrel of another kind
        Fate.DropCards(test.Battle);
        Assert.True(test.Has<LockHp>(hero));
    }

    [Fact]
    public void Every_curse_does_something_until_the_loop_is_over()
    {
        string before = Describe();
        foreach (CurseEntryConfig curse in Database.Get<CurseDataBase>().Values)
        {
            string creatures = Creature();
            Fate.ReturnCurses(test.Battle, [curse.Guid]);
            Assert.True(Describe() != before || Creature() != creatures, curse.Name.ToString());
            Fate.LiftCurses(test.Battle);
            Assert.Equal(before, Describe());
        }
    }

    [Fact]
    public void A_blessing_outlasts_a_curse_that_does_the_same()
    {
        CurseEntryConfig curse = Database.Get<CurseDataBase>().Values.First(static curse => curse.CurseEntries.OfType<AddBuffToPlayerCurse>()
            .Any(static entry => entry.PlayerBuff.Exists(static buff => buff is BuffVariable<MovingHpControl>)));
        test.World.Put(hero, new MovingHpControl { ReduceHpRatio = 0.03f, RestoreValueRatio = 0.02f, Time = -1 });
        Fate.ReturnCurses(test.Battle, [curse.Guid]);
        Assert.True(test.Get<MovingHpControl>(hero).ReduceHpRatio > 0.04f);
        Fate.LiftCurses(test.Battle);
        Assert.Equal(0.03f, test.Get<MovingHpControl>(hero).ReduceHpRatio, 5);
        Assert.Equal(0.02f, test.Get<MovingHpControl>(hero).RestoreValueRatio, 5);
    }

    [Fact]
    public void Blessings_of_a_cursed_colour_sleep_until_the_loop_is_over()
    {
        HeroGains gains = test.Battle.Frame.Find<HeroGains>()!;
        string before = Describe();
        Fate.Lay(test.Battle, [new() { CurseEntries = [new ConcludeBlessEffect { TargetType = PartType.Blue }] }]);
        string cursed = Describe();
        var blessing = new AttributeEntryConfig { StatEntries = [new DefenseStatEntry { Value = 2 }] };
        gains.AddPartItem(gains.WeaponDictionary[0], new BlessPart(PartType.Blue, blessing));
        Assert.Equal(cursed, Describe());
        Fate.LiftCurses(test.Battle);
        Assert.NotEqual(before, Describe());
    }

    [Theory]
    [InlineData("Fate.Double", StatType.Atk, 1.5f)]
    [InlineData("Fate.Nap", StatType.ColdDown, 1.3f)]
    [InlineData("Fate.Crowd", StatType.BulletCount, 2)]
    [InlineData("Fate.Giant", StatType.BulletSize, 1.6f)]
    public void A_card_counts_for_the_whole_weapon_whatever_is_on_it_and_whatever_it_becomes(string card, StatType stat, float share)
    {
        HeroGains gains = test.Battle.Frame.Find<HeroGains>()!;
        WeaponDetail weapon = gains.WeaponDictionary[0];
        Fate.TakeCards(test.Battle, [Database.Get<FateCardDatabase>().Values.SelectMany(static group => group.All).Single(one => one.Desc.Key == card)]);
        gains.EvoWeapon(weapon, WeaponEvoType.Mixed);
        ref EquipmentData data = ref test.Get<EquipmentData>(weapon.WeaponEntity);
        data.Modify(new StatModifer { StatType = stat, ModiferType = ModiferType.Scale, Value = 3 }); // after many parts
        float with = data.GetValue(stat);
        Fate.DropCards(test.Battle);
        Assert.Equal(share * data.GetValue(stat), with, 0.01f);
    }

    [Fact]
    public void More_shots_go_to_a_weapon_that_counts_them()
    {
        HeroGains gains = test.Battle.Frame.Find<HeroGains>()!;
        WeaponDetail bell = gains.GetWeapon(Database.Get<WeaponDatabase>().Values.Single(static weapon => weapon.Name.Key == "Weapon.Bell.Name"));
        gains.EvoWeapon(bell, WeaponEvoType.Purple);
        var (more, harder) = (new ChangeWeaponBulletCnt { Radio = 1 }, new ChangeWeaponDamage { Radio = 1 });
        var hit = new HashSet<WeaponDetail>();
        for (int i = 0; i < 20; i++)
        {
            more.Invoke(test.Battle, hero);
            harder.Invoke(test.Battle, hero);
            Assert.NotEqual(bell, Fate.ChangedWeapons[more]);
            hit.Add(Fate.ChangedWeapons[harder]);
        }
        Assert.Equal(2, hit.Count);
    }

    [Fact]
    public void A_talisman_keeps_one_curse_out_and_the_first_loop_is_always_cursed()
    {
        new EndLessProtectiveTalisman { Count = 1 }.RewardItem(test.Battle, test.Battle.Frame.Find<HeroGains>()!);
        var (fallen, wardedOff) = Fate.LayCurses(test.Battle);
        Assert.Single(wardedOff);
        Assert.Equal(fallen, Fate.Curses);
        int loops = 0, cursed = 0;
        for (; loops < 200; loops++)
        {
            Fate.LiftCurses(test.Battle);
            (fallen, wardedOff) = Fate.LayCurses(test.Battle);
            Assert.Empty(wardedOff);
            Assert.InRange(fallen.Distinct().Count(), fallen.Count, 3);
            cursed += Math.Sign(fallen.Count);
        }
        Assert.InRange(cursed, 80, 160); // a quiet loop makes the next one likelier
    }

    [Fact]
    public void Hands_are_mixed_and_get_better_loop_by_loop()
    {
        double Worth(int loop)
        {
            var hands = Enumerable.Range(0, 300).Select(_ => Database.Get<FateCardDatabase>().DrawHand(ref test.World.Random, loop)).ToList();
            Assert.All(hands, static hand => Assert.Equal(hand.Distinct(), hand));
            Assert.All(hands, static hand => Assert.InRange(hand.Count, 1, 6));
            Assert.All(hands, static hand => Assert.True(hand[0].IsPositive));
            Assert.Contains(hands, static hand => !hand[^1].IsPositive);
            return hands.Average(static hand => hand.Sum(static card => Math.Max(0, card.PointNum)));
        }
        Assert.True(Worth(5) > Worth(0) + 0.5);
    }
}
