using Vornhald.PlayerData;

namespace Tests.Battle.Director;

public sealed class DrinkNightTests : InWholeBattle
{
    /// <summary>Whatever was drunk, the night goes on, and nothing fails in it.</summary>
    [Fact]
    public void Every_drink_can_be_drunk()
    {
        List<BartendPossessEffectData> held = Account.Instance.BartendingData.PossessBartendPossessEffectiveDataList;
        battle.Enter(MapMode.Easy);
        foreach (BartendingFormula[] two in Database.Get<BartendingFormulaDatabase>().Values.Chunk(Bartender.MostDrinks))
        {
            battle.Leave();
            held.Clear();
            held.AddRange(two.Select(static recipe => new BartendPossessEffectData { Guid = recipe.Guid, isFormula = true }));
            battle.Enter(MapMode.Easy);
            battle.Play(2);
            Assert.Equal(two, battle.Director.BartendPossessEffectDatas.Select(static drink => drink.BartendingFormula!));
            Assert.Null(battle.Result);
        }
    }

    /// <summary>One drink leaves his weapon at home and lays two at his feet, and with another he sits.</summary>
    [Fact]
    public void Who_sits_without_a_weapon_reaches_the_chests_at_his_feet()
    {
        foreach (string name in new[] { "Drink.Knife.Name", "Drink.Seat.Name" })
            Account.Instance.BartendingData.PossessBartendPossessEffectiveDataList.Add(
                new() { Guid = Bartender.Recipes.First(recipe => recipe.Name.Key == name).Guid, isFormula = true });
        battle.Enter(MapMode.Easy);
        while (!battle.Director.Start)
            battle.Play(BattleClock.Tick);
        Assert.Empty(battle.Gains.WeaponDictionary);
        battle.Play(2);
        Assert.Equal((true, 2), (battle.World.Has<StillState>(battle.Hero), battle.Gains.WeaponDictionary.Count));
    }

    [Fact]
    public void Two_pets_come_along_and_nine_cutpurses_drop_in()
    {
        BartendingFormula With<T>() => Bartender.Recipes.First(static recipe => recipe.AdditionalFeatures.Any(static entry => entry is T));
        foreach (BartendingFormula recipe in new[] { With<EnemyDashStatEntry>(), With<RandomSpawnPetStatEntry>() })
            Account.Instance.BartendingData.PossessBartendPossessEffectiveDataList.Add(new() { Guid = recipe.Guid, isFormula = true });
        battle.Enter(MapMode.Easy);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 50);
        battle.Play(0.2f);
        Assert.Equal(2, battle.World.Query<Pet>().Count);
        battle.Play(63);
        Guid cutpurse = With<EnemyDashStatEntry>().AdditionalFeatures.SelectMany(static entry => entry.EnemyParams).First().Guid;
        int kind = Database.Get<EnemyDatabase>().Values.ToList().FindIndex(creature => creature.Guid == cutpurse);
        Assert.InRange(battle.World.Query<Enemy>().ToList().Count(creature => battle.World.Get<Enemy>(creature).Index == kind), 5, 9);
    }

    [Fact]
    public void Who_crams_has_two_quick_levels_and_dear_ones_after_that()
    {
        BartendingFormula cramming = Bartender.Recipes.First(static recipe =>
            recipe.AdditionalFeatures.Any(static entry => entry is CustomExpFormulaStatEntry));
        int[] Needs() => [.. Enumerable.Range(2, 3).Select(battle.Gains.LevelUpNeed)];
        battle.Enter(MapMode.Easy);
        int[] sober = Needs();
        battle.Leave();
        Account.Instance.BartendingData.PossessBartendPossessEffectiveDataList.Add(new() { Guid = cramming.Guid, isFormula = true });
        battle.Enter(MapMode.Easy);
        int[] needs = Needs();
        Assert.InRange(needs[0] + needs[1], 1, sober[0] / 5);
        Assert.InRange(needs[2], sober[2] + 1, int.MaxValue);
    }
}
