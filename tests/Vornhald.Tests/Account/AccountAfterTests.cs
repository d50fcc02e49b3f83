using Vornhald.PlayerData;

namespace Tests.Accounts;

public sealed class AccountAfterTests
{
    public AccountAfterTests() => Content.Load<HeroDatabase>();

    [Fact]
    public void The_longer_somebody_plays_the_more_he_has()
    {
        (int Places, int Heroes, int Rules, int Pets, int Strength) before = default;
        foreach (AccountAfter time in AccountAfter.All)
        {
            Account account = time.Create();
            HeroItemData hero = account.HeroData.HeroItemList[0];
            Assert.Equal((time.Breakthroughs, time.Level, time.Coins), (hero.Breakthroughs, hero.HeroLevel, account.Coin.Value));
            var now = (account.MapData.MapItemList.Sum(static map => (int)map.UnlockMode), account.HeroData.HeroItemList.Count, account.GlobalEnhancementLevel,
                account.PetData.PetItemList.Count, hero.Breakthroughs * 10 + hero.HeroLevel);
            Assert.True(now.CompareTo(before) > 0 && now.Item3 >= before.Rules, $"{time.Name}: {now} after {before}");
            before = now;
        }
    }

    [Fact]
    public void A_hero_who_is_asked_for_is_owned_and_as_strong_as_the_time_allows()
    {
        HeroConfig last = Database.Get<HeroDatabase>().Values[^1];
        Account account = AccountAfter.Week.Create(last);
        HeroItemData his = account.HeroData.GetHeroItemData(last.Guid)!;
        Assert.Equal((last.Guid, AccountAfter.Week.Breakthroughs, AccountAfter.Week.Level),
            (account.CurrentHeroGuidWithUnlock, his.Breakthroughs, his.HeroLevel));
        Assert.NotNull(account.OrnamentData.GetHeroEquippedOrnament(last.Guid));
    }
}
