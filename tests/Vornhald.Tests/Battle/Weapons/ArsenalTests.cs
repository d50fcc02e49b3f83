using Progress = Vornhald.OuterSystem.PlayerControllerSystem;

namespace Tests.Battle.Weapons;

/// <summary>Every weapon of the game, as it is configured, in every colour it can take on, among a crowd.</summary>
public sealed class ArsenalTests
{
    const float Life = 1e5f, Enough = 100;
    static readonly List<WeaponConfig> weapons = Content.Load<WeaponDatabase>().Values;

    public static TheoryData<string, WeaponEvoType> Arsenal => [.. weapons.SelectMany(weapon => Enum.GetValues<WeaponEvoType>()
        .Where(color => color == WeaponEvoType.Basic || weapon.WeaponLogicVariable!.GetSuperEquipmentConfig(color) != null)
        .Select(color => (weapon.Name.Key, color)))];

    [Theory]
    [MemberData(nameof(Arsenal))]
    public void Every_weapon_hurts_a_crowd(string name, WeaponEvoType color)
    {
        WeaponConfig weapon = weapons.Find(weapon => weapon.Name.Key == name)!;
        using Fight fight = new(workers: 1);
        WeaponDetail held = fight.Gains.GetWeapon(weapon);
        if (color != WeaponEvoType.Basic)
            fight.Gains.EvoWeapon(held, color, weapon.WeaponLogicVariable!.GetSuperEquipmentConfig(color)!);
        for (int second = 0; second < 40 && fight.Damage < Enough; second++)
            fight.Test.Tick(times: 60);
        Assert.Empty(fight.Test.Logged);
        Assert.True(fight.Damage >= Enough, $"It did {fight.Damage} damage.");
    }

    [Fact]
    public void All_weapons_together_do_the_same_on_any_number_of_threads()
    {
        float DamageWith(int workers)
        {
            using Fight fight = new(workers);
            foreach (WeaponConfig weapon in weapons)
            {
                WeaponDetail held = fight.Gains.GetWeapon(weapon);
                foreach (PartConfig part in weapon.OverseasPartConfigs)
                    fight.Gains.AddPartItem(held, new WeaponPart(part));
            }
            fight.Test.Tick(times: 400);
            Assert.Empty(fight.Test.Logged);
            return fight.Damage;
        }
        Assert.Equal(DamageWith(1), DamageWith(8));
    }

    /// <summary>Creatures stand around the hero, and nothing can kill or move them.</summary>
    sealed class Fight : IDisposable
    {
        readonly List<Entity> crowd = [];

        public Fight(int workers)
        {
            Test = TestWorld.With(workers, [.. typeof(BattleSystem).Assembly.GetTypes().Where(static type =>
                type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract && type.Name != "ORCASystem")]);
            Test.Battle.Get<PathFindingGrid>().SetGrid(100, 100, 1, new(-50), [.. Enumerable.Repeat(true, 10000)]);
            Test.Services.Coin = 1000; // some want to be paid
            HeroConfig barkeep = Content.Load<HeroDatabase>().Values[0];
            Entity hero = HeroFactory.Build(Test.Battle, barkeep, barkeep.HeroSkinConfigs[0], reviveCount: 0);
            Test.World.Remove<Disabled>(hero);
            for (int i = 0; i < 60; i++)
            {
                Vector2 place = EcsMath.ToVector(i * 0.7f) * (3 + i * 0.12f);
                crowd.Add(Test.Create(new Enemy(), new HPData(Life), new DefenseData { AntiRepulseForce = 1e6f }, new Translation(place),
                    new LocalToWorld(), new ORCAAgent(), new SpeedData(), ColliderShape2D.Circle(0.6f), TriggerBody.Enemy, new Buf<DamageEvent>(),
                    new Buf<ForceEvent>(), new Buf<ImmuneCollision>()));
            }
        }

        public TestWorld Test { get; }
        public Progress Gains => Test.Battle.Frame.Find<Progress>()!;
        public float Damage => crowd.Sum(enemy => Life - Test.Get<HPData>(enemy).Hp.CurrentValue);

        public void Dispose() => Test.Dispose();
    }
}
