using Vornhald.PlayerData;

namespace Tests.Accounts;

/// <summary>What somebody has, in figures that tell whether two accounts are alike.</summary>
/// <param name="Rules">Levels of house rules, and what they cost.</param>
/// <param name="HeroLevel">Of tonight's hero, ten to a breakthrough.</param>
/// <param name="Victories">Places that were won, for each tide anew.</param>
sealed record Wealth(double Rules, double RuleCoins, double HeroLevel, double Talents, double Heroes, double Pets, double Victories)
{
    public static Wealth Of(Account account)
    {
        HeroItemData hero = account.HeroData.GetHeroItemData(account.CurrentHeroGuidWithUnlock)!;
        (int Levels, int Coins)[] rules = [.. Content.HouseRules.LevelConfig.SelectMany(static row => row.Skills)
            .Select(static rule => rule.Value!).Where(static rule => rule.Guid != GlobalEnhancementConfig.Difficulty)
            .Select(rule => (account.GlobalEnhancementData.GetLevel(rule.Guid), rule.CoinCost))];
        return new(rules.Sum(static rule => rule.Levels), rules.Sum(static rule => rule.Levels * rule.Coins), hero.FullLevel, hero.Talents,
            account.HeroData.HeroItemList.Count, account.PetData.PetItemList.Count,
            account.MapData.MapItemList.Sum(static map => ((MapMode[])[MapMode.Easy, MapMode.Normal, MapMode.Nightmare]).Count(map.HasWon)));
    }

    public static Wealth Average(IReadOnlyCollection<Wealth> all) => new(all.Average(static one => one.Rules), all.Average(static one => one.RuleCoins),
        all.Average(static one => one.HeroLevel), all.Average(static one => one.Talents), all.Average(static one => one.Heroes),
        all.Average(static one => one.Pets), all.Average(static one => one.Victories));

    double[] Figures => [Rules, RuleCoins, HeroLevel, Talents, Heroes, Pets, Victories];

    /// <summary>Nothing differs by more than a third, and by more than one of a thing.</summary>
    public bool IsLike(Wealth other) => Figures.Zip(other.Figures)
        .All(static two => Math.Abs(two.First - two.Second) <= Math.Max(1, Math.Max(two.First, two.Second) / 3));

    public override string ToString() => $"{Rules:0} levels of house rules for {RuleCoins:0} coins, a hero of level {HeroLevel:0} with {Talents:0.#} talents, "
        + $"{Heroes:0} heroes, {Pets:0} pets, {Victories:0} victories";
}
