using Vornhald.PlayerData;

namespace Tests.Accounts;

/// <summary>What battles leave in the account besides coins.</summary>
public sealed class BattleIncomeTests : IDisposable
{
    readonly Account account;
    readonly MapConfig map;

    public BattleIncomeTests()
    {
        Content.Load<HeroDatabase>();
        account = Account.CreateNew(new Version(1, 0, 0));
        map = Database.Get<MapDatabase>().Values[0];
    }

    public void Dispose() => TrustedClock.Synchronise(null);

    BattleReport Battle(MapMode mode, bool won, float seconds = 900, Dictionary<int, int>? killed = null) => new(map, mode, won, seconds, killed ?? []);

    /// <param name="share">Of what a victory in this mode teaches.</param>
    [Theory]
    [InlineData(MapMode.Normal, false, 450, 0, 0.25)]
    [InlineData(MapMode.Easy, false, 450, 0, 0.417)]
    [InlineData(MapMode.Easy, true, 10, 0.5, 1.5)]
    [InlineData(MapMode.Standard, true, 900, 0, 1)]
    [InlineData(MapMode.Wild, true, 900, 0, 1)]
    [InlineData(MapMode.Endless, false, 1, 0, 0)] // or it would be the quickest way to learn
    public void Heroes_learn_by_how_long_they_held_out(MapMode mode, bool won, float seconds, float addition, double share)
    {
        HeroDatabase heroes = Database.Get<HeroDatabase>();
        Assert.Contains(heroes.MapModeExpRatioList, entry => entry.MapMode == mode);
        double victory = heroes.ExpNum * heroes.MapModeExpRatioList.Find(entry => entry.MapMode == mode).Ratio
            * heroes.ChapterExpRatioList.Find(entry => entry.MapGuid == map.Guid).Ratio;
        (int experience, bool isCut) = BattleIncome.TeachHero(account.HeroData.HeroItemList[0], Battle(mode, won, seconds), addition);
        Assert.False(isCut);
        Assert.InRange(experience, share * victory - 2, share * victory + 2); // of which fractions are dropped
        Assert.Equal(experience, account.HeroData.HeroExpGained);
    }

    [Fact]
    public void A_day_teaches_only_so_much()
    {
        account.HeroData.RecordHeroExpGained(account.HeroData.CalculateLimitedExp(int.MaxValue) - 30);
        Assert.Equal((30, true), BattleIncome.TeachHero(account.HeroData.HeroItemList[0], Battle(MapMode.Easy, won: true), 0));
        Assert.Equal((0, true), BattleIncome.TeachHero(account.HeroData.HeroItemList[0], Battle(MapMode.Easy, won: true), 0));
        account.ResetIfDue(TrustedClock.Now);
        Assert.False(BattleIncome.TeachHero(account.HeroData.HeroItemList[0], Battle(MapMode.Easy, won: true), 0).IsCut);
    }

    [Fact]
    public void Who_waits_for_a_breakthrough_or_has_learned_everything_leaves_the_day_to_others()
    {
        HeroItemData hero = account.HeroData.HeroItemList[0];
        hero.AddHeroExp(1_000_000);
        Assert.Equal((0, false), BattleIncome.TeachHero(hero, Battle(MapMode.Easy, won: true), 0));
        while (hero.NextRow is { } next)
        {
            if (next.InfluenceLevel > hero.Breakthroughs)
                hero.BreakThrough();
            else
                hero.AddHeroExp(hero.Row!.NeedExp);
        }
        Assert.Equal((0, false), BattleIncome.TeachHero(hero, Battle(MapMode.Easy, won: true), 0));
        Assert.Equal(0, account.HeroData.HeroExpGained);
    }

    [Fact]
    public void Boxes_come_until_the_day_has_no_more()
    {
        MaterialBoxMaterial white = Database.Get<MaterialBaseDatabase>().GetMaterials<MaterialBoxMaterial>()
            .Find(static box => box.PropRarity == PropRarity.White)!;
        int before = account.MaterialPackData.GetMaterialCount(white.Guid), won = 0;
        for (int i = 0; i < 20; i++)
            won += BattleIncome.GiveBoxes(Battle(MapMode.Normal, won: true, killed: new() { [0] = 2000, [-1] = 3 }))
                .OfType<MaterialRewardConfig>().Where(reward => reward.MaterialGuid == white.Guid).Sum(static reward => reward.Count);
        Assert.Equal((white.MaxCount, white.MaxCount), (won, account.MaterialPackData.GetMaterialCount(white.Guid) - before));
        Assert.Empty(BattleIncome.GiveBoxes(Battle(MapMode.Standard, won: true, killed: new() { [0] = 2000 })));
        account.ResetIfDue(TrustedClock.Now);
        Assert.NotEmpty(BattleIncome.GiveBoxes(Battle(MapMode.Normal, won: true)));
    }

    [Fact]
    public void Festivals_pay_only_while_the_time_is_certain_and_they_last()
    {
        var start = new DateTime(2026, 5, 10);
        StoreActivityConfig config = Database.Get<ActivityDatabase>().Values.OfType<StoreActivityConfig>().First();
        var festival = (StoreActivityItemData)config.CreateAccountData("festival", start, start.AddDays(20));
        festival.ResetData(start);
        account.ActivityData.AddNewActivity(festival);
        BattleReport battle = Battle(MapMode.Easy, won: true) with { Begun = start.AddDays(1) };
        Assert.Empty(BattleIncome.GiveFestivalCoins(battle, found: 7));
        TrustedClock.Synchronise(start.AddDays(1));
        int paid = ((StoreroomRewardConfig)Assert.Single(BattleIncome.GiveFestivalCoins(battle, found: 7))).Count;
        Assert.Equal(festival.CoinCount, paid);
        Assert.InRange(paid, 7, config.ActivityCoinInBattleSingleLimit);
        Assert.Empty(BattleIncome.GiveFestivalCoins(battle with { Begun = festival.DropEndTime.AddMinutes(1) }, found: 7));

        festival.Enable = false; // the night was interrupted, and went on when the shop had closed
        Assert.Single(BattleIncome.GiveFestivalCoins(battle, found: 7));
        Assert.Empty(BattleIncome.GiveFestivalCoins(battle with { Begun = start.AddDays(-1) }, found: 7));
    }

    /// <summary>Or the purse would be fullest before anything is at stake.</summary>
    [Fact]
    public void Coins_for_a_first_victory_grow_with_the_place_and_with_the_tide()
    {
        MapConfig[] places = [.. Database.Get<MapDatabase>().OnMap.Where(static place => place is not ParkourMapConfig)];
        MapMode[] tides = [MapMode.Easy, MapMode.Normal, MapMode.Nightmare];
        (int Place, int Tide, int Coins)[] paid = [.. from place in places.Index()
                                                      from tide in tides.Index()
                                                      let coins = place.Item.CompletionReward.GetValueOrDefault(tide.Item) as CoinRewardConfig
                                                      where coins != null
                                                      select (place.Index, tide.Index, coins.GetCount())];
        Assert.Contains(paid, static one => one.Tide == 2);
        Assert.All(paid, one => Assert.DoesNotContain(paid, easier => easier.Place <= one.Place && easier.Tide <= one.Tide && easier != one
            && easier.Coins >= one.Coins));
    }
}
