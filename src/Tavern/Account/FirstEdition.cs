namespace Vornhald.PlayerData;

/// <summary>Saves of the first edition, up to the one from which all editions go on together.</summary>
static class FirstEdition
{
    static readonly Guid formerMaterial = new("b0ca4879-d9b9-4d36-b31e-89e70989a896");
    const long FewerEyes = 100_000;

    /// <summary>
    /// Step n makes version n + 1 of version n. Guests, stories and whatever else content has for everybody come with the
    /// login; the fourth step helped out where a purse was missing, which can't be any more.
    /// </summary>
    static readonly Dictionary<int, Action<Account>> steps = new()
    {
        [0] = BeginTrials,
        [1] = static account =>
        {
            foreach (WeaponItemData weapon in account.WeaponData.WeaponList)
                weapon.DropUnknownParts();
        },
        [2] = static account =>
        {
            (account.LeaderBoardData, account.MailData, account.CloudSaveData) = (new(), new(), new());
            (account.AntiAddictionUserId, account.AntiAddictionVerificationComplete) = (account.UserId, true);
        },
        [3] = SaveVersionCode3Update,
        [5] = static account => account.AchievementData.ResetNewStatus(),
        [6] = static account =>
        {
            account.StatisticsData.ResetDicKey();
            (account.StoryData, account.CollectionData) = (new(), new());
        },
        [7] = static account =>
        {
            account.LeaderBoardData.ResetCards();
            account.CdKeyData = new();
        },
        [8] = static account => account.ActivityData = new(),
        [9] = static account =>
        {
            account.StoreData.AddBlindBoxData();
            account.PetData = new();
            account.WeaponData.WeaponEnableInit();
        },
        [12] = static account => account.DoubleCoinTicket = new(0, 0, 5),
        [13] = static account =>
        {
            foreach (MapItemData map in account.MapData.MapItemList.Where(static map => map.IsCompleteNightmare))
                map.UnlockMapMode(MapMode.Endless);
            account.PropData.ImitationPropDic = [];
        },
        [14] = GatherMaterials,
        [15] = ExchangeFormerMaterial,
        [16] = static account => account.SupplyBoxData.SupplyBoxDrawCountDic = [],
    };

    /// <summary>Brings a save of that edition up to date. What it thanks the player for is told once he has come in.</summary>
    public static void Upgrade(Account account, int from) => SaveMigration.Run(steps, account, from);

    static void BeginTrials(Account account)
    {
        (account.AllowTrialHeroHashSet, account.AdsData, account.CdData) = ([], new(), new());
        (account.SettingData.Transparency, account.SettingData.DamageTextVisible) = (1, true);
        account.Coin.MaxValue = Account.MostCoins;
        List<RewardBaseConfig> thanks = [new RefreshTicketRewardConfig { Count = 5 }, new RebornTicketRewardConfig { Count = 1 }, new CoinRewardConfig(5000)];
        // Days that were signed before they gave a weapon.
        thanks.AddRange(Database.Get<DaysSignInDatabase>().Values.Take(account.SignInData.CurSignNum)
            .Select(static day => day.SignInConfigs.FirstOrDefault()?.RewardList.FirstOrDefault()).OfType<WeaponRewardConfig>()
            .Where(weapon => account.WeaponData.GetWeaponItemData(weapon.WeaponGuid) == null));
        Thank("Thanks.FirstEdition", thanks);
    }

    static void SaveVersionCode3Update(Account account)
    {
        (account.BartendingData, account.PropData, account.StoreData) = (new(), new(), new());
        account.StatisticsData.ResetTotalDamage();
        account.BindDiamond = new(0, 0, FewerEyes);
        account.LeaderBoardData.SelfUploadDataDic.Clear();
        foreach (HeroItemData hero in account.HeroData.HeroItemList)
        {
            hero.UnlockSkinGuid = [];
            if (Content.Heroes.Find(hero.Guid)?.HeroSkinConfigs is not [HeroSkinConfig first, ..])
                continue;
            hero.UnlockSkinGuid.Add(first.Guid);
            hero.SetSkin(first.Guid);
        }
        foreach (MapItemData map in account.MapData.MapItemList.Where(static map => map.UnlockMode.HasFlag(MapMode.Normal)))
            map.UnlockMapMode(MapMode.Easy);
    }

    /// <summary>All materials lie in one place from now on, and all looks.</summary>
    static void GatherMaterials(Account account)
    {
        account.MaterialPackData = new();
        account.Diamond = new(0, 0, FewerEyes);
        foreach (Dictionary<Guid, int> before in new[] { account.BartendingData.BartendingMaterialItemDatas, account.PetData.PetExpItemDic })
        {
            foreach ((Guid material, int count) in before)
                account.MaterialPackData.AddMaterial(material, count);
            before.Clear();
        }
        account.HeroData.ResetSkins();
    }

    static void ExchangeFormerMaterial(Account account)
    {
        const float PerHandful = 30;
        int count = account.MaterialPackData.GetMaterialCount(formerMaterial);
        if (count == 0)
            return;
        account.MaterialPackData.RemoveMaterial(formerMaterial, count);
        Thank("Thanks.Exchanged", [new CoinRewardConfig(5000 * (int)MathF.Round(count / PerHandful))], count);
    }

    /// <summary>Gives at once, and shows it after the login.</summary>
    static void Thank(string key, List<RewardBaseConfig> rewards, params object?[] arguments)
    {
        rewards.ForEach(static reward => reward.GetReward());
        SaveMigration.Thanks.Add(new(key, arguments, rewards));
    }
}
