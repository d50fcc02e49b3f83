using Progress = Vornhald.OuterSystem.PlayerControllerSystem;

namespace Tests.Battle.Weapons;

/// <summary>A hero at the origin with real weapons and parts. Creatures stand around him, and nothing can kill or move them.</summary>
sealed class WeaponFight : IDisposable
{
    const float Life = 1e5f;
    readonly List<Entity> crowd = [];

    public WeaponFight(int creatures = 60, int workers = 1)
    {
        Test = TestWorld.With(workers, [.. typeof(BattleSystem).Assembly.GetTypes().Where(static type =>
            type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract && type.Name != "ORCASystem")]);
        Test.Battle.Get<PathFindingGrid>().SetGrid(100, 100, 1, new(-50), [.. Enumerable.Repeat(true, 10000)]);
        Test.Services.Coin = 1000; // some want to be paid
        HeroConfig barkeep = Content.Load<HeroDatabase>().Values[0];
        Hero = HeroFactory.Build(Test.Battle, barkeep, barkeep.HeroSkinConfigs[0], reviveCount: 0);
        Test.World.Remove<Disabled>(Hero);
        for (int i = 0; i < creatures; i++)
            Place(EcsMath.ToVector(i * 0.7f) * (3 + i * 0.12f));
    }

    public TestWorld Test { get; }
    public Entity Hero { get; }
    public Progress Gains => Test.Battle.Frame.Find<Progress>()!;
    public float Damage => crowd.Sum(Lost);

    public Entity Place(Vector2 place, params object[] more)
    {
        crowd.Add(Test.Create([new Enemy(), new HPData(Life), new DefenseData { AntiRepulseForce = 1e6f }, new Translation(place),
            new LocalToWorld(), new ORCAAgent(), new SpeedData(), ColliderShape2D.Circle(0.6f), TriggerBody.Enemy, new Buf<DamageEvent>(),
            new Buf<ForceEvent>(), new Buf<ImmuneCollision>(), .. more]));
        return crowd[^1];
    }

    public float Lost(Entity creature) => Life - Test.Get<HPData>(creature).Hp.CurrentValue;

    /// <param name="weapon">As its texts are called: "Bow".</param>
    public static WeaponConfig Find(string weapon) =>
        Content.Load<WeaponDatabase>().Values.Find(config => config.Name.Key == $"Weapon.{weapon}.Name") ?? throw new ArgumentException(weapon);

    /// <param name="parts">As their texts are called: "Echo".</param>
    public WeaponDetail Hold(WeaponConfig weapon, WeaponEvoType color = WeaponEvoType.Basic, params string[] parts)
    {
        WeaponDetail held = Gains.GetWeapon(weapon);
        if (color != WeaponEvoType.Basic)
            Gains.EvoWeapon(held, color, weapon.WeaponLogicVariable!.GetSuperEquipmentConfig(color)!);
        foreach (string part in parts)
            Gains.AddPartItem(held, new WeaponPart(weapon.OverseasPartConfigs.Find(config => config.Name.Key.EndsWith($".{part}.Name", StringComparison.Ordinal))
                ?? throw new ArgumentException(part)));
        return held;
    }

    public void Hurt(float damage = 1) => Test.Get<Buf<DamageEvent>>(Hero).Add(new DamageEvent { Damage = damage });

    public void Dispose()
    {
        Assert.Empty(Test.Logged);
        Test.Dispose();
    }
}
