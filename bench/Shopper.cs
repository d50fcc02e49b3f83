using Bench.Promises;
using Vornhald.Game;
using Vornhald.PlayerData;
using Vornhald.UI;
using TaskStatus = Vornhald.PlayerData.TaskStatus;

namespace Bench;

/// <summary>Something that he would like to have, and that stays his.</summary>
/// <param name="Appeal">How much more he would give for it than for other things.</param>
/// <param name="IsLuxury">Nobody saves for it, and it may take no more than a tenth of the purse.</param>
/// <param name="IsNextStar">Of his best hero: what it takes isn't spent on anything else.</param>
sealed record Wish(string Name, Price Price, double Appeal, Action Take, bool IsLuxury = false, bool IsNextStar = false);

/// <summary>
/// Buys what is worth its price to him, the best first, with whatever he lacks for it: materials from the shelves, eyes for coins.
/// What the next two days would pay for he saves for.
/// </summary>
/// <param name="knowsAll">Somebody new only knows the pages that have opened to him.</param>
sealed class Shopper(Account account, bool knowsAll = true)
{
    const double Never = 1e9;

    readonly List<string> bought = [];
    /// <summary>The kinds of goods that took money, not just what he had in his pockets.</summary>
    readonly HashSet<string> paidFor = [];
    readonly Queue<long> wages = new([0]);
    (long Coins, long Eyes) spent;
    /// <summary>The coins for luxuries of this evening.</summary>
    long treats;

    public long Eyes => account.BindDiamond.Value + account.Diamond.Value;
    /// <summary>What he has bought today, and for how many coins.</summary>
    public (IReadOnlyList<string> Things, long Coins) Today => (bought, spent.Coins);

    static StoreItemOverSeaCommonPropDataBase Things => Database.Get<StoreItemOverSeaCommonPropDataBase>();
    static List<StoreItemOverSeaSkinConfig> Looks => Database.Get<StoreItemOverSeaSkinDataBase>().Values;
    public static IEnumerable<GlobalEnhancementConfig> Rules => Content.HouseRules.LevelConfig.SelectMany(static row => row.Skills)
        .Select(static rule => rule.Value!).Where(static rule => rule.Guid != GlobalEnhancementConfig.Difficulty);

    bool Knows<T>() where T : UIFormBase => knowsAll || Openings.IsOpen<T>();

    public void BeginDay()
    {
        bought.Clear();
        paidFor.Clear();
        (spent, treats) = (default, 0);
    }

    public Evening EndDay(Evening day)
    {
        day = day with
        {
            Earned = day.Earned + spent.Coins,
            EyesEarned = day.EyesEarned + spent.Eyes,
            Bought = [.. bought],
            PaidFor = paidFor.Count,
            InSight = InSight(),
            ToCome = ToCome(),
            HadNoChoice = bought.Count == 0 && !Wishes().Any(wish => !wish.IsLuxury && Cost(wish.Price) <= account.Coin.Value),
        };
        wages.Enqueue(day.Earned);
        if (wages.Count > 3)
            wages.Dequeue();
        return day;
    }

    public void Shop()
    {
        (long coins, long eyes) = (account.Coin.Value, Eyes);
        if (Knows<StoreOverSeaUIForm>())
        {
            foreach (ShopOffer free in Things.Values.Select(ShopOffer.Of).Where(static thing => thing.Price.Amount == 0 && thing.Left() > 0))
                free.Buy();
        }
        coins += Math.Max(0, account.Coin.Value - coins);
        var boxes = Knows<SupplyBoxUIForm>() ? SupplyBoxes.OnOffer : [];
        if (boxes.Find(SupplyBoxes.IsFree) is { } first)
            SupplyBoxes.Open(first, 10);
        foreach (RotateSupplyBoxConfig crate in boxes.OfType<RotateSupplyBoxConfig>().Where(static crate => crate.Tickets > 0).ToArray())
            SupplyBoxes.Open(crate, crate.Tickets);
        Unpack();
        (long Coins, long Eyes) purse = (account.Coin.Value, Eyes);
        while (Choose() is { } wish && Pay(wish))
        {
            if (wish.IsLuxury)
                treats += purse.Coins - account.Coin.Value;
            else
                bought.Add(wish.Name);
            if (!wish.IsLuxury && (account.Coin.Value < purse.Coins || Eyes < purse.Eyes))
                paidFor.Add(wish.Name);
            Unpack();
            purse = (account.Coin.Value, Eyes);
        }
        spent = (spent.Coins + coins - account.Coin.Value, spent.Eyes + eyes - Eyes);
    }

    /// <summary>What tasks, deeds and lessons have earned him.</summary>
    public void Claim()
    {
        static void Give(RewardBaseConfig? reward) => Payout.Give(reward == null ? [] : [reward]);
        if (Knows<DailyWeeklyOverSeaTaskUIForm>())
        {
            Payout.Give([.. account.DailyTaskOverSeaData.Settle(), .. account.WeeklyTaskOverSeaData.Settle()]);
            foreach (AchievementItemData deed in account.AchievementData.PlayerAchievementDic.Values.SelectMany(static deeds => deeds)
                .Where(static deed => deed.AchievementStatus == AchievementStatus.Complete).ToArray())
            {
                account.AchievementData.SetTaskStatus(deed.Guid, AchievementStatus.Claim);
                if (Database.Get<AchievementDatabase>().Find(deed.Guid) is { IsClose: false } config)
                    Payout.Give(config.OverseaRewardList);
            }
        }
        while (Knows<NoviceTaskUIForm>() && account.NoviceTaskData.TaskItemDatas.FirstOrDefault(NoviceTaskUIForm.CanClaim) is { } task)
        {
            task.NoviceStatus = NoviceTaskItemStatus.Claim;
            account.AddTaskProgress($"NoviceTaskDay{task.Days + 1}Fin", 1);
            Give(Database.Get<NoviceTaskDataBase>().Find(task.Guid)?.TaskReward);
        }
        while (Knows<NoviceGuidanceTaskUIForm>()
            && account.NoviceGuidanceTaskData.NoviceGuidanceTasks.FirstOrDefault(static task => task.TaskStatus == TaskStatus.Complete) is { } lesson)
        {
            lesson.TaskStatus = TaskStatus.Claim;
            Give(Database.Get<NoviceGuidanceTaskDataBase>().FindTask(lesson.Guid)?.Reward);
            account.NoviceGuidanceTaskData.ChangeCurrentTaskMap();
        }
    }

    /// <summary>Crates, baskets, and whatever heroes learn from.</summary>
    public void Unpack()
    {
        if (!Knows<RepositoryUIForm>())
            return;
        MaterialPackData pack = account.MaterialPackData;
        foreach ((Guid kind, MaterialItemData owned) in pack.Materials.ToArray())
        {
            int count = owned.Count;
            switch (Content.Materials.Find(kind))
            {
                case CrateMaterial crate:
                    pack.RemoveMaterial(kind, count);
                    Payout.Give(crate.Draw(count));
                    crate.Opened(count);
                    break;
                case CharacterExpMaterial book:
                    for (; count > 0 && Household.Pupil is { } hero && Missing(hero) > 0; count--)
                    {
                        pack.RemoveMaterial(kind, 1);
                        hero.AddHeroExp(book.Exp);
                    }
                    break;
                case OptionalHeroPetMaterial basket when basket.OptionalRewards.Find(pet => pet is PetRewardConfig one
                && account.PetData.GetPetItemData(one.PetGuid) == null) is { } pet:
                    pack.RemoveMaterial(kind, 1);
                    Payout.Give([pet]);
                    break;
            }
        }
    }

    static int Missing(HeroItemData hero) => (hero.Row?.NeedExp ?? 0) - hero.HeroExp;

    // What he would like.

    IEnumerable<Wish> Wishes() =>
    [
        .. On<GlobalEnhancementOverSeaUIForm>(OfTheHouse()), .. On<AirDropUIForm>(Supplies()), .. On<StoreOverSeaUIForm>(NewHeroes()),
        .. On<OverseasHeroManageUIForm>(OfHeroes()), .. On<PetUIForm>(OfPets()), .. On<OverseasHeroManageUIForm>(Ornaments()),
        .. On<WeaponWorkingUIForm>(Parts()), .. On<StoreOverSeaUIForm>(Baskets()),
    ];

    IEnumerable<Wish> On<T>(IEnumerable<Wish> wishes) where T : UIFormBase => Knows<T>() ? wishes : [];

    IEnumerable<Wish> OfTheHouse()
    {
        foreach (GlobalEnhancementConfig rule in Rules.Where(rule => account.GlobalEnhancementData.GetLevel(rule.Guid) < rule.MaxLevel - 1
            && !GlobalEnhancementData.IsLocked(rule)))
        {
            bool opensMore = Rules.Any(other => GlobalEnhancementData.Missing(other).Contains(rule));
            yield return new(PromiseBook.Say(rule.Name), new(new ItemNeeds { Coin = rule.CoinCost, MaterialList = rule.MaterialNeedNum }), opensMore ? 2 : 1,
                () => account.GlobalEnhancementData.UpgradeLevel(rule.Guid));
        }
    }

    IEnumerable<Wish> Supplies()
    {
        foreach (AirDropUpGradeType kind in Enum.GetValues<AirDropUpGradeType>())
        {
            if (AirDropUpGradePageUIGroup.Cost(kind) is { } needs)
                yield return new($"Supplies.{kind}", new(needs), 1.2, kind switch
                {
                    AirDropUpGradeType.Cd => account.PropData.CdLevelUp,
                    AirDropUpGradeType.Distance => account.PropData.DistanceLevelUp,
                    _ => account.PropData.UnLockAirDropField,
                });
        }
    }

    IEnumerable<Wish> NewHeroes()
    {
        foreach (StoreItemOverSeaCommonPropConfig goods in Things.Values)
        {
            if (goods.Prop is HeroRewardConfig hero && account.HeroData.GetHeroItemData(hero.HeroGuid) == null)
                yield return new(PromiseBook.Say(goods.PropName), new(goods.Price, goods.CurrencyType), 6,
                    () => account.HeroData.AddHero(hero.HeroGuid));
        }
    }

    IEnumerable<Wish> OfHeroes()
    {
        HeroItemData? best = NextStar;
        foreach (HeroItemData hero in account.HeroData.HeroItemList)
        {
            HeroConfig config = Content.Heroes.Find(hero.Guid)!;
            if (hero.IsAtBreakthrough)
                yield return new($"star {hero.Breakthroughs + 1}", new(Content.Heroes.OverseasHeroBreakThoughNeeds[hero.Breakthroughs]),
                    hero == best ? 8 : 2, hero.BreakThrough, IsNextStar: hero == best);
            if (hero.Talents < config.OverseasHeroProficiencyConfigList.Count)
                yield return new("talent", new((config.HeroProficiencyUpgradeMaterial, 1)), hero == best ? 3 : 1, hero.LearnTalent);
        }
        foreach (StoreItemOverSeaSkinConfig look in Looks.Where(look => account.HeroData.GetHeroItemData(look.HeroGuid) != null
            && !account.HeroData.HasSkin(look.HeroGuid, look.SkinGuid)))
            yield return new("look", new(look.Price, look.CurrencyType), 1, () => account.HeroData.UnlockSkin(look.HeroGuid, look.SkinGuid));
        CharacterExpMaterial napkin = Content.Materials.Values.OfType<CharacterExpMaterial>().MinBy(static book => book.Exp)!;
        if (Household.Pupil is { } pupil && Missing(pupil) is > 0 and var missing)
            yield return new("lesson", new((napkin.Guid, (missing + napkin.Exp - 1) / napkin.Exp)), 0.5, () => pupil.AddHeroExp(missing), IsLuxury: true);
    }

    HeroItemData? NextStar => account.HeroData.HeroItemList.Where(static hero => hero.Breakthroughs < Content.Heroes.OverseasHeroBreakThoughNeeds.Count)
        .MaxBy(Household.Climbed);

    IEnumerable<Wish> OfPets()
    {
        PetExpMaterial food = Content.Materials.Values.OfType<PetExpMaterial>().MinBy(static food => food.Exp)!;
        foreach (PetItemData pet in account.PetData.PetItemList)
        {
            if (Content.Pets.Find(pet.Guid)!.MaterialList.ElementAtOrDefault(pet.Level - 1) is { } needs)
            {
                int hunger = Math.Max(0, Content.Pets.GetMaxExp(pet.Level) - pet.Exp);
                yield return new("pet's level",
                    new([.. needs.Select(static need => (need.Material.Value!.Guid, need.Count)), (food.Guid, (hunger + food.Exp - 1) / food.Exp)]), 1, () =>
                {
                    pet.AddExp(hunger);
                    pet.LevelUp();
                });
            }
            int worst = Enumerable.Range(0, pet.AttributesList.Count).MinBy(i => Rarity(pet.AttributesList[i]));
            if (pet.Level > 1 && Rarity(pet.AttributesList[worst]) < AttributeRarity.Purple)
                yield return new("another trait", new(Content.Pets.ResetPrice), 0.05, () => pet.ResetAttribute(pet.AttributesList[worst], worst),
                    IsLuxury: true);
        }
    }

    static AttributeRarity Rarity(Guid trait) => Database.Get<PetAttributesDatabase>().Find(trait)?.Rarity ?? AttributeRarity.White;

    IEnumerable<Wish> Ornaments()
    {
        foreach (OrnamentItemData ornament in BestOrnaments)
        {
            if (ornament.GetOrnamentConfig() is { } config && config.GetUpgradeTarget() is { } better && config.GetOrnamentUpgradeMaterial() is { } needs)
                yield return new($"{better.Rarity} ornament", new(needs), 1, () =>
                {
                    account.OrnamentData.OrnamentItemList.Remove(ornament);
                    account.OrnamentData.AddOrnament(better.Guid);
                });
        }
    }

    /// <summary>One of each kind, which have a name together.</summary>
    OrnamentItemData[] BestOrnaments => [.. account.OrnamentData.OrnamentItemList.Where(static item => item.GetOrnamentConfig() != null)
        .GroupBy(static item => item.GetOrnamentConfig()!.Name.Key).Select(static kind => kind.MaxBy(static item => item.GetOrnamentConfig()!.Rarity)!)];

    IEnumerable<Wish> Parts() =>
        from weapon in account.WeaponData.WeaponList
        from part in Content.Weapons.Find(weapon.Guid)!.GetPartConfigList()
        where weapon.PartItemList.All(owned => owned.Guid != part.Guid)
        let price = part.LockStateConfig switch
        {
            CoinUnlockStateConfig coins => new Price(coins.UnlockCoin),
            MaterialAndCoinUnlockStateConfig needs => new Price(needs.ItemNeeds),
            _ => default(Price?),
        }
        where price != null
        select new Wish("part", price.Value, 2, () => weapon.GainPart(part.Guid));

    /// <summary>The baskets, and the second columns of the first week and of seasons.</summary>
    IEnumerable<Wish> Baskets()
    {
        static Price Coins(decimal price) => new((long)(price * StoreGoods.CoinsForOne));
        DaysSignInOverSeaDatabase week = Database.Get<DaysSignInOverSeaDatabase>();
        if (!account.NoviceSupportReward && account.SignInData.CurSignNum > 0)
            yield return new("second column", Coins(week.Price), 6, () =>
            {
                Payout.Give(DaysSignInOverSeaUIForm.SecondColumn(0, account.SignInData.CurSignNum - 1));
                DaysSignInOverSeaUIForm.NoteSecondColumn();
                account.NoviceSupportReward = true;
            });
        PassOverSeaData? season = account.ActivityData.OpenPasses.FirstOrDefault(static season => !season.GetHighLevelPass);
        foreach (StoreItemOverSeaGiftPackConfig basket in Database.Get<StoreItemOverSeaGiftPackDataBase>().Values.Where(basket =>
            account.StoreOverSeaData.CanBuy(basket, 1)))
        {
            if (basket is StoreItemOverSeaPassConfig { PassType: PassType.Gold } ticket && season != null)
                yield return new("season ticket", Coins(ticket.Price), 5, () => season.Buy(ticket));
            else if (basket is not (StoreItemOverSeaPassConfig or StoreItemOverSeaNoAdsConfig))
                yield return new(basket.PropName.Subject + " basket", Coins(basket.Price), 6, () =>
                {
                    Payout.Give(basket.PropList);
                    account.StoreOverSeaData.BuyProp(basket.Guid, 1);
                });
        }
    }

    // What it costs him.

    Wish? Choose()
    {
        double purse = account.Coin.Value, limit = purse, soon = purse + 2 * wages.Average();
        foreach ((Wish wish, double cost) in Wishes().Where(IsWise).Select(wish => (Wish: wish, Cost: Cost(wish.Price)))
            .OrderBy(static one => one.Cost / one.Wish.Appeal))
        {
            if (cost <= (wish.IsLuxury ? limit / 10 - treats : limit))
                return wish;
            if (cost <= soon && !wish.IsLuxury)
                limit = Math.Min(limit, purse / 10);
        }
        return null;
    }

    bool IsWise(Wish wish)
    {
        const int Near = 8;
        return wish.IsNextStar || NextStar is not { HeroLevel: >= Near } hero
            || !Content.Heroes.OverseasHeroBreakThoughNeeds[hero.Breakthroughs].MaterialList
            .Exists(need => wish.Price.Materials.Any(part => part.Kind == need.Material.Value!.Guid
            && account.MaterialPackData.GetMaterialCount(part.Kind) < need.Count + part.Count));
    }

    static IEnumerable<StoreItemOverSeaCurrencyConfig> Jars =>
        Database.Get<StoreItemOverSeaCurrencyDataBase>().Values.Where(static jar => Account.Instance.StoreOverSeaData.CanBuy(jar, 1));
    static long Eyeful(StoreItemOverSeaCurrencyConfig jar) => Purchases.Contents(jar).Sum(static part => part.GetCount());
    double CoinsForAnEye => !Knows<StoreOverSeaUIForm>() ? Never : Jars.Min(static jar => (double)jar.Price * StoreGoods.CoinsForOne / Eyeful(jar));

    /// <summary>The proofs of heroes that he needn't keep for the next star.</summary>
    long SpareProofs => account.GetValueByCurrency(CurrencyType.ProofOfHeroes) - (NextStar is not { } hero ? 0
        : Content.Heroes.OverseasHeroBreakThoughNeeds[hero.Breakthroughs].MaterialList.Where(static need => need.Material.Value is CurrencyMaterial)
            .Sum(static need => need.Count));

    /// <summary>The price in coins. The eyes that he has cost him next to nothing, and so do spare proofs.</summary>
    double Cost(long amount, CurrencyType currency) => currency switch
    {
        CurrencyType.Coin => amount,
        CurrencyType.ProofOfHeroes => 0,
        _ => Math.Min(amount, Eyes) + Math.Max(0, amount - Eyes) * CoinsForAnEye,
    };

    int Most(ShopOffer offer) => Math.Min(offer.Left() ?? int.MaxValue,
        offer.Price.Currency == CurrencyType.ProofOfHeroes ? (int)Math.Max(0, SpareProofs / offer.Price.Amount) : int.MaxValue);

    /// <summary>The price with all that he lacks for it. Never when some of that isn't to be had today.</summary>
    double Cost(Price price)
    {
        double all = Cost(price.Amount, price.Currency);
        foreach ((Guid kind, int count) in price.Materials)
        {
            int missing = Math.Max(0, count - account.MaterialPackData.GetMaterialCount(kind));
            foreach ((ShopOffer offer, int lot) in Sellers(kind))
            {
                int times = Math.Min(Most(offer), (missing + lot - 1) / lot);
                missing = Math.Max(0, missing - times * lot);
                all += Cost(times * offer.Price.Amount, offer.Price.Currency);
            }
            if (missing > 0)
                return Never;
        }
        return all;
    }

    /// <summary>The cheapest first, with how many pieces they give at a time.</summary>
    IEnumerable<(ShopOffer Offer, int Lot)> Sellers(Guid material)
    {
        if (!Knows<StoreOverSeaUIForm>())
            return [];
        IEnumerable<SellItemBaseConfig> bar = [.. Database.Get<SellItemDatabase>(SellItemDatabase.Common)!.Values,
            .. Database.Get<SellItemDatabase>(SellItemDatabase.Special)!.Values.Where(special => account.StoreData.DailySpecial.Contains(special.Itemguid))];
        double Worth(CurrencyType currency) => currency == CurrencyType.Coin ? 1 : currency == CurrencyType.ProofOfHeroes ? 0 : CoinsForAnEye;
        return Things.Values.Concat(Things.PropExchangeLists.SelectMany(static list => list.PropList))
            .Where(goods => goods.Price > 0 && goods.Prop is MaterialRewardConfig thing && thing.MaterialGuid == material)
            .Select(static goods => (ShopOffer.Of(goods), goods.Prop.GetCount()))
            .Concat(bar.Where(goods => goods.Itemguid == material).Select(static goods => (ShopOffer.Of(goods), 1)))
            .OrderBy(seller => seller.Item1.Price.Amount * Worth(seller.Item1.Price.Currency) / seller.Item2);
    }

    /// <summary>False when it costs more than it seemed to; then he keeps what he has bought for it.</summary>
    bool Pay(Wish wish)
    {
        foreach ((Guid kind, int count) in wish.Price.Materials)
        {
            while (account.MaterialPackData.GetMaterialCount(kind) < count)
            {
                if (Sellers(kind).FirstOrDefault(seller => Most(seller.Offer) > 0).Offer is not { } offer || !Change(offer.Price) || !offer.Buy())
                    return false;
            }
        }
        return Change(wish.Price) && Deal.Run(wish.Price, [], wish.Take, popup: false);
    }

    /// <summary>Coins for eyes, and clear ones for violet ones, as far as the price asks for them.</summary>
    bool Change(Price price)
    {
        while (price.Currency is CurrencyType.BindDiamond or CurrencyType.Diamond && Eyes < price.Amount)
        {
            StoreItemOverSeaCurrencyConfig[] jars = [.. Jars.Where(jar => account.CanAfford((long)jar.Price * StoreGoods.CoinsForOne))];
            if (jars.Length == 0)
                return false;
            StoreItemOverSeaCurrencyConfig jar = Array.Find(jars, jar => Eyeful(jar) >= price.Amount - Eyes) ?? jars[^1];
            Deal.Run(new Price((long)jar.Price * StoreGoods.CoinsForOne), Purchases.Contents(jar), () =>
            {
                account.StoreOverSeaData.GetDouble.Add(jar.Guid);
                account.StoreOverSeaData.BuyProp(jar.Guid, 1);
            }, popup: false);
        }
        long swap = price.Amount - account.BindDiamond.Value;
        if (price.Currency == CurrencyType.BindDiamond && swap > 0)
        {
            account.AddCurrency(-swap, CurrencyType.Diamond);
            account.AddCurrency(swap, CurrencyType.BindDiamond);
        }
        return account.CanAfford(price.Amount, price.Currency);
    }

    List<string> InSight() => [.. Wishes().Where(static wish => !wish.IsLuxury).Select(wish => (wish.Name, Cost: Cost(wish.Price)))
        .Where(one => one.Cost > account.Coin.Value && one.Cost < Never).OrderBy(static one => one.Cost).DistinctBy(static one => one.Name).Take(3)
        .Select(static one => $"{one.Name} for {one.Cost:0}")];

    OrderedDictionary<string, double> ToCome()
    {
        static double Left(double owned, double all) => 1 - Math.Min(1, owned / all);
        const int HeroesOfHis = 3;
        HeroDatabase heroes = Content.Heroes;
        PropsDatabase supplies = Content.Props;
        return new()
        {
            ["house rules"] = Left(Rules.Sum(rule => account.GlobalEnhancementData.GetLevel(rule.Guid)), Rules.Sum(static rule => rule.MaxLevel - 1)),
            ["heroes"] = Left(account.HeroData.HeroItemList.Count, heroes.Values.Count),
            ["three heroes' levels"] = Left(account.HeroData.HeroItemList.Select(Household.Climbed).OrderDescending().Take(HeroesOfHis).Sum(),
                HeroesOfHis * (heroes.OverseasHeroLevelConfigList.Count - 1)),
            ["talents"] = Left(account.HeroData.HeroItemList.Sum(static hero => hero.Talents),
                heroes.Values.Sum(static hero => hero.OverseasHeroProficiencyConfigList.Count)),
            ["looks"] = Left(Looks.Count(look => account.HeroData.HasSkin(look.HeroGuid, look.SkinGuid)), Looks.Count),
            ["pets"] = Left(account.PetData.PetItemList.Count, Content.Pets.Values.Count),
            ["pets' levels"] = Left(account.PetData.PetItemList.Sum(static pet => pet.Level - 1),
                Content.Pets.Values.Sum(static pet => pet.MaterialList.Count)),
            ["ornaments"] = Left(BestOrnaments.Sum(static item => 1 + (int)item.GetOrnamentConfig()!.Rarity),
                Content.Ornaments.Values.Count(static ornament => !ornament.IsSpecial)),
            ["weapon parts"] = Left(account.WeaponData.GetPartCount(), Content.Weapons.Values.Sum(static weapon => weapon.GetPartConfigList().Count)),
            ["supplies"] = Left(account.PropData.AirDropMaxNum + account.PropData.AirDropColdLevel + account.PropData.AirDropDistanceLevel - 3,
                supplies.AirDropCDMaterial.Count + supplies.AirDropDisMaterial.Count + supplies.AirDropFieldMaterial.Count),
            ["tides won"] = Left(account.MapData.MapItemList.Sum(static place => Household.Tides.Count(tide => place.HasWon(tide.Mode))),
                Content.Maps.Values.Where(static map => !map.IsBeginnerMap)
                    .Sum(static map => Household.Tides.Count(tide => map.GetEnemyGroupConfigAsset(tide.Mode) != null))),
        };
    }
}
