using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle.PetsProps;

/// <summary>Props that call somebody, find something, or lend the hero a weapon.</summary>
public sealed class CallingPropTests : InWholeBattle
{
    [Fact]
    public void A_bait_draws_creatures_that_are_as_strong_as_it_says()
    {
        EnemyParam kind = Database.Get<MapDatabase>().Values[0].GetEnemyGroupConfigAsset(MapMode.Easy)!.EnemyParams.Last(); // comes late by itself
        EnemyDataConfig variant = kind.GetEnemyDataConfig().Variant!;
        variant.TemplateTags.Add(new DynamicEnemyAuthoring());
        battle.Enter(MapMode.Easy);
        variant.TemplateTags.RemoveAt(variant.TemplateTags.Count - 1);
        new EnemySpawnPropConfig
        {
            DurationTime = 1, BaseHp = 100, BaseCount = 4, TotalExp = [20],
            EnemyGroupConfig = new EnemyGroupConfig
            {
                EnemySubGroupConfigs =
                [
                    new EnemySubGroupConfig
                    {
                        EnemyParams = [kind], EnemySpawnCenter = new RelativeEnemySpawnCenter { AngleRange = new(0, 360), DistanceRange = new(20, 20) },
                        EnemySpawnShape = new RectEnemySpawnShape { a = 1, b = 1 }, EnemySpawnDir = new LockPlayEnemySpawnDir(),
                    },
                ],
            },
        }.Invoke(battle.Battle, default);
        battle.Play(1.2f);
        List<Entity> drawn = battle.World.Query<Enemy, ExpDrop>().ToList().FindAll(creature => battle.World.Get<ExpDrop>(creature).Count == 5);
        Assert.Equal(4, drawn.Count);
        Assert.All(drawn, creature => Assert.Equal(150, battle.World.Get<HPData>(creature).Hp.MaxValue.Value));
    }

    [Fact]
    public void Roadworks_find_ingredients_and_chests()
    {
        battle.Enter(MapMode.Easy);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 50);
        AutomaticDrillingPlatformPropConfig drill = Database.Get<PropsDatabase>().Values.OfType<AutomaticDrillingPlatformPropConfig>().First();
        drill.Invoke(battle.Battle, new(-60, 0));
        battle.Play(drill.Duration + 1);
        Assert.InRange(battle.World.Query<EnemyMaterial>().Count + battle.World.Query<TreasureChest>().Count, 3, drill.Duration / drill.Interval);
    }

    [Fact]
    public void Whoever_calls_a_pet_gets_his_own_first()
    {
        battle.Enter(MapMode.Easy);
        List<PetBaseConfig> pets = Database.Get<PetsDatabase>().Values;
        battle.Battle.Loadout.Pets = [new() { Guid = pets[^1].Guid }, new() { Guid = pets[^2].Guid, IsCarried = true }];
        for (int i = 0; i < 2; i++)
            new PetTransportPropConfig().Invoke(battle.Battle, default);
        Assert.Equal([pets[^2].Guid, pets[^1].Guid], battle.World.Query<Pet>().ToList().Select(pet => battle.World.Get<Pet>(pet).PetGuid));
    }

    [Fact]
    public void One_prop_calls_a_pet_and_another_makes_it_work()
    {
        battle.Enter(MapMode.Easy);
        new PetTransportPropConfig().Invoke(battle.Battle, default);
        Assert.Single(battle.World.Query<Pet>().ToList());
        while (PetFactory.Absent(battle.Battle).Any()) // some have no work now, and chance says who comes
            new PetTransportPropConfig().Invoke(battle.Battle, default);
        battle.Play(0.1f);
        new PetSkillPropConfig().Invoke(battle.Battle, default);
        Assert.Contains(battle.World.Query<Pet>().ToList(), pet => battle.World.Get<PetBehavior>(pet).Behavior == PetBehaviorType.Attack);
    }

    [Fact]
    public void Who_is_about_to_burst_isnt_asked_again()
    {
        BurstFungusPetConfig fungus = Database.Get<PetsDatabase>().Values.OfType<BurstFungusPetConfig>().First();
        battle.Enter(MapMode.Easy);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 50);
        PetFactory.Create(battle.Battle, fungus, battle.World.Get<Translation>(battle.Hero).XY);
        battle.Play(0.1f);
        for (int i = 0; i < 3; i++)
            new PetSkillPropConfig().Invoke(battle.Battle, default);
        battle.World.Get<HPData>(battle.Hero).Hp.CurrentValue -= 1;
        int bursts = 0;
        for (int ticks = 0; ticks < 120; ticks++)
        {
            battle.Play(BattleClock.Tick * 1.01f);
            bursts = Math.Max(bursts, battle.World.Query<SpriteSheetParticleData>().ToList()
                .Count(particle => battle.World.Get<SpriteSheetParticleData>(particle).Id == fungus.SkillEffectTemplate.Id));
        }
        Assert.Equal(1, bursts);
    }

    [Fact]
    public void Flames_give_a_runner_a_lead_and_the_second_ones_burn_longer()
    {
        battle.Enter(MapMode.Easy);
        battle.World.Put(battle.Hero, new ParkourState { LeadDistance = 12, VictoryTime = 99 });
        WeaponConfig weapon = Database.Get<WeaponDatabase>().Values.First(static weapon => weapon.WeaponLogicVariable is WildfireThreeLogicVariable);
        var flames = new ParkourWildPropConfig { Weapon = weapon.Guid.ToString(), AddDistance = 3, Duration = 1 };
        flames.Invoke(battle.Battle, default);
        flames.Invoke(battle.Battle, default);
        Assert.Equal((2, true, 18), (battle.Gains.WeaponCount, battle.Gains.WeaponDictionary[1].IsEvo,
            battle.World.Get<ParkourState>(battle.Hero).LeadDistance));
        Assert.Equal((2, 2), (battle.World.Get<ParkourWildFirePropState>(battle.Hero).Timer, battle.World.Get<ParkourIgnoreObstacle>(battle.Hero).Timer));
    }
}
