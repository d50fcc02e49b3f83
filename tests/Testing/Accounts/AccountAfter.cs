using Vornhald.Framework;
using Vornhald.PlayerData;
using TaskStatus = Vornhald.PlayerData.TaskStatus;

namespace Tests.Accounts;

/// <summary>
/// What a player has after an evening, a week or a month of some five nights each evening: for balance, pictures and tests,
/// so that all mean the same by it. The content has to be loaded.
/// </summary>
/// <param name="Coins">Left in the purse.</param>
/// <param name="CoinsForRules">Spent on improvements: first on what opens the next row, then on the dearest. After a month he has them all.</param>
/// <param name="DearestHero">What the heroes cost whom he has bought.</param>
/// <param name="Won">How many places he has won in each mode, the first ones first.</param>
sealed record AccountAfter(string Name, int Nights, int Breakthroughs, int Level, int Talents, int Coins, int CoinsForRules, int DearestHero,
    OrnamentConfig.OrnamentRarity? Ornament, int Materials, params (MapMode Mode, int Places)[] Won)
{
    const int LongestStory = 100;

    /// <summary>As <c>bench -- road 32 walks=6</c> finds them, and the month as <c>evenings 45</c> does.</summary>
    public static readonly IReadOnlyList<AccountAfter> All =
    [
        new("new", 0, 0, 1, 0, 0, 0, -1, null, 0),
        new("evening", Nights: 5, Breakthroughs: 0, Level: 10, Talents: 1, Coins: 1500, CoinsForRules: 18_500, DearestHero: -1, null, Materials: 0,
            (MapMode.Easy, 3)),
        new("week", Nights: 32, Breakthroughs: 2, Level: 9, Talents: 4, Coins: 5000, CoinsForRules: 191_000, DearestHero: 3000,
            OrnamentConfig.OrnamentRarity.Purple, Materials: 20,
            (MapMode.Easy, 8), (MapMode.Normal, 8), (MapMode.Nightmare, 7)),
        new("month", Nights: 130, Breakthroughs: 3, Level: 10, Talents: 4, Coins: 20_000, CoinsForRules: 500_000, DearestHero: 50_000,
            OrnamentConfig.OrnamentRarity.Purple, Materials: 60,
            (MapMode.Easy, 99), (MapMode.Normal, 99), (MapMode.Nightmare, 99)),
    ];

    public static AccountAfter New => All[0];
    public static AccountAfter Week => All[2];
    public static AccountAfter Month => All[3];

    /// <summary>Becomes the account of this thread.</summary>
    /// <param name="hero">Whom he plays, and so has, too; the first one by default.</param>
    public Account Create(HeroConfig? hero = null)
    {
        Account account = Account.CreateNew(new Version(1, 0, 0));
        hero ??= Database.Get<HeroDatabase>().Values[0];
        account.CurrentHeroGuid = hero.Guid;
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", Nights);
        Win(account.MapData);
        Train(account.PetData);
        foreach (HeroConfig other in Database.Get<HeroDatabase>().Values.Where(IsOwned).Append(hero))
            account.HeroData.AddHero(other.Guid);
        Grow(account.HeroData.GetHeroItemData(hero.Guid)!);
        if (Ornament is { } rarity && Database.Get<OrnamentDatabase>().Values.Find(ornament => ornament.Rarity == rarity
            && !ornament.IsSpecial) is { } ornament)
            OrnamentData.EquipOrnament(hero.Guid, account.OrnamentData.AddOrnament(ornament.Guid));
        BuyRules(account.GlobalEnhancementData);
        if (Materials > 0)
            Database.Get<MaterialBaseDatabase>().GetMaterials<CommonMaterial>()
                .ForEach(material => account.MaterialPackData.AddMaterial(material.Guid, Materials));
        account.Coin.Modify(Coins - account.Coin.Value);
        if (Nights > 0)
            account.ResetIfDue(TrustedClock.Now); // else no tasks and no calendars wait for him
        return account;
    }

    bool IsOwned(HeroConfig hero) => hero.LockStateConfig switch
    {
        NoNeedUnlockConfig => true,
        CoinUnlockStateConfig price => price.UnlockCoin <= DearestHero,
        AchievementUnlockStateConfig => Nights > 0,
        _ => Nights > LongestStory, // at its end, or from a season or a festival
    };

    void Win(MapData maps)
    {
        foreach ((MapMode mode, int places) in Won)
        {
            foreach (MapConfig map in Database.Get<MapDatabase>().Values.Where(map => map.GetEnemyGroupConfigAsset(mode) != null).Take(places))
            {
                maps.AddMap(map.Guid);
                MapItemData record = maps.GetMapItemData(map.Guid)!;
                record.Win(mode);
                record.FirstRewards[mode] = TaskStatus.Claim;
                map.CompletionReward.GetValueOrDefault(mode)?.GetReward();
            }
        }
    }

    /// <summary>Pets learn by chance, but the same night must go the same way again.</summary>
    static void Train(PetData pets)
    {
        foreach ((int i, PetItemData pet) in pets.PetItemList.Index())
        {
            PetAttributeBaseConfig[] traits = [.. Database.Get<PetsDatabase>().Find(pet.Guid)!.AttributeList.Select(static trait => trait.Value!)
                .Where(static trait => trait.Rarity == AttributeRarity.White)];
            if (pet.AttributesList is [Guid learned])
                pet.ReplaceAttribute(learned, traits[i % traits.Length].Guid);
        }
    }

    void Grow(HeroItemData hero)
    {
        HeroDatabase heroes = Database.Get<HeroDatabase>();
        while ((hero.Breakthroughs, hero.HeroLevel).CompareTo((Breakthroughs, Level)) < 0)
        {
            int level = hero.HeroLevel;
            hero.AddHeroExp(heroes.GetLevelConfig(hero.Breakthroughs, level)!.NeedExp - hero.HeroExp);
            if (hero.HeroLevel == level)
                hero.BreakThrough();
        }
        for (int i = 0; i < Talents; i++)
            hero.LearnTalent();
    }

    void BuyRules(GlobalEnhancementData levels)
    {
        GlobalEnhancementConfig[] all = [.. Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig.SelectMany(static row => row.Skills)
            .Select(static skill => skill.Value!).Where(static skill => skill.Guid != GlobalEnhancementConfig.Difficulty)];
        bool OpensMore(GlobalEnhancementConfig skill) => all.Any(other => GlobalEnhancementData.Missing(other).Contains(skill));
        GlobalEnhancementConfig? Next(int coins) => all
            .Where(skill => skill.CoinCost <= coins && levels.GetLevel(skill.Guid) < skill.MaxLevel - 1 && !GlobalEnhancementData.IsLocked(skill))
            .MinBy(skill => OpensMore(skill) ? int.MinValue : -skill.CoinCost);
        for (int coins = CoinsForRules; Next(coins) is { } next; coins -= next.CoinCost)
            levels.UpgradeLevel(next.Guid);
    }
}
