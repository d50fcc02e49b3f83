namespace Vornhald.Battle.Director;

/// <summary>
/// Everything needed to go on with a battle after the game was closed. It is saved at the start and after each round,
/// and invalid once the battle is settled.
/// </summary>
[SavedAs("Vornhald.BattleSnapshot")]
public sealed class BattleSnapshot
{
    public const string FileName = "BattleSnapshot";

    public bool m_IsValid;
    public DateTime m_StartDateTime;
    public Guid m_HeroGuid;
    public Guid m_HeroSkinGuid;
    public Guid m_MapGuid;
    public MapMode m_MapMode;
    public MapSpeedMode m_MapSpeedMode;
    /// <summary>A battle for the leader board, whose player may choose its rules.</summary>
    public bool m_IsLeaderBoard;
    /// <summary>Crates bring the carried props in their order instead of at random.</summary>
    public bool m_ControlAirDrop;
    /// <summary>The map is as hard as it is by itself.</summary>
    public bool m_DisableDifficult;
    /// <summary>The round to go on with.</summary>
    public int m_EnemyGroupIndex;
    public int m_AsyncEnemyGroupIndex;
    public int m_EndlessLoopRound;
    public int m_TotalEndlessRound;
    public float m_Time;
    public Guid m_SelectTimeLimitedReinforcement;

    public (float X, float Y) m_HeroPos;
    public float m_Hp;
    public float m_TotalHit;
    public int m_ReviveCount;
    public int m_RefreshWeaponCount;
    public float m_FanaticismStatusColdDown;
    public float m_FanaticismStatusTotalTime;

    public int m_Level;
    public float m_Exp;
    public float m_TotalExp;
    public float m_Coin;
    public int m_ActivityCoin;
    public int m_TreasureChestCount;
    public bool m_HasCd;
    /// <summary>How often the hero fell.</summary>
    public int m_DeadCount;
    /// <summary>Things of stories that he found.</summary>
    public List<Guid> m_CollectionList = [];
    /// <summary>Endless runs sell room for more.</summary>
    public int m_MaxWeaponCount;
    /// <summary>In the order of the hero's slots.</summary>
    public List<BattleSnapshotWeaponDetail> m_BattleWeaponDetails = [];
    public Dictionary<Guid, int> m_MaterialDictionary = [];
    /// <summary>The pets that have come, and the luck that one of them has brought so far.</summary>
    public List<Guid> m_StagePets = [];
    public float m_PetAddLucky;

    /// <summary>The curses of an endless run, what wards them off, and the chance of the next.</summary>
    public List<Guid> m_CurseEntryConfigs = [], m_ProtectiveCurseEntryConfigs = [];
    public int m_ProtectiveCurseCnt;
    public Guid m_CarryProtective;
    public List<PartType> m_ProtectiveBlessCounteract = [];
    public float m_CurTriggerProbability;
    /// <summary>The hero's cards of fate, and the seconds that they last.</summary>
    public List<Guid> m_FateCardEntryGuids = [];
    public float m_FateCardTime;

    /// <summary>His bet with the store of an endless run, and what he has bought there.</summary>
    public bool m_HasSignHuntingContract;
    public int m_SignedHuntingContractCount;
    public int m_SingContractCoin;
    public Dictionary<Guid, int> m_EndLessStorePropLimit = [];

    public float m_TotalDamage;
    public int m_KillCount;
    /// <summary>By the kind's place in the list of all kinds.</summary>
    public Dictionary<int, int> m_KillTypes = [];

    public List<BattleTreasureChestDetail> m_BattleTreasureChestDetails = [];
    /// <summary>Props that crates will bring, that the hero has taken, and that lie about.</summary>
    public List<(Guid Prop, AirDropFrom From)> m_WaitingProps = [], m_UsedProps = [];
    public List<((Guid Prop, AirDropFrom From) Content, float X, float Y)> m_LyingProps = [];
    /// <summary>One for each save.</summary>
    public List<RoundData> m_RoundData = [];
}
