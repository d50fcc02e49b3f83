using Progress = Vornhald.OuterSystem.PlayerControllerSystem;

namespace Tests.Battle.Weapons;

/// <summary>Every weapon of the game, as it is configured, in every colour it can take on, among a crowd.</summary>
public sealed class ArsenalTests
{
    static readonly List<WeaponConfig> weapons = Load();

    static List<WeaponConfig> Load()
    {
        Database.LoadDatabase(Path.Combine(AppContext.BaseDirectory, "content"));
        return Database.Get<WeaponDatabase>()!.Values;
    }

    public static TheoryData<string, WeaponEvoType> Arsenal => [.. weapons.SelectMany(weapon => Enum.GetValues<WeaponEvoType>()
        .Where(color => color == WeaponEvoType.Basic || weapon.WeaponLogicVariable!.GetSuperEquipmentConfig(color) != null)
        .Select(color => (weapon.Name.Key, color)))];

    [Theory]
    [MemberData(nameof(Arsenal))]
    public void Every_weapon_keeps_a_crowd_away(string name, WeaponEvoType color)
    {
        (float damage, string logged) = Fight(weapons.Find(weapon => weapon.Name.Key == name)!, color, workers: 1);
        Assert.Equal("", logged);
        Assert.InRange(damage, 100, 1e6f);
        Assert.Equal(damage, Fight(weapons.Find(weapon => weapon.Name.Key == name)!, color, workers: 8).Damage);
    }

    /// <summary>Five seconds among creatures that stand around the hero and can't die.</summary>
    static (float Damage, string Logged) Fight(WeaponConfig weapon, WeaponEvoType color, int workers)
    {
        using TestWorld test = TestWorld.With(workers, [.. typeof(BattleSystem).Assembly.GetTypes().Where(static type =>
            type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract && type.Name != "ORCASystem")]);
        test.Battle.Get<PathFindingGrid>().SetGrid(100, 100, 1, new(-50), [.. Enumerable.Repeat(true, 10000)]);
        HeroConfig barkeep = Database.Get<HeroDatabase>()!.Values[0];
        Entity hero = HeroFactory.Build(test.Battle, barkeep, barkeep.HeroSkinConfigs[0], reviveCount: 0);
        test.World.Remove<Disabled>(hero);
        var crowd = new List<Entity>();
        for (int i = 0; i < 60; i++)
        {
            Vector2 place = EcsMath.ToVector(i * 0.7f) * (3 + i * 0.12f);
            crowd.Add(test.Create(new Enemy(), new HPData(1e6f), new DefenseData { AntiRepulseForce = 1e6f }, new Translation(place), new LocalToWorld(),
                new ORCAAgent(), ColliderShape2D.Circle(0.6f), TriggerBody.Enemy, new Buf<DamageEvent>(), new Buf<ForceEvent>(), new Buf<ImmuneCollision>()));
        }
        var progress = test.Battle.Frame.Find<Progress>()!;
        WeaponDetail held = progress.GetWeapon(weapon);
        if (color != WeaponEvoType.Basic)
            progress.EvoWeapon(held, color, weapon.WeaponLogicVariable!.GetSuperEquipmentConfig(color)!);
        test.Tick(times: 300);
        return (crowd.Sum(enemy => 1e6f - test.Get<HPData>(enemy).Hp.CurrentValue), string.Join('\n', test.Logged.Distinct()));
    }
}
