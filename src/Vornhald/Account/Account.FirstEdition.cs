namespace Vornhald.PlayerData;

// Saves of the first edition, up to the one from which all editions go on together.
public sealed partial class Account
{
    static readonly Guid formerMaterial = new("b0ca4879-d9b9-4d36-b31e-89e70989a896");
    const long FewerEyes = 100_000;

    /// <summary>
    /// Step n makes version n + 1 of version n. Guests, stories and whatever else content has for everybody come with the
    /// login; the fourth step helped out where a purse was missing, which can't be any more.
    /// </summary>
    static readonly Dictionary<int, Action<Account>> firstEdition = new()
    {
        [0] = static account => account.BeginTrials(),
        [1] = static account =>
        {
            foreach (WeaponItemData weapon in account.m_WeaponData.WeaponList)
                weapon.DropUnknownParts();
        },
        [2] = static account =>
        {
            (account.m_LeaderBoardData, account.m_MailData, account.m_CloudSaveData) = (new(), new(), new());
            (account.m_AntiAddictionUserId, account.m_AntiAddictionVerificationComplete) = (account.m_UserId, true);
        },
        [3] = static account => account.SaveVersionCode3Update(),
        [5] = static account => account.m_AchievementData.ResetNewStatus(),
        [6] = static account =>
        {
            account.m_StatisticsData.ResetDicKey();
            (account.m_StoryData, account.m_CollectionData) = (new(), new());
        },
        [7] = static account =>
        {
            account.m_LeaderBoardData.ResetCards();
            account.m_CdKeyData = new();
        },
        [8] = static account => account.m_ActivityData = new(),
        [9] = static account =>
        {
            account.m_StoreData.AddBlindBoxData();
            account.m_PetData = new();
            account.m_WeaponData.WeaponEnableInit();
        },
        [12] = static account => account.m_DoubleCoinTicket = new(0, 0, 5),
        [13] = static account =>
        {
            foreach (MapItemData map in account.m_MapData.MapItemList.Where(static map => map.IsCompleteNightmare))
                map.UnlockMapMode(MapMode.Endless);
            account.m_PropData.ImitationPropDic = [];
        },
        [14] = static account => account.GatherMaterials(),
        [15] = static account => account.ExchangeFormerMaterial(),
        [16] = static account => account.m_SupplyBoxData.SupplyBoxDrawCountDic = [],
    };

    /// <summary>For whoever brings a save of that edition along. What it thanks him for is told once he has come in.</summary>
    public static void UpgradeAccountDataLogic(Account account, int oldVersion) => SaveMigration.Run(firstEdition, account, oldVersion);

    void BeginTrials()
    {
        (m_AllowTrialHeroHashSet, m_AdsData, m_CdData) = ([], new(), new());
        (m_SettingData.Transparency, m_SettingData.DamageTextVisible) = (1, true);
        m_Coin.MaxValue = MostCoins;
        List<RewardBaseConfig> thanks = [new RefreshTicketRewardConfig { Count = 5 }, new RebornTicketRewardConfig { Count = 1 }, new CoinRewardConfig(5000)];
        // Days that were signed before they gave a weapon.
        thanks.AddRange(Database.Get<DaysSignInDatabase>().Values.Take(m_SignInData.CurSignNum)
            .Select(static day => day.SignInConfigs.FirstOrDefault()?.RewardList.FirstOrDefault()).OfType<WeaponRewardConfig>()
            .Where(weapon => m_WeaponData.GetWeaponItemData(weapon.WeaponGuid) == null));
        Thank("Thanks.FirstEdition", thanks);
    }

    void SaveVersionCode3Update()
    {
        (m_BartendingData, m_PropData, m_StoreData) = (new(), new(), new());
        m_StatisticsData.ResetTotalDamage();
        m_BindDiamond = new(0, 0, FewerEyes);
        m_LeaderBoardData.SelfUploadDataDic.Clear();
        foreach (HeroItemData hero in m_HeroData.HeroItemList)
        {
            hero.UnlockSkinGuid = [];
            if (Content.Heroes.Find(hero.Guid)?.HeroSkinConfigs is not [HeroSkinConfig first, ..])
                continue;
            hero.UnlockSkinGuid.Add(first.Guid);
            hero.SetSkin(first.Guid);
        }
        foreach (MapItemData map in m_MapData.MapItemList.Where(static map => map.UnlockMode.HasFlag(MapMode.Normal)))
            map.UnlockMapMode(MapMode.Easy);
    }

    /// <summary>All materials lie in one place from now on, and all looks.</summary>
    void GatherMaterials()
    {
        m_MaterialPackData = new();
        m_Diamond = new(0, 0, FewerEyes);
        foreach (Dictionary<Guid, int> before in new[] { m_BartendingData.BartendingMaterialItemDatas, m_PetData.PetExpItemDic })
        {
            foreach ((Guid material, int count) in before)
                m_MaterialPackData.AddMaterial(material, count);
            before.Clear();
        }
        m_HeroData.ResetSkins();
    }

    void ExchangeFormerMaterial()
    {
        const float PerHandful = 30;
        int count = m_MaterialPackData.GetMaterialCount(formerMaterial);
        if (count == 0)
            return;
        m_MaterialPackData.RemoveMaterial(formerMaterial, count);
        Thank("Thanks.Exchanged", [new CoinRewardConfig(5000 * (int)MathF.Round(count / PerHandful))], count);
    }

    /// <summary>Gives at once, and shows it after the login.</summary>
    static void Thank(string key, List<RewardBaseConfig> rewards, params object?[] arguments)
    {
        rewards.ForEach(static reward => reward.GetReward());
        TitleUIForm.OnLogin.Add(() => TitleUIForm.ShowThanks(key, rewards, arguments));
    }
}
