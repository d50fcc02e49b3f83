namespace Vornhald.PlayerData;

/// <summary>
/// All that a player has and has done. There is one at a time; it is saved as a whole after each change that matters.
/// Other content is referred to by its Guid.
/// </summary>
[SavedAs("Vornhald.PlayerData.Account")]
public sealed partial class Account
{
    static readonly Guid firstMap = new("8686fae3-eeea-4842-a53d-9718a63443eb");
    [ThreadStatic] static Account? instance;

    Version? m_CreateAccountVersion;
    string m_UserId = "";
    readonly GlobalEnhancementData m_GlobalEnhancementData = new();
    readonly WeaponData m_WeaponData = new();
    readonly HeroData m_HeroData = new();
    readonly MapData m_MapData = new();
    Guid m_CurrentHeroGuid;
    readonly SettingData m_SettingData = new();
    readonly StatisticsData m_StatisticsData = new();
    readonly MaterialPackData m_MaterialPackData = new();
    readonly AdsData m_AdsData = new();
    readonly CloudSaveData m_CloudSaveData = new();
    readonly MailData m_MailData = new();

    internal DateTime m_LastResetDateTime, m_LastResetMonthDateTime, m_NextResetTime, m_NextResetMonthTime, m_NextWeekResetTime;
    int m_DoubleCoinCount;
    bool m_IsCompleteBeginnerTutorial, m_IsCompletePlayIndependently, m_IsCompleteFirstMeetBarInside, m_IsCompleteDailyTaskTutorial,
        m_IsCompleteHeroManageTutorial, m_IsCompleteWeaponManageTutorial, m_IsCompleteAirDropTutorial, m_IsCompleteSupplyBoxTutorial,
        m_IsCompleteMaterialBoxTutorial, m_IsCompleteGlobalEnhancementTutorial, m_HasEnterEndlessMode, m_Ban;
    internal bool m_IsCompletePetTutorial;
    HashSet<Guid> m_AllowTrialHeroHashSet = [];
    BattleResult m_LastBattleResult;
    DateTime m_LastSaveTime;

    /// <summary>The player's account on this thread's application.</summary>
    public static Account Instance => instance ??= new Account();
    public static bool HasInstance => instance != null;

    /// <summary>Puts another account in the place of the current one.</summary>
    public static void LoadSave(Account? save) => instance = save;

    public Version? CreateAccountVersion { get => m_CreateAccountVersion; set => m_CreateAccountVersion = value; }
    public string UserId { get => m_UserId; set => m_UserId = value; }
    public GlobalEnhancementData GlobalEnhancementData => m_GlobalEnhancementData;
    public WeaponData WeaponData => m_WeaponData;
    public HeroData HeroData => m_HeroData;
    public MapData MapData => m_MapData;
    public SettingData SettingData => m_SettingData;
    public StatisticsData StatisticsData => m_StatisticsData;
    public MaterialPackData MaterialPackData => m_MaterialPackData;
    public AdsData AdsData => m_AdsData;
    public CloudSaveData CloudSaveData => m_CloudSaveData;
    public MailData MailData => m_MailData;
    public Guid CurrentHeroGuid { get => m_CurrentHeroGuid; set => m_CurrentHeroGuid = value; }
    public int DoubleCoinCount { get => m_DoubleCoinCount; set => m_DoubleCoinCount = value; }
    public HashSet<Guid> AllowTrialHeroHashSet { get => m_AllowTrialHeroHashSet; set => m_AllowTrialHeroHashSet = value; }
    public BattleResult LastBattleResult { get => m_LastBattleResult; set => m_LastBattleResult = value; }
    public DateTime LastSaveTime { get => m_LastSaveTime; set => m_LastSaveTime = value; }
    public bool Ban { get => m_Ban; set => m_Ban = value; }
    public bool HasEnterEndlessMode { get => m_HasEnterEndlessMode; set => m_HasEnterEndlessMode = value; }
    public bool IsCompleteBeginnerTutorial { get => m_IsCompleteBeginnerTutorial; set => m_IsCompleteBeginnerTutorial = value; }

    public bool IsPassTheFirstLevel => m_MapData.GetMapItemData(firstMap)?.UnlockMode.HasFlag(MapMode.Normal) == true;
    public bool UnlockChaoticSpace => m_MapData.MapItemList.Exists(static map => map.UnlockMode.HasFlag(MapMode.Nightmare));

    /// <summary>The chosen hero if he is owned, else the first of all.</summary>
    public Guid CurrentHeroGuidWithUnlock => m_HeroData.GetHeroItemData(m_CurrentHeroGuid) != null
        ? m_CurrentHeroGuid : Database.Get<HeroDatabase>()!.Values[0].Guid;

    public Guid CurrentHeroSkinGuid => m_HeroData.GetHeroItemData(m_CurrentHeroGuid)?.SkinGuid
        ?? Database.Get<HeroDatabase>()?.Find(m_CurrentHeroGuid)?.HeroSkinConfigs.FirstOrDefault()?.Guid ?? Guid.Empty;

    /// <summary>A player who starts now. The lessons aren't built, so all count as taken.</summary>
    public static Account CreateNew(Version game)
    {
        var account = new Account
        {
            m_UserId = Guid.NewGuid().ToString(),
            m_CreateAccountVersion = game,
            m_CurrentHeroGuid = Database.Get<HeroDatabase>()!.Values[0].Guid,
        };
        account.CompleteLessons();
        instance = account;
        return account;
    }

    void CompleteLessons() => m_IsCompleteBeginnerTutorial = m_IsCompletePlayIndependently = m_IsCompleteFirstMeetBarInside =
        m_IsCompleteDailyTaskTutorial = m_IsCompleteHeroManageTutorial = m_IsCompleteWeaponManageTutorial =
        m_IsCompleteAirDropTutorial = m_IsCompleteSupplyBoxTutorial = m_IsCompleteMaterialBoxTutorial =
        m_IsCompleteGlobalEnhancementTutorial = m_IsCompletePetTutorial = true;

    /// <summary>
    /// Everything a player does is counted here, under the keys that tasks, achievements and statistics know. What was done
    /// under the effect of a drink doesn't count for all of them.
    /// </summary>
    public void AddTaskProgress(string key, int progress, bool liquorOrNot = false)
    {
        if (m_IsCompleteBeginnerTutorial)
            m_StatisticsData.AddProgress(key, progress, liquorOrNot);
    }
}
