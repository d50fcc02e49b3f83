namespace Vornhald.Config;

/// <summary>What code takes for granted about single kinds of content.</summary>
static class ContentRules
{
    // A new account, the hall and a battle need at least one of each.
    static readonly (Type Database, int Least)[] least =
    [
        (typeof(HeroDatabase), 1), (typeof(WeaponDatabase), 1), (typeof(MapDatabase), 1), (typeof(CDDatabase), 1), (typeof(EnemyDatabase), 1),
        (typeof(AchievementDatabase), 1), (typeof(NoviceTaskDataBase), 1), (typeof(NoviceGuidanceTaskDataBase), 1),
        (typeof(DailyTaskRewardDatabase), 1), (typeof(DailyTaskDatabase), 3), (typeof(DailyTaskOverSeaDataBase), 1),
        (typeof(WeeklyTaskOverseaDataBase), 1), (typeof(MaterialBaseDatabase), 1), (typeof(DaysSignInOverSeaDatabase), 7),
        (typeof(MonthlySignInDataBase), 31), (typeof(SupplyBoxDataBase), 1), (typeof(StoreItemOverSeaCommonPropDataBase), 1),
        (typeof(StoreItemOverSeaGiftPackDataBase), 1), (typeof(StoreItemOverSeaCurrencyDataBase), 1), (typeof(OrnamentDatabase), 1),
    ];

    public static void Check(List<string> mistakes)
    {
        void Demand(bool isSo, string otherwise)
        {
            if (!isSo)
                mistakes.Add(otherwise);
        }

        foreach ((Type type, int count) in least)
            Demand(Database.Get<IDatabase>(type.Name)?.All.Count() >= count, $"There has to be one {type.Name}, with at least {count}.");
        Demand(Database.Get<SellItemDatabase>(SellItemDatabase.Special)?.Values.DistinctBy(static goods => goods.Itemguid).Count() >= 4,
            "There have to be four different special offers a day.");

        string[] guests = [.. Database.Get<DialogDatabase>().Values.Select(static guest => guest.Key)];
        WaveRules.Check(Demand);
        StoreRules.Check(Demand);
        foreach (StoryConfig story in Content.Stories.Values)
            StoryRules.Check(story, guests, Demand);
        foreach (PetBaseConfig pet in Content.Pets.Values)
            PetRules.Check(pet, Content.Pets.MaxLevel, Demand);
        foreach (Flowchart talk in Database.All.OfType<Flowchart>())
            Demand(!talk.Lost.Any(), $"{Database.FileOf(talk)}: there is no block \"{string.Join("\", \"", talk.Lost)}\", but the talk leads there.");

        HeroDatabase heroes = Content.Heroes;
        Demand(heroes.Values is [{ LockStateConfig: NoNeedUnlockConfig, HeroSkinConfigs.Count: > 0 }, ..],
            "The first hero has to be free, and to wear something.");
        (int, int)[] rows = [.. heroes.OverseasHeroLevelConfigList.Select(static row => (row.InfluenceLevel, row.Level))];
        Demand(rows.SequenceEqual(rows.Distinct().Order()), "The rows of the heroes' levels have to be in order.");
        foreach (MapMode mode in (MapMode[])[MapMode.Easy, MapMode.Normal, MapMode.Nightmare, MapMode.Standard, MapMode.Wild, MapMode.Endless])
            Demand(heroes.MapModeExpRatioList.Exists(entry => entry.MapMode == mode && entry.Ratio > 0),
                $"Heroes learn nothing in nights of the mode {mode}: it needs a Ratio in MapModeExpRatioList.");
        Demand(heroes.OverseasHeroBreakThoughNeeds.Count >= heroes.OverseasHeroLevelConfigList.Select(static row => row.InfluenceLevel).DefaultIfEmpty().Max(),
            "Each breakthrough of the heroes needs its price among the OverseasHeroBreakThoughNeeds.");
        Demand(Content.Weapons.Values.Exists(static weapon => weapon.LockStateConfig is NoNeedUnlockConfig), "One weapon has to be free.");

        foreach (IGrouping<int, MapConfig> same in Content.Maps.Values.GroupBy(static map => map.MapIndex))
            Demand(same.Count() == 1, $"{Database.FileOf(same.First())}: the MapIndex {same.Key} is taken by {Database.FileOf(same.Last())}, too. They would "
                + "share their progress.");

        foreach (FestivalNightConfig night in Database.Get<ActivityDatabase>().Values.OfType<FestivalNightConfig>())
            Demand(night.Map.Value is { Ignore: true }, $"{Database.FileOf(night)}: its map needs \"Ignore\": true, or it stands among the places, too.");

        foreach (SpringRedPacket envelopes in Database.Get<ActivityDatabase>().Values.OfType<SpringRedPacket>())
            Demand(envelopes.SpringSignInConfigs.Count > 0, $"{Database.FileOf(envelopes)}: there is no envelope.");
        foreach (StoreActivityConfig festival in Database.Get<ActivityDatabase>().Values.OfType<StoreActivityConfig>())
        {
            SellItemBaseConfig[] goods = [.. festival.ContentConfigs.OfType<StoreActivityShop>().SelectMany(static shop => shop.SellItemBaseConfigs)];
            Demand(IsDistinct(goods, static thing => thing.Itemguid), $"{Database.FileOf(festival)}: it sells a thing twice, but knows one price for it.");
            foreach (SellHeroSkinConfig look in goods.OfType<SellHeroSkinConfig>())
                Demand(!look.GetItemName().IsEmpty, $"{Database.FileOf(festival)}: the hero {look.HeroGuid} has no look {look.SkinGuid}.");
        }

        foreach (BartendingFormula recipe in Bartender.Recipes)
            Demand(recipe.BartendingFormulaItems.Count > 0, $"The recipe {recipe.Name.Key} takes nothing, so nobody can mix it.");
        foreach (IGrouping<string, BartendingFormula> same in Bartender.Recipes.GroupBy(static recipe =>
            string.Join(' ', recipe.BartendingFormulaItems.Select(static item => $"{item.RawMaterialGuid}*{item.MaxCount}").Order())))
            Demand(same.Count() == 1, $"The recipes {string.Join(" and ", same.Select(static recipe => recipe.Name.Key))} take the same, so only one "
                + "can be mixed.");

        foreach (TaskLevel level in Enum.GetValues<TaskLevel>())
            Demand(Database.Get<DailyTaskDatabase>().Values.Exists(task => task.Level == level), $"There is no daily task of level {level}.");
        Demand(IsDistinct(Database.Get<DailyTaskOverSeaDataBase>().DailyTaskOverSeaEnergyRewards, static reward => reward.NeedEnergy),
            "Two daily rewards need the same energy.");
        Demand(Database.Get<DailyTaskOverSeaDataBase>() is var today && today.DailyTaskOverSeaEnergyRewards.TrueForAll(reward =>
            reward.NeedEnergy <= today.Values.Sum(static task => task.RewardEnergy)), "A daily reward needs more energy than all tasks of a day give.");
        foreach (DailyTaskRewardConfig chest in Database.Get<DailyTaskRewardDatabase>().Values)
            Demand((chest.RewardSprite.Count, chest.RewardList.Count) == (DailyTaskData.WeekTiers.Count, DailyTaskData.WeekTiers.Count),
                $"The week's chest {chest.Name.Key} needs a RewardSprite and a RewardList for each of its {DailyTaskData.WeekTiers.Count} steps.");
        Demand(Database.Get<NoviceTaskDataBase>().TotalTaskList is { Count: > 0 } days && days.TrueForAll(static day => day.TaskConfigs.Count > 0),
            "Each of the first days needs a task.");
        foreach (LotteryType kind in Enum.GetValues<LotteryType>())
            Demand(Database.Get<DailyLotteryDatabase>().Values.Exists(card => card.LotteryType == kind), $"There is no scratch card of the kind {kind}.");
        Demand(IsCounted(Database.Get<NoviceGuidanceTaskDataBase>().Values, static set => set.TaskNum, 1), "The guidance sets have to be numbered 1, 2, 3 ...");
        Demand(IsCounted(Database.Get<SupplyBoxDataBase>().GetAllRotateSupplyBox(), static box => box.RotateBoxIndex, 0),
            "The boxes that take turns have to be numbered 0, 1, 2 ...");
        foreach (GlobalEnhancementConfig improvement in Database.All.OfType<GlobalEnhancementOverSeaDatabase>().SelectMany(static database => database.Values))
            Demand(improvement.MaxLevel > 1, $"{improvement.Name} needs a level besides the one that describes how it is without.");
        Demand(Database.Get<SupplyBoxDataBase>() is { OwnPartReward: not null, OverflowHeroReward: not null },
            "Whoever draws what he has already gets nothing: the SupplyBoxDataBase needs an OwnPartReward and an OverflowHeroReward.");
        foreach (RandomOverseasPartRewardConfig parts in Database.Get<SupplyBoxDataBase>().Values.SelectMany(static box => box.ItemGourp)
            .SelectMany(static group => group.ContainList).SelectMany(static batch => batch.RewardBaseConfigList).OfType<RandomOverseasPartRewardConfig>())
            Demand(parts.Exist, $"A box promises parts of the rarity {string.Join(" or ", parts.PartRarities)}, but none of its WeaponGuids has any.");
        foreach (SupplyBoxBaseConfig box in Database.Get<SupplyBoxDataBase>().Values)
            Demand(box.GetMaxTime() == 0
                || box.ItemGourp.Exists(static group => group.ContainList.Exists(static batch => batch.IsBestReward && batch.RewardBaseConfigList.Count > 0)),
                $"{box.Name} promises a best reward, but has none.");
    }

    static bool IsDistinct<T, TKey>(IReadOnlyCollection<T> things, Func<T, TKey> key) => things.Select(key).Distinct().Count() == things.Count;
    static bool IsCounted<T>(IEnumerable<T> things, Func<T, int> number, int first) =>
        things.Select(number).Order().Select((found, place) => found == place + first).All(static isRight => isRight);
}
