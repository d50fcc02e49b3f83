namespace Vornhald.PlayerData;

/// <summary>What the player has got already, and the text that tells what for.</summary>
public sealed record Thanks(string Key, object?[] Arguments, IReadOnlyList<RewardBaseConfig> Rewards);

/// <summary>
/// Brings accounts of older games up to date. Step n makes version n + 1 of version n. A step that fails is told and the
/// next ones go on: the file before is kept.
/// </summary>
public static class SaveMigration
{
    static readonly Guid firstWeapon = new("c6d09ded-c2a5-41dd-a955-daf96f85ae6b"), secondWeapon = new("626942f0-6dd0-4c50-9083-d358bb69af9f");
    static readonly Guid firstWeaponsPart = new("8a212ebe-77b1-420e-b304-2707fbb11a68");
    static readonly Guid[] secondWeaponsParts = [new("4aeaa74f-bb2c-4f62-a03d-eaed0be9075c"), new("8a15e7e0-10ae-4723-bc10-ca1fbdd97a06")];
    static readonly Guid easierTask = new("3b8f3121-d1ff-48c0-ae1e-3c65219a2fca");
    static readonly Guid[] boxesOfMaps = [new("6d5fcd9c-e2e6-4421-8206-d4906c09fdd9"), new("d916b0bd-2b92-4288-8277-fa6f797fd992")];
    static readonly Guid goldenCity = new("a259f1fe-a444-4bbb-8e4c-cd698627b52d");

    /// <summary>What the player is to be told of once he has come in.</summary>
    public static List<Thanks> Thanks => thanks ??= [];
    [ThreadStatic] static List<Thanks>? thanks;

    static readonly Dictionary<int, Action<Account>> steps = new()
    {
        [3] = AddAchievements,
        [4] = static account =>
        {
            if (account.NeedDo3To4Again)
                AddAchievements(account);
            account.NeedDo3To4Again = false;
        },
        [17] = AddParts,
        [18] = static account =>
        {
            account.AdsData.RightAdTipCounterDic.Clear();
            account.IsCompleteMaterialBoxTutorial = true;
            if (Database.Get<NoviceTaskDataBase>().Find(easierTask) is not { } config
                || account.NoviceTaskData.TaskItemDatas.FirstOrDefault(static task => task.Guid == easierTask) is not { } task)
            {
                return;
            }
            task.Target = config.DailyTaskTarget;
            if (task.NoviceStatus == NoviceTaskItemStatus.UnComplete && task.Progress >= task.Target)
                task.NoviceStatus = NoviceTaskItemStatus.Complete;
        },
        [19] = UnlockBoxes,
        [20] = static account => account.AccumulatedRechargeData = new(),
        [21] = CountForGuidance,
        [22] = static account => account.AddRewardsOfBreakthroughs(),
        [23] = RememberWhatWasOpen,
    };

    /// <summary>The account has to be the current one.</summary>
    public static void Upgrade(Account account, int from) => Run(steps, account, from);

    internal static void Run(IReadOnlyDictionary<int, Action<Account>> table, Account account, int from)
    {
        for (int version = from; version < SaveComponent.SubVersion; version++)
        {
            if (!table.TryGetValue(version, out Action<Account>? step))
                continue;
            try
            {
                step(account);
            }
            catch (Exception error)
            {
                Log.Error($"Step {version} of bringing an older account up to date failed", error);
            }
        }
    }

    static void AddAchievements(Account account)
    {
        account.AchievementData.LoginAddAchievement();
        if (account.MapData.GetMapItemData(goldenCity)?.UnlockMode.HasFlag(MapMode.Nightmare) == true)
            account.AchievementData.AddProgress("GoldenCity", 1, liquorOrNot: false);
    }

    static void AddParts(Account account)
    {
        account.IsCompleteGlobalEnhancementTutorial = true;
        Add(firstWeapon, firstWeaponsPart);
        Add(secondWeapon, secondWeaponsParts);

        void Add(Guid weapon, params Guid[] parts)
        {
            if (account.WeaponData.GetWeaponItemData(weapon) is not { } owned)
                return;
            foreach (Guid part in parts.Where(part => !owned.PartItemList.Any(has => has.Guid == part)))
                owned.GainPart(part, PartState.Disable);
        }
    }

    static void UnlockBoxes(Account account)
    {
        foreach (Guid box in boxesOfMaps)
        {
            if (Content.Materials.Find(box) is MaterialBoxMaterial config
                && account.MapData.GetMapItemData(config.MapGuid)?.FirstRewards.GetValueOrDefault(MapMode.Normal) is TaskStatus.Complete or TaskStatus.Claim)
            {
                account.MaterialPackData.UnlockBox(box);
            }
        }
    }

    /// <summary>Keeps open what nights and belongings alone had opened until then, even if it comes later for others now.</summary>
    static void RememberWhatWasOpen(Account account)
    {
        account.StatisticsData.LoginAddStatistics();
        int nights = account.StatisticsData.Nights;
        foreach ((string screen, int after, bool hasUse) in new[]
        {
            ("GlobalEnhancementOverSeaUIForm", 1, false), ("NoviceGuidanceTaskUIForm", 1, false), ("MailBoxUIForm", 1, false),
            ("StoreOverSeaUIForm", 2, false), ("NoviceTaskUIForm", 2, false), ("RepositoryUIForm", 2, false), ("BartendingUIForm", 2, false),
            ("WeaponWorkingUIForm", 3, false), ("EventUIForm", 4, false),
            ("OverseasHeroManageUIForm", 4, account.HeroData.HeroItemList.Count > 1 || account.NoviceGuidanceTaskData.CurrentMapNum > 2),
            ("DailyWeeklyOverSeaTaskUIForm", 5, false), ("SupplyBoxUIForm", 6, false),
            ("CdPlayerUIForm", 7, account.CdData.OwnedList.Count > 1), ("SummerDrinkUIForm", 8, false),
            ("PetUIForm", 9, account.PetData.PetItemList.Count > 0), ("AirDropUIForm", 12, account.PropData.PropDic.Count > 0),
            ("PassOverSeaUIForm", 14, false), ("CollectionUIForm", 16, account.CollectionData.GetCollectionsCount() > 0),
            ("ChaoticSpaceUIForm", 20, false),
        })
        {
            if (nights >= after || hasUse)
                account.OpeningData.Add(screen, isNew: false);
        }
    }

    static void CountForGuidance(Account account)
    {
        NoviceGuidanceTaskData guidance = account.NoviceGuidanceTaskData = new();
        guidance.AddSets();
        int Heroes(Func<HeroItemData, bool> which) => account.HeroData.HeroItemList.Count(which);
        foreach ((string key, int count) in new[]
        {
            ("Brand", account.GlobalEnhancementLevel),
            ("UpToLevel5", Heroes(static hero => hero.HeroLevel > 4 || hero.Breakthroughs > 0)),
            ("UpToLevel10", Heroes(static hero => hero.HeroLevel > 9 || hero.Breakthroughs > 0)),
            ("HeroInfluenceUpTo1", Heroes(static hero => hero.Breakthroughs > 0)),
            ("HeroInfluenceUpTo2", Heroes(static hero => hero.Breakthroughs > 1)),
        })
        {
            guidance.AddProgress(key, count, liquorOrNot: false);
        }
    }
}
