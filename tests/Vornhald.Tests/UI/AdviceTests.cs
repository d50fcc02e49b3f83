using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>What the fallen say about the next time.</summary>
public sealed class AdviceTests : IDisposable
{
    readonly GameDriver game = new();
    int nights;

    public AdviceTests() => Begin();
    public void Dispose() => game.Dispose();

    /// <summary>Somebody to whom all is open, and for whom nothing lies ready.</summary>
    Account Begin()
    {
        Account account = game.NewPlayer();
        foreach (Type page in (Type[])[typeof(BartendingUIForm), typeof(OverseasHeroManageUIForm), typeof(GlobalEnhancementOverSeaUIForm),
            typeof(AirDropUIForm), typeof(PetUIForm)])
        {
            Openings.See(page.Name);
        }
        return account;
    }

    /// <summary>A night that was lost. What it has brought is gone again, so that only what a test adds can be due.</summary>
    BattleSettlement Fall(MapMode mode = MapMode.Easy, MapConfig? map = null, Action<BattleSnapshot>? change = null)
    {
        BattleSnapshot night = ComeBackTests.Night();
        (night.m_MapMode, night.m_Hp, night.m_StartDateTime) = (mode, 0, night.m_StartDateTime.AddDays(++nights));
        night.m_MapGuid = (map ?? Database.Get<MapDatabase>().Values[0]).Guid;
        change?.Invoke(night);
        return BattleSettlement.Book(night, BattleResult.Defeat)!;
    }

    static readonly Dictionary<string, Action<Account>> ready = new()
    {
        ["Drink"] = static account => account.MaterialPackData.AddMaterial(First<BartendingRawMaterial>(), Bartender.FewestUnits),
        ["Ornament"] = static account => account.OrnamentData.AddOrnament(Database.Get<OrnamentDatabase>().Values[0].Guid),
        ["Rules"] = static account => Afford(account, Rules[0]),
        ["Books"] = static account => account.MaterialPackData.AddMaterial(First<CharacterExpMaterial>(), 100),
        ["Supplies"] = static account => account.PropData.AddProp(Database.Get<PropsDatabase>().Values[0].Guid, 1),
        ["Hero"] = static account => account.MaterialPackData.AddMaterial(account.CurrentHero!.HeroProficiencyUpgradeMaterial, 1),
        ["Pet"] = static account =>
        {
            PetItemData pet = account.PetData.AddPet(Database.Get<PetsDatabase>().Values[0].Guid);
            account.PetData.AddCarryPet(pet.Guid);
            pet.AddExp(100_000);
            Stock(account, Database.Get<PetsDatabase>().Find(pet.Guid)!.MaterialList[0]);
        },
    };

    static Guid First<T>() where T : MaterialBase => Database.Get<MaterialBaseDatabase>().GetMaterials<T>()[0].Guid;

    static GlobalEnhancementConfig[] Rules =>
        [.. Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig.SelectMany(static row => row.Skills).Select(static entry => entry.Value!)];

    static void Afford(Account account, GlobalEnhancementConfig rule)
    {
        account.AddCurrency(rule.CoinCost, CurrencyType.Coin);
        Stock(account, rule.MaterialNeedNum);
    }

    static void Stock(Account account, List<MaterialParam> parts) =>
        parts.ForEach(part => account.MaterialPackData.AddMaterial(part.Material.Value!.Guid, part.Count));

    /// <summary>Where it would help he hears it, once; elsewhere, and where he has it already, a joke.</summary>
    [Theory]
    [InlineData("Drink", MapMode.Easy, MapMode.Nightmare)]
    [InlineData("Ornament", MapMode.Easy, MapMode.Nightmare, MapMode.Endless, MapMode.Wild, MapMode.Standard)]
    [InlineData("Rules", MapMode.Easy, MapMode.Nightmare, MapMode.Endless, MapMode.Wild)]
    [InlineData("Books", MapMode.Easy, MapMode.Nightmare, MapMode.Endless, MapMode.Wild, MapMode.Standard)]
    [InlineData("Supplies", MapMode.Easy, MapMode.Nightmare, MapMode.Endless, MapMode.Wild, MapMode.Standard)]
    [InlineData("Hero", MapMode.Easy, MapMode.Nightmare, MapMode.Endless, MapMode.Wild, MapMode.Standard)]
    [InlineData("Pet", MapMode.Easy, MapMode.Nightmare, MapMode.Endless, MapMode.Wild, MapMode.Standard)]
    public void Who_falls_hears_what_lies_ready(string advice, params MapMode[] helpsIn)
    {
        BattleSettlement[] nights = [.. new[] { MapMode.Easy, MapMode.Nightmare, MapMode.Endless, MapMode.Wild, MapMode.Standard }.Select(mode => Fall(mode))];
        BattleSettlement run = Fall(map: Database.Get<MapDatabase>().Values.OfType<ParkourMapConfig>().First());
        Account account = Begin();
        Assert.All(nights, static night => Assert.Null(Advice.After(night)));
        ready[advice](account);
        foreach (BattleSettlement night in nights)
        {
            string? told = Advice.After(night);
            Assert.Equal(helpsIn.Contains(night.Mode) ? "Result.Advice." + advice : null, told);
            Assert.NotEqual("Result.Advice." + advice, Words.Ls("Result.Advice." + advice)); // there are words for it
            Assert.Null(Advice.After(night)); // not twice on end
        }
        Assert.Null(Advice.After(run));
    }

    [Fact]
    public void Each_night_that_he_loses_teaches_something_else()
    {
        BattleSettlement night = Fall();
        Account account = Begin();
        foreach (Action<Account> prepare in ready.Values)
            prepare(account);
        string?[] told = [.. Enumerable.Range(0, 2 * ready.Count).Select(_ => Advice.After(night))];
        Assert.Equal(ready.Keys.Select(static name => "Result.Advice." + name).Order(), told[..ready.Count].Order());
        Assert.Equal(told[..ready.Count], told[ready.Count..]);

        account.OrnamentData.AddOrnament(Database.Get<OrnamentDatabase>().Values[0].Guid); // whatever comes or goes between two nights
        account.MaterialPackData.RemoveMaterial(First<BartendingRawMaterial>(), Bartender.FewestUnits);
        Assert.DoesNotContain(Advice.After(night), new[] { told[^1], "Result.Advice.Drink" });
    }

    /// <summary>He follows what he has just told himself, though something else waits before it. After another night it is forgotten.</summary>
    [Fact]
    public void The_arrow_at_home_leads_where_he_meant_to_go()
    {
        Account account = Begin();
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "0-Easy", 20);
        game.Finish(game.Game.LoadHall()); // what has opened until now is no news any more
        BattleSettlement night = Fall();
        ready["Rules"](account);
        ready["Drink"](account);
        Assert.Equal("GlobalEnhancement", Arrow());
        Assert.Equal(["Result.Advice.Rules", "Result.Advice.Drink"], new[] { Advice.After(night), Advice.After(night) }); // what lasts comes first
        Assert.Equal("Bartending", Arrow());
        Fall();
        Assert.Equal("GlobalEnhancement", Arrow());
    }

    string Arrow()
    {
        game.Game.UnloadHall();
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        return game.Find("Peak/Arrow")!.Parent!.Parent!.Name;
    }

    /// <summary>Others have found three by then. It leads nowhere at home.</summary>
    [Theory]
    [InlineData(200, 2, MapMode.Easy, true)]
    [InlineData(100, 2, MapMode.Easy, false)]
    [InlineData(200, 3, MapMode.Easy, false)]
    [InlineData(200, 2, MapMode.Endless, false)]
    public void Who_had_hands_free_hears_of_chests(float seconds, int weapons, MapMode mode, bool isTold)
    {
        BattleSettlement night = Fall(mode, change: night =>
        {
            night.m_Time = seconds;
            if (weapons > 2)
                night.AddWeapon(Database.Get<WeaponDatabase>().Values[^1].Guid, isDefault: false, 2);
        });
        Begin();
        Assert.Equal(isTold ? "Result.Advice.Chests" : null, Advice.After(night));
        Assert.Null(Advice.Page);
    }

    /// <summary>Coins and fame are worth having, but nobody stands longer for them.</summary>
    [Fact]
    public void A_rule_that_only_pays_is_no_comfort()
    {
        BattleSettlement night = Fall();
        Account account = Begin();
        GlobalEnhancementConfig tips = Rules.Single(static rule => rule.Name.Key == "Enhancement.Coin.Name");
        foreach (GlobalEnhancementConfig rule in Rules)
        {
            for (int level = rule == tips ? 2 : 1; level < rule.MaxLevel; level++)
                account.GlobalEnhancementData.UpgradeLevel(rule.Guid);
        }
        Afford(account, tips);
        Assert.Equal([tips], GlobalEnhancementData.Affordable);
        Assert.Null(Advice.After(night));
    }
}
