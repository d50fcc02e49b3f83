using System.Globalization;

namespace Vornhald.PlayerData;

/// <summary>
/// All that a player has and has done. There is one at a time; it is saved as a whole after each change that matters.
/// Other content is referred to by its Guid. Other editions of the game have the same file, so what only they use is kept, too.
/// </summary>
[SavedAs("Vornhald.PlayerData.Account")]
public sealed partial class Account
{
    static readonly Guid firstMap = new("8686fae3-eeea-4842-a53d-9718a63443eb");
    internal const int ResetHour = 4;
    [ThreadStatic] static Account? instance;

    Version? m_CreateAccountVersion;
    string m_UserId = "";
    string? m_AntiAddictionUserId;
    bool m_AntiAddictionVerificationComplete;
    readonly GlobalEnhancementData m_GlobalEnhancementData = new();
    readonly DailyTaskData m_DailyTaskData = new();
    readonly DailyTaskOverSeaData m_DailyTaskOverSeaData = new();
    readonly WeeklyTaskOverSeaData m_WeeklyTaskOverSeaData = new();
    readonly AchievementData m_AchievementData = new();
    NoviceTaskData m_NoviceTaskData = new();
    readonly WeaponData m_WeaponData = new();
    readonly HeroData m_HeroData = new();
    readonly MapData m_MapData = new();
    Guid m_CurrentHeroGuid;
    readonly LongVariable m_Coin = new(0, 0, MostCoins), m_RefreshTicket = new(0, 0, 999), m_RebornTicket = new(0, 0, 999);
    LongVariable m_BindDiamond = new(0, 0, 10_000_000), m_Diamond = new(0, 0, 1_000_000), m_DoubleCoinTicket = new(0, 0, 5);
    int m_RefreshTicketUseCount, m_RebornTicketUseCount, m_RefreshTicketGetCount, m_RebornTicketGetCount, m_DoubleCoinTicketGetCount;
    readonly DialogData m_DialogData = new();
    readonly LotteryData m_LotteryData = new();
    SignInData m_SignInData = new();
    readonly SettingData m_SettingData = new();
    readonly StatisticsData m_StatisticsData = new();
    readonly CommentData m_CommentData = new();
    BartendingData m_BartendingData = new();
    PropData m_PropData = new();
    readonly OrnamentData m_OrnamentData = new();
    MaterialPackData m_MaterialPackData = new();
    readonly SupplyBoxData m_SupplyBoxData = new();
    StoryData m_StoryData = new();
    PetData m_PetData = new();
    CollectionData m_CollectionData = new();
    ActivityData m_ActivityData = new();
    internal DateTime m_LastResetDateTime, m_LastResetMonthDateTime, m_NextResetTime, m_NextResetMonthTime, m_NextWeekResetTime;
    bool m_NoviceSupportReward;
    int m_DoubleCoinCount;
    bool m_IsCompleteBeginnerTutorial, m_IsCompletePlayIndependently, m_IsCompleteFirstMeetBarInside, m_IsCompleteDailyTaskTutorial,
        m_IsCompletePetTutorial, m_IsCompleteHeroManageTutorial, m_IsCompleteWeaponManageTutorial, m_IsCompleteAirDropTutorial,
        m_IsCompleteSupplyBoxTutorial, m_IsCompleteMaterialBoxTutorial, m_IsCompleteGlobalEnhancementTutorial, m_HasEnterEndlessMode;
    HashSet<Guid> m_AllowTrialHeroHashSet = [];
    AdsData m_AdsData = new();
    CdData m_CdData = new();
    BattleResult m_LastBattleResult;
    Guid m_LastFoe;
    LeaderBoardData m_LeaderBoardData = new();
    MailData m_MailData = new();
    StoreData m_StoreData = new();
    AccumulatedRechargeData m_AccumulatedRechargeData = new();
    StoreOverSeaData m_StoreOverSeaData = new();
    NoviceGuidanceTaskData m_NoviceGuidanceTaskData = new();
    CloudSaveData m_CloudSaveData = new();
    DateTime m_LastSaveTime;
    /// <summary>When the last battle that was settled had begun.</summary>
    DateTime m_SettledBattle;
    readonly List<DateTime> m_SettledBefore = [];
    bool m_NeedDo3To4Again, m_Ban;
    CdKeyData m_CdKeyData = new();
    readonly List<NightTicket> m_NightTickets = [];
    internal DateTime m_LastResetWeekDateTime;
    /// <summary>When the month began that gave way to this one, his last day in it, and how often he had signed its calendar.</summary>
    internal DateTime m_MonthBefore, m_LastDayOfMonthBefore;
    internal int m_SignedInMonthBefore;
    internal DateTime m_WeekBefore;
    [NotSaved] internal bool m_HasPaidLeftovers;

    /// <summary>The player's account on this thread's application.</summary>
    public static Account Instance => instance ?? Begin(new Account());
    public static bool HasInstance => instance != null;

    /// <summary>Puts another account in the place of the current one.</summary>
    public static void LoadSave(Account? save) => instance = save;

    /// <summary>As it is now, to go back to.</summary>
    internal Account Copy()
    {
        using var copy = new MemoryStream();
        GraphWriter.Write(copy, this);
        copy.Position = 0;
        return GraphReader.Read<Account>(copy)!;
    }

    static Account Begin(Account account)
    {
        instance = account;
        account.AddFromContent();
        return account;
    }

    public Version? CreateAccountVersion { get => m_CreateAccountVersion; set => m_CreateAccountVersion = value; }
    public string UserId { get => m_UserId; set => m_UserId = value; }
    public string? AntiAddictionUserId { get => m_AntiAddictionUserId; set => m_AntiAddictionUserId = value; }
    public bool AntiAddictionVerificationComplete { get => m_AntiAddictionVerificationComplete; set => m_AntiAddictionVerificationComplete = value; }
    public GlobalEnhancementData GlobalEnhancementData => m_GlobalEnhancementData;
    public DailyTaskData DailyTaskData => m_DailyTaskData;
    public DailyTaskOverSeaData DailyTaskOverSeaData => m_DailyTaskOverSeaData;
    public WeeklyTaskOverSeaData WeeklyTaskOverSeaData => m_WeeklyTaskOverSeaData;
    public AchievementData AchievementData => m_AchievementData;
    public NoviceTaskData NoviceTaskData { get => m_NoviceTaskData; set => m_NoviceTaskData = value; }
    public NoviceGuidanceTaskData NoviceGuidanceTaskData { get => m_NoviceGuidanceTaskData; internal set => m_NoviceGuidanceTaskData = value; }
    public WeaponData WeaponData => m_WeaponData;
    public HeroData HeroData => m_HeroData;
    public MapData MapData => m_MapData;
    public DialogData DialogData => m_DialogData;
    public LotteryData LotteryData => m_LotteryData;
    public SignInData SignInData { get => m_SignInData; set => m_SignInData = value; }
    public SettingData SettingData => m_SettingData;
    public StatisticsData StatisticsData => m_StatisticsData;
    public CommentData CommentData => m_CommentData;
    public BartendingData BartendingData { get => m_BartendingData; internal set => m_BartendingData = value; }
    public PropData PropData { get => m_PropData; internal set => m_PropData = value; }
    public OrnamentData OrnamentData => m_OrnamentData;
    public MaterialPackData MaterialPackData { get => m_MaterialPackData; internal set => m_MaterialPackData = value; }
    public SupplyBoxData SupplyBoxData => m_SupplyBoxData;
    public StoryData StoryData { get => m_StoryData; internal set => m_StoryData = value; }
    public PetData PetData { get => m_PetData; internal set => m_PetData = value; }
    public CollectionData CollectionData { get => m_CollectionData; internal set => m_CollectionData = value; }
    public ActivityData ActivityData { get => m_ActivityData; internal set => m_ActivityData = value; }
    public AdsData AdsData { get => m_AdsData; internal set => m_AdsData = value; }
    public CdData CdData { get => m_CdData; internal set => m_CdData = value; }
    public LeaderBoardData LeaderBoardData { get => m_LeaderBoardData; internal set => m_LeaderBoardData = value; }
    public MailData MailData { get => m_MailData; internal set => m_MailData = value; }
    public StoreData StoreData { get => m_StoreData; internal set => m_StoreData = value; }
    public AccumulatedRechargeData AccumulatedRechargeData { get => m_AccumulatedRechargeData; internal set => m_AccumulatedRechargeData = value; }
    public StoreOverSeaData StoreOverSeaData { get => m_StoreOverSeaData; set => m_StoreOverSeaData = value; }
    public CloudSaveData CloudSaveData { get => m_CloudSaveData; internal set => m_CloudSaveData = value; }
    public CdKeyData CdKeyData { get => m_CdKeyData; internal set => m_CdKeyData = value; }

    public Guid CurrentHeroGuid { get => m_CurrentHeroGuid; set => m_CurrentHeroGuid = value; }
    /// <summary>Double coins that are left today.</summary>
    public int DoubleCoinCount { get => m_DoubleCoinCount; set => m_DoubleCoinCount = value; }
    public void UseDoubleCoin() => m_DoubleCoinCount--;
    /// <summary>Tickets that came today.</summary>
    public int RefreshTicketGetCount { get => m_RefreshTicketGetCount; set => m_RefreshTicketGetCount = value; }
    public int RebornTicketGetCount { get => m_RebornTicketGetCount; set => m_RebornTicketGetCount = value; }
    public int DoubleCoinTicketGetCount { get => m_DoubleCoinTicketGetCount; set => m_DoubleCoinTicketGetCount = value; }
    public int RefreshTicketUseCount { get => m_RefreshTicketUseCount; set => m_RefreshTicketUseCount = value; }
    public int RebornTicketUseCount { get => m_RebornTicketUseCount; set => m_RebornTicketUseCount = value; }
    public bool NoviceSupportReward { get => m_NoviceSupportReward; set => m_NoviceSupportReward = value; }
    public HashSet<Guid> AllowTrialHeroHashSet { get => m_AllowTrialHeroHashSet; set => m_AllowTrialHeroHashSet = value; }
    public BattleResult LastBattleResult { get => m_LastBattleResult; set => m_LastBattleResult = value; }
    /// <summary>The kind of creature that felled the hero in the last battle; none when he won, or something else did.</summary>
    public Guid LastFoe { get => m_LastFoe; set => m_LastFoe = value; }
    public DateTime LastSaveTime { get => m_LastSaveTime; set => m_LastSaveTime = value; }
    internal bool NeedDo3To4Again { get => m_NeedDo3To4Again; set => m_NeedDo3To4Again = value; }
    public bool Ban { get => m_Ban; set => m_Ban = value; }
    public bool HasEnterEndlessMode { get => m_HasEnterEndlessMode; set => m_HasEnterEndlessMode = value; }

    // Lessons that have been taken.
    public bool IsCompleteBeginnerTutorial { get => m_IsCompleteBeginnerTutorial; set => m_IsCompleteBeginnerTutorial = value; }
    public bool IsCompletePlayIndependently { get => m_IsCompletePlayIndependently; set => m_IsCompletePlayIndependently = value; }
    public bool IsCompleteWeaponManageTutorial { get => m_IsCompleteWeaponManageTutorial; set => m_IsCompleteWeaponManageTutorial = value; }
    public bool IsCompleteAirDropTutorial { get => m_IsCompleteAirDropTutorial; set => m_IsCompleteAirDropTutorial = value; }
    public bool IsCompleteSupplyBoxTutorial { get => m_IsCompleteSupplyBoxTutorial; set => m_IsCompleteSupplyBoxTutorial = value; }
    public bool IsCompleteMaterialBoxTutorial { get => m_IsCompleteMaterialBoxTutorial; set => m_IsCompleteMaterialBoxTutorial = value; }
    public bool IsCompleteGlobalEnhancementTutorial { get => m_IsCompleteGlobalEnhancementTutorial; set => m_IsCompleteGlobalEnhancementTutorial = value; }

    internal DateTime NextResetTime => m_NextResetTime;
    internal DateTime NextWeekResetTime => m_NextWeekResetTime;
    internal DateTime NextResetMonthTime => m_NextResetMonthTime;

    /// <summary>Of a place on the map, or of the night of a festival.</summary>
    public MapItemData? FindPlace(Guid map) => m_MapData.GetMapItemData(map) ?? m_ActivityData.FindNight(map)?.Place;

    public bool IsPassTheFirstLevel => m_MapData.GetMapItemData(firstMap)?.UnlockMode.HasFlag(MapMode.Normal) == true;
    public bool UnlockChaoticSpace => m_MapData.MapItemList.Exists(static map => map.UnlockMode.HasFlag(MapMode.Nightmare));
    public int GlobalEnhancementLevel => Enum.GetValues<GlobalEnhancementType>().Sum(m_GlobalEnhancementData.GetTotalLevel);

    /// <summary>The chosen hero if he is owned and known here, else the first of all.</summary>
    public Guid CurrentHeroGuidWithUnlock => m_HeroData.GetHeroItemData(m_CurrentHeroGuid) != null && Content.Heroes.Find(m_CurrentHeroGuid) != null
        ? m_CurrentHeroGuid : Content.Heroes.Values[0].Guid;

    /// <summary>Who goes out, be it for one night only.</summary>
    public HeroConfig? CurrentHero => Content.Heroes.Find(m_CurrentHeroGuid) ?? Content.Heroes.Values[0];
    /// <summary>Whoever was here on trial goes once his night is over, and so does a hero whom the game has no longer.</summary>
    public void SeeGuestOff()
    {
        if (!AllowTrialHeroHashSet.Contains(m_CurrentHeroGuid))
            m_CurrentHeroGuid = CurrentHeroGuidWithUnlock;
    }

    /// <summary>The coat that he wears.</summary>
    public HeroSkinConfig? CurrentHeroSkin => CurrentHero?.FindSkin(CurrentHeroSkinGuid);

    public Guid CurrentHeroSkinGuid => m_HeroData.GetHeroItemData(m_CurrentHeroGuid)?.SkinGuid
        ?? Content.Heroes.Find(m_CurrentHeroGuid)?.HeroSkinConfigs.FirstOrDefault()?.Guid ?? Guid.Empty;

    /// <summary>A player who starts now, and has been taught: <see cref="BeginLessons"/> is for whoever hasn't.</summary>
    public static Account CreateNew(Version game)
    {
        string id = Guid.NewGuid().ToString();
        Account account = Begin(new Account
        {
            m_UserId = id,
            m_AntiAddictionUserId = id,
            m_CreateAccountVersion = game,
            m_CurrentHeroGuid = Content.Heroes.Values[0].Guid,
        });
        account.CompleteLessons();
        // What and whom he begins with is nothing new to him.
        foreach (HeroItemData hero in account.HeroData.HeroItemList)
            hero.IsNewOff();
        foreach (WeaponItemData weapon in account.WeaponData.WeaponList)
        {
            weapon.IsNewOff();
            weapon.PartIsNewOff();
        }
        return account;
    }

    /// <summary>For whoever brings a save of the first edition along.</summary>
    public static void UpgradeAccountDataLogic(Account account, int oldVersion) => FirstEdition.Upgrade(account, oldVersion);

    void CompleteLessons() => m_IsCompleteBeginnerTutorial = m_IsCompleteFirstMeetBarInside =
        m_IsCompleteDailyTaskTutorial = m_IsCompleteHeroManageTutorial = m_IsCompleteWeaponManageTutorial =
        m_IsCompleteAirDropTutorial = m_IsCompleteSupplyBoxTutorial = m_IsCompleteMaterialBoxTutorial =
        m_IsCompleteGlobalEnhancementTutorial = m_IsCompletePetTutorial = true;

    /// <summary>Who wears nothing gets his first look.</summary>
    public void CheckHeroSkin()
    {
        foreach (HeroItemData hero in m_HeroData.HeroItemList.Where(static hero => hero.SkinGuid == Guid.Empty))
            hero.SetSkin(Content.Heroes.Find(hero.Guid)?.HeroSkinConfigs.FirstOrDefault()?.Guid ?? Guid.Empty);
    }

    /// <summary>
    /// Everything a player does is counted here, under the keys that tasks, achievements and statistics know. What was done
    /// under the effect of a drink doesn't count for all of them.
    /// </summary>
    public void AddTaskProgress(string key, int progress, bool liquorOrNot = false)
    {
        m_DailyTaskData.AddProgress(key, progress, liquorOrNot);
        m_AchievementData.AddProgress(key, progress, liquorOrNot);
        m_StatisticsData.AddProgress(key, progress, liquorOrNot);
        m_NoviceTaskData.AddProgress(key, progress, liquorOrNot);
        m_DailyTaskOverSeaData.AddProgress(key, progress, liquorOrNot);
        m_WeeklyTaskOverSeaData.AddProgress(key, progress, liquorOrNot);
        m_NoviceGuidanceTaskData.AddProgress(key, progress, liquorOrNot);
        foreach (PassOverSeaData pass in m_ActivityData.OpenPasses)
            pass.AddProgress(key, progress, liquorOrNot);
    }

    /// <summary>How a board shows the player, with "-" for whatever it doesn't know. Who isn't on it sees what he sent.</summary>
    public (string Score, string Rank) GetLeaderBoardScoreAndRank(string name)
    {
        const string Unknown = "-";
        List<LeaderBoardItemData> entries = m_LeaderBoardData.LeaderBoardItemDataDic.GetValueOrDefault(name) ?? [];
        int place = entries.FindIndex(entry => entry.UserId == m_UserId);
        string score = place >= 0 ? entries[place].Score ?? Unknown
            : LeaderBoardData.TryGetSelfUploadData(name, out LeaderBoardUploadData? sent) && sent.UserId == m_UserId ? sent.Score.ToString(CultureInfo.InvariantCulture) : Unknown;
        if (m_LeaderBoardData.CurrentLeaderBoardTypeDataList.Find(board => board.Name == name) is { } open)
            score = Scores.ConvertToStandardScore(open.Type, score);
        return (score, place >= 0 ? $"{place + 1}" : Unknown);
    }
}
