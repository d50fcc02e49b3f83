using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>What comes out of the chests of a battle, and what the player may do about it.</summary>
public sealed class ChestTests : InBattle
{
    Task Open(Rarity rarity = Rarity.Rare) => TimeSystem.PauseFor(() => game.Game.Stage.Director.Night.Screens.OpenTreasureChest(rarity));

    string[] Offered() => [.. game.Find("Weapons")!.GetAll<RichText>().Where(text => text.Object.Name == "Name").Select(text => text.PlainText)];

    [Fact]
    public void A_free_hand_gets_a_weapon_and_a_ticket_brings_others()
    {
        Account.Instance.RefreshTicket.Modify(2);
        ref int free = ref BattleContext.Current!.World.Get<MechanicsData>(BattleContext.Current.Hero).RefreshWeaponCount;
        free = 1; // from the rules of the house
        Task opened = Open();
        game.WaitFor("weapons", () => game.Find("Weapons")?.Children.Count == 3);
        game.Pass(0.5);
        game.Photograph("chest-weapons");
        string[] first = Offered();
        game.Press("Refresh");
        game.WaitFor("others", () => game.Find("Weapons")!.Children.Count == 3 && !Offered().Intersect(first).Any());
        Assert.Equal(2, Account.Instance.RefreshTicket.Value);
        game.Pass(0.5);
        game.Strike(Key.R);
        game.WaitFor("a ticket less", static () => Account.Instance.RefreshTicket.Value == 1);
        game.Click(game.Find("Refresh")!.Rect().Center); // in a hurry
        game.Pass(0.5);
        Assert.Equal(1, Account.Instance.RefreshTicket.Value);
        string chosen = Offered()[0];
        game.Click(game.Find("Weapons")!.Children[0].Rect().Center);
        game.Finish(opened);
        Assert.Equal(2, Gains.WeaponCount);
        Assert.Equal(chosen, Gains.WeaponDictionary[1].Name.Of(game.Game.Texts));
        Assert.Equal(0, Gains.Coin);
        game.ExpectNoErrors();
    }

    [Theory, InlineData(0), InlineData(4)]
    public void Who_has_no_ticket_hears_where_he_gets_one_once_there_is_a_shop(int nights)
    {
        Account.Instance.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", nights);
        Task opened = Open();
        game.WaitFor("weapons", () => game.Find("Weapons")?.Children.Count == 3);
        game.Pass(0.5);
        Assert.Equal(nights > 0, game.Find("Refresh") != null);
        if (nights > 0)
        {
            game.Press("Refresh");
            game.WaitFor("an answer", () => game.Ui.Object.GetAll<RichText>()
                .Any(static text => text.PlainText.Contains("Tasks and the shop", StringComparison.Ordinal)));
        }
        game.Press("NewWeapon");
        game.Finish(opened);
        game.ExpectNoErrors();
    }

    /// <summary>The lid still moves, and what would come out finds no battle.</summary>
    [Fact]
    public void A_window_may_be_closed_over_a_chest_that_opens()
    {
        Open().Forget();
        game.WaitFor("the lid", () => game.Find("TreasureChestUIForm/Skip") != null);
    }

    [Fact]
    public void After_the_right_drink_weapons_come_evolved()
    {
        LiquorData rules = default;
        foreach (StatEntry entry in Database.Get<BartendingFormulaDatabase>().Values.SelectMany(static recipe => recipe.AdditionalFeatures))
            (entry as StartEvoRandomSuperWeaponStatEntry)?.Invoke(ref rules, game.Game.Stage.Director.LiquorReferenceData);
        game.Game.Stage.Director.LiquorData = rules;
        Task opened = Open();
        game.WaitFor("weapons", () => game.Find("Weapons")?.Children.Count == 3);
        game.Pass(0.5);
        game.Press("NewWeapon");
        game.Finish(opened);
        Assert.True(Gains.WeaponDictionary[1].IsEvo);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Full_hands_get_parts_to_take_or_to_leave_and_coins()
    {
        Gains.MaxWeaponCount = 1;
        Task opened = Open();
        game.WaitFor("part", () => game.Find("Discard") != null);
        game.Pass(0.5);
        game.Photograph("chest-part");
        Vector2 leave = game.Find("Discard")!.Rect().Center;
        game.Click(leave);
        game.Pass(0.1);
        game.Click(leave); // in a hurry: it isn't meant for the second part
        game.Pass(0.5);
        game.Press("Take");
        game.Pass(0.5);
        game.Finish(opened);
        game.Pass(0.6);
        game.Photograph("chest-coins"); // a line
        Assert.Single(Gains.WeaponDictionary[0].WeaponParts);
        Assert.True(Gains.Coin > 0);
        game.ExpectNoErrors();
    }

    WeaponDetail FullWeapon()
    {
        (Gains.MaxWeaponCount, Gains.MaxWeaponPartCount) = (1, 1);
        WeaponDetail weapon = Gains.WeaponDictionary[0];
        Gains.AddPartItem(weapon, new WeaponPart(Gains.GetWeaponParts(weapon, 1)[0]));
        for (int i = 0; i < Gains.MaxWeaponBlessCount; i++)
            Gains.AddPartItem(weapon, Gains.DrawBlessing(PartType.Red)!);
        return weapon;
    }

    [Fact]
    public void A_weapon_with_all_it_can_carry_evolves()
    {
        WeaponDetail weapon = FullWeapon();
        Task opened = Open(Rarity.Epic);
        game.WaitFor("evolution", () => game.Find("EvoWeaponDialog") != null);
        game.Pass(0.9);
        game.Photograph("chest-evolution-begins");
        game.Pass(1.8);
        game.Photograph("chest-evolution");
        game.Finish(opened);
        Assert.Equal(WeaponEvoType.Red, weapon.WeaponEvoType);
        game.ExpectNoErrors();
    }

    /// <summary>Two quick presses skip the show, but not the weapon that comes of it.</summary>
    [Theory, InlineData(Key.Escape), InlineData(Key.Enter)]
    public void A_key_skips_the_show_and_one_more_goes_back_to_the_fight(Key key)
    {
        FullWeapon();
        Task opened = Open(Rarity.Epic);
        game.WaitFor("evolution", () => game.Find("EvoWeaponDialog") != null);
        game.Pass(0.5);
        game.Strike(key);
        game.Strike(key);
        game.Pass(0.5);
        Assert.NotNull(game.Find("EvoWeaponDialog/Confirm"));
        game.Strike(key);
        game.Pass(0.5);
        Assert.True(opened.IsCompleted);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Drinks_leave_the_weapon_to_chance_or_the_chest_empty()
    {
        var director = game.Game.Stage.Director;
        director.LiquorData = director.LiquorData with { IsRandomSelect = true, EmptyTreasureChestCount = 1, IgnoreEmptyTreasureCount = 1 };
        Task opened = Open();
        game.WaitFor("draw", () => game.Find("RandomWeaponDialog") != null);
        game.Pass(5);
        game.Photograph("chest-random");
        string drawn = game.Text("RandomWeaponDialog/Name");
        game.Press("Confirm");
        game.Finish(opened);
        Assert.Equal(drawn, Gains.WeaponDictionary[1].Name.Of(game.Game.Texts));

        game.Finish(Open());
        Assert.Equal(2, Gains.WeaponCount);
        Assert.Equal(0, director.LiquorData.EmptyTreasureChestCount);
        game.ExpectNoErrors();
    }
}
