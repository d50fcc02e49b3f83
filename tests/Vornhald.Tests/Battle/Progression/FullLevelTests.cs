using Tests.Battle.Director;

namespace Tests.Battle.Progression;

/// <summary>What a new level brings to whoever has no room left on his weapons, and lets the house choose.</summary>
public sealed class FullLevelTests : InWholeBattle
{
    [Fact]
    public void The_house_sees_wounds_first_then_a_crowd_and_thinks_of_his_fame()
    {
        battle.Enter(MapMode.Easy);
        battle.Play(1);
        (World world, Entity hero) = (battle.World, battle.Hero);
        string Chosen(float health, int fame = 0)
        {
            battle.Battle.Loadout.Rank = fame;
            world.Get<HPData>(hero).Hp.CurrentValue = health * world.Get<HPData>(hero).Hp.MaxValue.Value;
            world.Get<Buf<RestoreHpEvent>>(hero).Clear(); // of what was chosen before
            return Database.Get<FullLevelItemDatabase>().Values[battle.Gains.FullLevel.SmartChoiceLogic()].Name.Subject;
        }
        Assert.Equal(["Tips", "Soup", "Shot"], [Chosen(1), Chosen(0.5f), Chosen(0.2f)]);
        world.Put(hero, new FanaticismStatus(60)); // only then anybody knows him
        Assert.Equal(["BigTips", "Soup", "Shot", "BigShot"], [Chosen(1, fame: 1), Chosen(0.5f, fame: 2), Chosen(0.2f, fame: 1), Chosen(0.2f, fame: 2)]);
        for (int i = 0; i < 5; i++)
        {
            Entity creature = world.Spawn(battle.Director.Night.Creatures.Templates.Values.First().Value);
            world.Get<Translation>(creature).XY = world.Get<Translation>(hero).XY + EcsMath.ToVector(i);
        }
        battle.Play(2 * BattleClock.Tick);
        Assert.Equal(["Bell", "Soup"], [Chosen(1, fame: 2), Chosen(0.5f)]);
    }

    /// <summary>Also on cards that are no new level's: those that an interrupted night still owed him.</summary>
    [Fact]
    public void Who_lets_the_house_choose_from_now_on_has_something_at_once()
    {
        battle.Enter(MapMode.Easy);
        battle.Play(1);
        HeroGains gains = battle.Gains;
        (gains.MaxWeaponPartCount, gains.MaxWeaponBlessCount) = (0, 0);
        gains.ChooseLevelUp = (_, _) =>
        {
            gains.EnableFullLevelUpSmartChoice = true;
            return Task.CompletedTask;
        };
        float coins = gains.Coin;
        gains.AddBoughtChoice();
        battle.Play(0.5f);
        Assert.Equal(coins + 40, gains.Coin);
    }

    [Fact]
    public void What_suits_him_comes_first_and_what_he_has_just_had_not_at_all()
    {
        battle.Enter(MapMode.Easy);
        battle.Play(1);
        ref HPData life = ref battle.World.Get<HPData>(battle.Hero);
        string[] Offered() => [.. battle.Gains.HelpToChooseFrom.Select(static help => help.Name.Subject)];
        Assert.Equal(["Tips", "Bell", "Soup", "Shot"], Offered());
        battle.Gains.TakeHelp(battle.Gains.HelpToChooseFrom.First());
        Assert.Equal(["Bell", "Soup", "Shot"], Offered());
        life.Hp.CurrentValue = 0.2f * life.Hp.MaxValue.Value;
        Assert.Equal(["Shot", "Bell", "Soup"], Offered());
        battle.Gains.TakeHelp(battle.Gains.HelpToChooseFrom.First());
        Assert.Equal(["Tips", "Bell", "Soup"], Offered());
    }

    [Fact]
    public void Whoever_has_felled_the_last_boss_chooses_no_more()
    {
        battle.Enter(MapMode.Easy);
        battle.Play(1);
        Entity boss = battle.World.Spawn(battle.Director.Night.Creatures.Templates.Values.First().Value);
        battle.World.Add<Boss>(boss);
        battle.World.Put(boss, new Dead());
        Assert.True(battle.Gains.ModifyExp(battle.Gains.LevelUpNeed(2)).IsCompleted);
        Assert.Equal(1, battle.Gains.Level);
    }
}
