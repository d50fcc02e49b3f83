namespace Tests.Battle.Weapons;

/// <summary>Parts do in a battle what their texts promise.</summary>
public sealed class PartTests
{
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
