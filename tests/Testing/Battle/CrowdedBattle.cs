namespace Tests.Battle;

/// <summary>A battle at its fullest, with the game's own content, which must be loaded.</summary>
static class CrowdedBattle
{
    const int WarmUp = 100;

    /// <summary>A crowd that can't die around a hero who fires without a pause.</summary>
    public static TestWorld Create(int workers, int enemies, int shots, int pickups)
    {
        TestWorld test = TestWorld.With(workers, [.. typeof(BattleSystem).Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract)]);
        BattleContext battle = test.Battle;
        battle.Get<PathFindingGrid>().SetGrid(200, 200, 1, new(-100), [.. Enumerable.Repeat(true, 40_000)]);
        HeroConfig hero = Database.Get<HeroDatabase>().Values[0];
        Entity player = HeroFactory.Build(battle, hero, hero.HeroSkinConfigs[0], reviveCount: 0);
        test.World.Remove<Disabled>(player);
        test.World.Put(player, new HPData(1e9f));

        EnemyConfig kind = Database.Get<EnemyDatabase>().Values.First(static kind => !kind.EnemyDataConfigs[0].IsElite);
        EntityTemplate template = test.World.MakeTemplate(EnemyFactory.Build(battle, kind, kind.EnemyDataConfigs[0]));
        test.World.Get<HPData>(template.Root) = new HPData(1e6f);
        for (int i = 0; i < enemies; i++)
        {
            Entity enemy = test.World.Spawn(template);
            test.World.Get<Translation>(enemy).XY = Spot(test.World, 25);
            test.World.Get<DirectionData>(enemy).Value = Spot(test.World, 1).Direction(); // all through the view, and back in
        }
        for (int i = 0; i < pickups; i++)
        {
            Entity pickup = battle.Particles.Create(new CreateParticleEvent(SpriteSheetParticleValue.Exp1)
            {
                Position = new(Spot(test.World, 60), 0), LifeTime = MathUtility.Infinity,
            });
            test.World.Put(pickup, new Exp { Count = 1 });
            test.World.Put(pickup, new Props());
        }
        if (shots > 0)
            FirePellets(test, shots);
        test.Tick(times: WarmUp);
        return test;
    }

    /// <summary>A weapon as it is at the end of a night: evolved, with six parts.</summary>
    public static void Hold(TestWorld test, WeaponConfig config, WeaponEvoType color)
    {
        var weapons = test.Battle.Frame.Find<HeroGains>()!;
        WeaponDetail held = weapons.GetWeapon(config);
        weapons.EvoWeapon(held, color);
        // The last ones change most.
        foreach (PartConfig part in config.OverseasPartConfigs.Where(part => part.Suits(color)).Reverse().Take(6))
            weapons.AddPartItem(held, new WeaponPart(part));
    }

    static void FirePellets(TestWorld test, int shots)
    {
        var weapons = test.Battle.Frame.Find<HeroGains>()!;
        WeaponConfig shotgun = Database.Get<WeaponDatabase>().Values.First(static weapon => weapon.WeaponLogicVariable is DoubleBarreledShotgunLogicVariable);
        for (int i = 0; i < 4; i++)
        {
            Entity weapon = weapons.GetWeapon(shotgun).WeaponEntity;
            new BuffVariable<Penetrate> { Value = new Penetrate { Count = -1, Time = -1 } }.AddBulletBuff(test.World, weapon);
            ref var data = ref test.World.Get<EquipmentData>(weapon);
            (data.BulletDuration, data.ColdDown, data.BulletSpeed) = (3, 0.5f, 12);
            data.BulletCount = new(shots / 4 / 5);
        }
    }

    static Vector2 Spot(World world, float range) =>
        new(world.Random.NextFloat(-range, range), world.Random.NextFloat(-range, range));
}
