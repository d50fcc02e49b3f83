using Vornhald.PlayerData;
using static Vornhald.Config.OrnamentConfig;

namespace Tests.UI;

public class OrnamentTests
{
    static OrnamentConfig Ornament(string name, OrnamentRarity rarity) => Database.Get<OrnamentDatabase>().Values
        .First(one => one.Name.Key == $"Ornament.{name}.Name" && one.Rarity == rarity);

    [Fact]
    public void First_is_offered_what_helps_in_every_place()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        foreach (string name in (string[])["Gloves", "Air", "Button"])
            account.OrnamentData.AddOrnament(Ornament(name, OrnamentRarity.Purple).Guid);
        game.Open<OverseasHeroManageUIForm>();
        game.Press("OrnamentButton");
        game.Pass(0.8);
        game.Press("EquipButton");
        Assert.Equal(Ornament("Button", OrnamentRarity.Purple), account.OrnamentData.GetHeroEquippedOrnament(account.CurrentHeroGuid));
    }

    [Theory]
    [InlineData("en"), InlineData("zh-Hans")]
    public void An_ornament_is_worn_taken_from_a_friend_improved_and_taken_apart(string locale)
    {
        using var game = new GameDriver(locale: locale);
        Account account = game.NewPlayer();
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 7); // he knows crates
        OrnamentData data = account.OrnamentData;
        HeroItemData marlo = account.HeroData.HeroItemList[0];
        HeroItemData friend = account.HeroData.AddHero(Database.Get<HeroDatabase>().Values.First(hero => hero.Guid != marlo.Guid && !hero.Ignore).Guid)!;
        friend.IsNewOff(); // or the page would begin with him
        game.Open<OverseasHeroManageUIForm>();
        game.Press("OrnamentButton");
        game.Pass(0.8);
        game.Photograph($"ornaments-none-{locale}");
        game.Press("GotoGetButton");
        game.WaitFor<SupplyBoxUIForm>();
        OrnamentItemData lantern = data.AddOrnament(Ornament("Lantern", OrnamentRarity.Purple).Guid);
        game.Forms.Close<SupplyBoxUIForm>();
        game.WaitFor("what was in the crate", () => game.Find("GotoGetButton") == null);
        game.Strike(Key.Escape);
        game.Pass(0.5);
        Assert.NotNull(game.Find("OrnamentButton/New")); // the heroes' page has lain below all the while

        foreach (OrnamentRarity rarity in (OrnamentRarity[])[OrnamentRarity.White, OrnamentRarity.White, OrnamentRarity.Blue])
        {
            foreach (string name in (string[])["Button", "Scarf", "Ring", "Gloves", "Air"])
                data.AddOrnament(Ornament(name, rarity).Guid);
        }
        OrnamentData.EquipOrnament(friend.Guid, lantern);
        game.Press("OrnamentButton");
        game.Pass(0.8);
        game.Photograph($"ornaments-{locale}");
        game.Press("EquipButton"); // the friend is asked first
        game.Pass(0.5);
        Assert.Equal(friend.Guid, lantern.HeroGuid);
        game.Photograph($"ornaments-taken-{locale}");
        game.Press("ButtonGroup/Button");
        game.Pass(0.5);
        Assert.Equal(marlo.Guid, lantern.HeroGuid);
        game.Photograph($"ornaments-worn-{locale}");
        game.Strike(Key.Escape);
        game.Pass(0.5);
        game.Photograph($"heroes-ornament-{locale}");
        game.Press("OrnamentButton");
        game.Pass(0.5);
        game.Press("RemoveButton");

        // Improving asks for its price, and takes it.
        ItemNeeds needs = Database.Get<OrnamentDatabase>().UpgradeMaterialsPurple;
        game.Press("UpgradeButton");
        game.Pass(0.5);
        game.Photograph($"ornaments-improve-{locale}");
        game.Press("OrnamentUpgradePanel/Window/ComfirmButton");
        Assert.Contains(lantern, data.OrnamentItemList);
        needs.MaterialList.ForEach(need => account.MaterialPackData.AddMaterial(need.Material.Value!.Guid, need.Count));
        account.AddCurrency(needs.Coin, CurrencyType.Coin);
        game.Press("OrnamentUpgradePanel/Window/ComfirmButton");
        game.Pass(0.5);
        Assert.DoesNotContain(lantern, data.OrnamentItemList);
        Assert.Equal(Ornament("Lantern", OrnamentRarity.Gold), data.OrnamentItemList[^1].GetOrnamentConfig());
        Assert.False(account.MaterialPackData.CanConsume(needs.MaterialList));

        game.Press("DecomposeButton");
        game.Pass(0.5);
        game.Photograph($"ornaments-apart-{locale}");
        long before = account.Coin.Value;
        game.Press("OrnamentDecomposePanel/Window/Buttons/ComfirmButton");
        Assert.Equal((15, before + 3000), (data.OrnamentItemList.Count, account.Coin.Value));
        game.ExpectNoErrors();
    }

    /// <summary>Far down a long list, too, where cells have been used for other ornaments before.</summary>
    [Theory, InlineData(540, 960), InlineData(960, 540)]
    public void Keys_put_on_what_they_have_chosen(int width, int height)
    {
        using var game = new GameDriver(width, height);
        Account account = game.NewPlayer();
        foreach (OrnamentConfig kind in Database.Get<OrnamentDatabase>().Values)
            account.OrnamentData.AddOrnament(kind.Guid);
        var form = game.Open(OrnamentManageUIForm.OpenAsync(account.HeroData.HeroItemList[0]));
        foreach (Key key in (Key[])[.. Enumerable.Repeat(Key.Down, 12), Key.Enter])
        {
            game.Strike(key);
            game.Pass(0.5);
        }
        OrnamentItemData chosen = form.Selected!;
        Assert.InRange(form.Ornaments.ToList().IndexOf(chosen), 20, account.OrnamentData.OrnamentItemList.Count);
        game.Strike(Key.Enter);
        Assert.Equal((chosen, account.HeroData.HeroItemList[0].Guid), (form.Selected, chosen.HeroGuid));
    }

    [Fact]
    public void Doubles_are_taken_apart_together_but_never_what_somebody_wears()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        OrnamentData data = account.OrnamentData;
        Guid button = Ornament("Button", OrnamentRarity.White).Guid, scarf = Ornament("Scarf", OrnamentRarity.White).Guid;
        OrnamentItemData[] all = [.. new[] { button, scarf, button, scarf, scarf }.Select(data.AddOrnament)];
        OrnamentData.EquipOrnament(account.HeroData.HeroItemList[0].Guid, all[2]);
        Assert.Equal([all[0], all[3], all[4]], data.Doubles());

        game.Open(OrnamentManageUIForm.OpenAsync(account.HeroData.HeroItemList[0]));
        game.Pass(0.5);
        game.Press("BatchDecomposeButton");
        game.Pass(0.5);
        game.Photograph("ornaments-kinds");
        game.Press("DecomposeRepeat");
        game.Pass(0.5);
        game.Photograph("ornaments-many");
        game.Press("BatchDecomposeGridView/Content/OrnamentItemCell"); // this one may stay
        game.Press("BatchDecomposePanel/Window/Buttons/ComfirmButton");
        Assert.Equal((3, 100), (data.OrnamentItemList.Count, account.Coin.Value));
    }
}
