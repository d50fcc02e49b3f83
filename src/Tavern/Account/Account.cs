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
    public const int ResetHour = 4;
    [ThreadStatic] static Account? instance;

    internal DateTime m_LastResetDateTime, m_LastResetMonthDateTime;
    bool m_IsCompleteBeginnerTutorial, m_IsCompleteFirstMeetBarInside, m_IsCompleteDailyTaskTutorial, m_IsCompletePetTutorial,
        m_IsCompleteHeroManageTutorial, m_IsCompleteWeaponManageTutorial, m_IsCompleteAirDropTutorial, m_IsCompleteSupplyBoxTutorial,
        m_IsCompleteMaterialBoxTutorial, m_IsCompleteGlobalEnhancementTutorial;
    /// <summary>When the last battle that was settled had begun.</summary>
    DateTime m_SettledBattle;
    readonly List<DateTime> m_SettledBefore = [];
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

    /// <summary>A copy of the account as it is now, to go back to.</summary>
    public Account Copy()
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

    [Saved] public Version? CreateAccountVersion { get; set; }
    [Saved] public string UserId { get; set; } = "";
    [Saved] public string? AntiAddictionUserId { get; set; }
    [Saved] public bool AntiAddictionVerificationComplete { get; set; }
    [Saved] public GlobalEnhancementData GlobalEnhancementData { get; } = new();
    [Saved] public DailyTaskData DailyTaskData { get; } = new();
    [Saved] public DailyTaskOverSeaData DailyTaskOverSeaData { get; } = new();
    [Saved] public WeeklyTaskOverSeaData WeeklyTaskOverSeaData { get; } = new();
    [Saved] public AchievementData AchievementData { get; } = new();
    [Saved] public NoviceTaskData NoviceTaskData { get; set; } = new();
    [Saved] public NoviceGuidanceTaskData NoviceGuidanceTaskData { get; internal set; } = new();
    [Saved] public WeaponData WeaponData { get; } = new();
    [Saved] public HeroData HeroData { get; } = new();
    [Saved] public MapData MapData { get; } = new();
    [Saved] public DialogData DialogData { get; } = new();
    [Saved] public LotteryData LotteryData { get; } = new();
    [Saved] public SignInData SignInData { get; set; } = new();
    [Saved] public SettingData SettingData { get; } = new();
    [Saved] public StatisticsData StatisticsData { get; } = new();
    [Saved] public CommentData CommentData { get; } = new();
    [Saved] public BartendingData BartendingData { get; internal set; } = new();
    [Saved] public PropData PropData { get; internal set; } = new();
    [Saved] public OrnamentData OrnamentData { get; } = new();
    [Saved] public MaterialPackData MaterialPackData { get; internal set; } = new();
    [Saved] public SupplyBoxData SupplyBoxData { get; } = new();
    [Saved] public StoryData StoryData { get; internal set; } = new();
    [Saved] public PetData PetData { get; internal set; } = new();
    [Saved] public CollectionData CollectionData { get; internal set; } = new();
    [Saved] public ActivityData ActivityData { get; internal set; } = new();
    [Saved] public AdsData AdsData { get; internal set; } = new();
    [Saved] public CdData CdData { get; internal set; } = new();
    [Saved] public LeaderBoardData LeaderBoardData { get; internal set; } = new();
    [Saved] public MailData MailData { get; internal set; } = new();
    [Saved] public StoreData StoreData { get; internal set; } = new();
    [Saved] public AccumulatedRechargeData AccumulatedRechargeData { get; internal set; } = new();
    [Saved] public StoreOverSeaData StoreOverSeaData { get; set; } = new();
    [Saved] public CloudSaveData CloudSaveData { get; internal set; } = new();
    [Saved] public CdKeyData CdKeyData { get; internal set; } = new();
    [Saved] public OpeningData OpeningData { get; } = new();
    /// <summary>The kinds of money and materials of which he has been told what they are for.</summary>
    [Saved] public HashSet<string> Explained { get; } = [];

    [Saved] public Guid CurrentHeroGuid { get; set; }
    public const int DoublesPerDay = 5;
    /// <summary>Double coins that are left today.</summary>
    [Saved] public int DoubleCoinCount { get; set; }
    public void UseDoubleCoin() => DoubleCoinCount--;
    /// <summary>Tickets that came today.</summary>
    [Saved] public int RefreshTicketGetCount { get; set; }
    [Saved] public int RebornTicketGetCount { get; set; }
    [Saved] public int DoubleCoinTicketGetCount { get; set; }
    [Saved] public int RefreshTicketUseCount { get; set; }
    [Saved] public int RebornTicketUseCount { get; set; }
    [Saved] public bool NoviceSupportReward { get; set; }
    [Saved] public HashSet<Guid> AllowTrialHeroHashSet { get; set; } = [];
    [Saved] public BattleResult LastBattleResult { get; set; }
    /// <summary>The kind of creature that felled the hero in the last battle; none when he won, or something else did.</summary>
    [Saved] public Guid LastFoe { get; set; }
    [Saved] public DateTime LastSaveTime { get; set; }
    [Saved] internal bool NeedDo3To4Again { get; set; }
    [Saved] public bool Ban { get; set; }
    [Saved] public bool HasEnterEndlessMode { get; set; }

    // Lessons that have been taken.
    public bool IsCompleteBeginnerTutorial { get => m_IsCompleteBeginnerTutorial; set => m_IsCompleteBeginnerTutorial = value; }
    [Saved] public bool IsCompletePlayIndependently { get; set; }
    public bool IsCompleteMaterialBoxTutorial { get => m_IsCompleteMaterialBoxTutorial; set => m_IsCompleteMaterialBoxTutorial = value; }
    public bool IsCompleteGlobalEnhancementTutorial { get => m_IsCompleteGlobalEnhancementTutorial; set => m_IsCompleteGlobalEnhancementTutorial = value; }

    [Saved] public DateTime NextResetTime { get; set; }
    [Saved] public DateTime NextWeekResetTime { get; set; }
    [Saved] public DateTime NextResetMonthTime { get; set; }

    /// <summary>The record of a place on the map, or of the night of a festival.</summary>
    public MapItemData? FindPlace(Guid map) => MapData.GetMapItemData(map) ?? ActivityData.FindNight(map)?.Place;

    public bool IsPassTheFirstLevel => MapData.GetMapItemData(firstMap)?.UnlockMode.HasFlag(MapMode.Normal) == true;
    public bool UnlockChaoticSpace => MapData.MapItemList.Exists(static map => map.UnlockMode.HasFlag(MapMode.Nightmare));
    public int GlobalEnhancementLevel => Enum.GetValues<GlobalEnhancementType>().Sum(GlobalEnhancementData.GetTotalLevel);

    /// <summary>The chosen hero if he is owned and known here, else the first of all.</summary>
    public Guid CurrentHeroGuidWithUnlock => HeroData.GetHeroItemData(CurrentHeroGuid) != null && Content.Heroes.Find(CurrentHeroGuid) != null
        ? CurrentHeroGuid : Content.Heroes.Values[0].Guid;

    /// <summary>Who goes out, be it for one night only.</summary>
    public HeroConfig? CurrentHero => Content.Heroes.Find(CurrentHeroGuid) ?? Content.Heroes.Values[0];
    /// <summary>Whoever was here on trial goes once his night is over, and so does a hero whom the game has no longer.</summary>
    public void SeeGuestOff()
    {
        if (!AllowTrialHeroHashSet.Contains(CurrentHeroGuid))
            CurrentHeroGuid = CurrentHeroGuidWithUnlock;
    }

    /// <summary>The coat that he wears.</summary>
    public HeroSkinConfig? CurrentHeroSkin => CurrentHero?.FindSkin(CurrentHeroSkinGuid);

    public Guid CurrentHeroSkinGuid => HeroData.GetHeroItemData(CurrentHeroGuid)?.SkinGuid
        ?? Content.Heroes.Find(CurrentHeroGuid)?.HeroSkinConfigs.FirstOrDefault()?.Guid ?? Guid.Empty;

    /// <summary>A player who starts now, and has been taught: <see cref="BeginLessons"/> is for whoever hasn't.</summary>
    public static Account CreateNew(Version game)
    {
        string id = Guid.NewGuid().ToString();
        Account account = Begin(new Account
        {
            UserId = id,
            AntiAddictionUserId = id,
            CreateAccountVersion = game,
            CurrentHeroGuid = Content.Heroes.Values[0].Guid,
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

    /// <summary>Updates a save that comes from the first edition. This game asks for none, so nothing in it calls this.</summary>
    public static void UpgradeAccountDataLogic(Account account, int oldVersion) => FirstEdition.Upgrade(account, oldVersion);

    void CompleteLessons() => m_IsCompleteBeginnerTutorial = m_IsCompleteFirstMeetBarInside =
        m_IsCompleteDailyTaskTutorial = m_IsCompleteHeroManageTutorial = m_IsCompleteWeaponManageTutorial =
        m_IsCompleteAirDropTutorial = m_IsCompleteSupplyBoxTutorial = m_IsCompleteMaterialBoxTutorial =
        m_IsCompleteGlobalEnhancementTutorial = m_IsCompletePetTutorial = true;

    /// <summary>Who wears nothing gets his first look.</summary>
    public void CheckHeroSkin()
    {
        foreach (HeroItemData hero in HeroData.HeroItemList.Where(static hero => hero.SkinGuid == Guid.Empty))
            hero.SetSkin(Content.Heroes.Find(hero.Guid)?.HeroSkinConfigs.FirstOrDefault()?.Guid ?? Guid.Empty);
    }

    /// <summary>
    /// Everything a player does is counted here, under the keys that tasks, achievements and statistics know. What was done
    /// under the effect of a drink doesn't count for all of them.
    /// </summary>
    public void AddTaskProgress(string key, int progress, bool liquorOrNot = false)
    {
        DailyTaskData.AddProgress(key, progress, liquorOrNot);
        AchievementData.AddProgress(key, progress, liquorOrNot);
        StatisticsData.AddProgress(key, progress, liquorOrNot);
        NoviceTaskData.AddProgress(key, progress, liquorOrNot);
        DailyTaskOverSeaData.AddProgress(key, progress, liquorOrNot);
        WeeklyTaskOverSeaData.AddProgress(key, progress, liquorOrNot);
        NoviceGuidanceTaskData.AddProgress(key, progress, liquorOrNot);
        foreach (PassOverSeaData pass in ActivityData.OpenPasses)
            pass.AddProgress(key, progress, liquorOrNot);
    }

    /// <summary>How a board shows the player, with "-" for whatever it doesn't know. Who isn't on it sees what he sent.</summary>
    public (string Score, string Rank) GetLeaderBoardScoreAndRank(string name)
    {
        const string Unknown = "-";
        List<LeaderBoardItemData> entries = LeaderBoardData.LeaderBoardItemDataDic.GetValueOrDefault(name) ?? [];
        int place = entries.FindIndex(entry => entry.UserId == UserId);
        string score = place >= 0 ? entries[place].Score ?? Unknown
            : LeaderBoardData.TryGetSelfUploadData(name, out LeaderBoardUploadData? sent) && sent.UserId == UserId
            ? sent.Score.ToString(CultureInfo.InvariantCulture) : Unknown;
        if (LeaderBoardData.CurrentLeaderBoardTypeDataList.Find(board => board.Name == name) is { } open)
            score = Scores.ConvertToStandardScore(open.Type, score);
        return (score, place >= 0 ? $"{place + 1}" : Unknown);
    }
}
