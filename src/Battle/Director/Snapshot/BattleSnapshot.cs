using System.Diagnostics.CodeAnalysis;

namespace Vornhald.Battle.Director;

/// <summary>
/// The only book of a night: everything needed to go on with it after the game was closed, and to count it when it is over.
/// Nothing else leaves a battle. It is saved after each round and whenever something has happened that can't be done again,
/// and invalid once the night has been counted. What the hero has taken is a list of events, which happen again when he goes on.
/// </summary>
[SavedAs("Vornhald.BattleSnapshot")]
public sealed partial class BattleSnapshot
{
    public const string FileName = "BattleSnapshot";

    // The file keeps this order.
    public bool m_IsValid;
    public DateTime m_StartDateTime;
    public Guid m_HeroGuid;
    public Guid m_HeroSkinGuid;
    public Guid m_MapGuid;
    public MapMode m_MapMode;
    /// <summary>A battle for the leader board, whose player may choose its rules.</summary>
    public bool m_IsLeaderBoard;
    public MapSpeedMode m_MapSpeedMode;
    /// <summary>Crates bring the carried props in their order instead of at random.</summary>
    public bool m_ControlAirDrop;
    /// <summary>The map is as hard as it is by itself.</summary>
    public bool m_DisableDifficult;
    /// <summary>The round to go on with.</summary>
    public int m_EnemyGroupIndex;
    public int m_AsyncEnemyGroupIndex;
    public int m_EndlessLoopRound;
    public int m_TotalEndlessRound;
    public Vector2 m_HeroPos;
    /// <summary>What each slot holds now.</summary>
    public List<BattleSnapshotWeaponDetail> m_BattleWeaponDetails = [];
    public List<IBattleSnapshotEvent> m_BattleSnapshotEvents = [];
    public List<BattleTreasureChestDetail> m_BattleTreasureChestDetails = [];
    public List<BattlePropDetail> m_BattlePropDetails = [];
    /// <summary>Festivals that send creatures of their own.</summary>
    public List<Guid> m_ActivityEnemySpawnList = [];
    public Dictionary<Guid, int> m_MaterialDictionary = [];
    /// <summary>Things of stories that were found.</summary>
    public List<Guid> m_CollectionList = [];
    /// <summary>Slots for weapons in an endless run.</summary>
    public int m_EndlessWeaponCount;
    public List<Guid> m_StagePets = [];
    public float m_Coin;
    public int m_ActivityCoin;
    public int m_Level;
    public float m_Time;
    public float m_Hp;
    public float m_MaxHp;
    public float m_TotalHit;
    /// <summary>What a pet has added to the hero's luck.</summary>
    public float m_PetAddLucky;
    public int m_ReviveCount;
    public int m_TreasureChestCount;
    /// <summary>What systems of the battle have left, by their class.</summary>
    public Dictionary<Type, Queue<object>> m_TypeStoreObjectQueue = [];
    public Guid m_SelectTimeLimitedReinforcement;
    public float m_FanaticismStatusColdDown;
    public float m_FanaticismStatusTotalTime;
    public int m_RefreshWeaponCount;
    public List<BartendPossessEffectData> m_LiquorPossessEffectData = [];
    /// <summary>An entry for each time that the night was saved.</summary>
    public List<RoundData> m_RoundData = [];
    public LiquorData m_LiquorData;
    /// <summary>Always 0: it stands for stages that are part of a story, and there are none.</summary>
    public int m_Chapter;
    public int m_MapLevel;
    /// <summary>What the player has brought. Nights of an older game have none, and get one when they go on.</summary>
    public Loadout? m_Loadout;
    /// <summary>How often this night has been saved.</summary>
    public int m_Number;
    /// <summary>Whether nobody fights any more, though nobody may have counted it yet. A fallen hero may still get up.</summary>
    public bool m_IsOver;
    public BattleResult m_Result;
    public NightDeeds m_Deeds = new();
    /// <summary>
    /// Seconds until the end of a run, or until the boss who ends the night comes; how long he takes nobody knows. 0 for a night
    /// without end.
    /// </summary>
    public float SecondsLeft(MapConfig? map) => map is ParkourMapConfig run ? Math.Max(0, run.VictoryTime - m_RunTimer)
        : m_MapMode == MapMode.Endless || map?.GetEnemyGroupConfigAsset(m_MapMode) is not { } waves ? 0
        : Math.Max(0, waves.EnemyGroupConfigs.SkipLast(1).Skip(m_EnemyGroupIndex).Sum(static round => round.MaxTime) - m_RoundTime);

    /// <summary>How often he may still get up, and for what.</summary>
    public MechanicsData m_Rules;
    /// <summary>How far a run up the lane has come, in seconds, and how far the chaser is behind.</summary>
    public float m_RunTimer, m_RunLead;
    /// <summary>Battle time that has passed of the round to go on with; 0 when it begins.</summary>
    public float m_RoundTime;
    public List<GreatCreature> m_GreatCreatures = [];
    /// <summary>Bosses of an endless run whose stores he hasn't left yet.</summary>
    public List<FelledBoss> m_FelledBosses = [];
    /// <summary>Whether he had taken nothing yet of what a new level or a chest offered him.</summary>
    public bool m_IsChoosing;
    /// <summary>Levels, chests and stores that are behind him, whatever he took there.</summary>
    public int m_Choices;
    /// <summary>Hit points that he has borrowed.</summary>
    public float m_TmpHp;
    /// <summary>Air that he lacked, where it is thin, and the seconds for which his last reserve would have lasted.</summary>
    public float m_LostAir, m_SpareAir;
    /// <summary>Seconds left of a frenzy, and the hit points that he had in it.</summary>
    public float m_Frenzy, m_FrenzyHp;
    /// <summary>Healing that goes on: hit points a second, and for how long.</summary>
    public List<Vector2> m_Healing = [];
    /// <summary>What his shields could still take, all together.</summary>
    public float m_Shields;
    /// <summary>What else <see cref="GoesOnAttribute"/> marks on the hero, and on his pets in their order.</summary>
    public Dictionary<string, object>? m_HeroValues;
    public List<Dictionary<string, object>> m_PetValues = [];
    public List<CrowdOfKind> m_Crowds = [];
    /// <summary>Battle time that has passed of the group beside the rounds.</summary>
    public float m_AsyncTime;
    public List<PropAtWork> m_PropsAtWork = [];
    /// <summary>Where there lies what heals, what draws all gems to him, and a record for the hall.</summary>
    public List<Vector2> m_Heals = [], m_Magnets = [], m_Records = [];
    /// <summary>When he had last something to choose.</summary>
    public float m_LastChoice;
    /// <summary>The last round that has offered to gather all gems.</summary>
    public int m_MagnetRound;
    /// <summary>How many times its own worth a gem brought.</summary>
    public float m_GemWorth;
    /// <summary>What is still to come: the number of a <see cref="Thing"/>, and the seconds until then. Older nights don't know it.</summary>
    public List<Vector2>? m_ThingsOfRound;
    /// <summary>How many have come of each sub-group, of the round and beside it. None in nights of older games.</summary>
    public List<int>? m_Come, m_AsyncCome;
    /// <summary>Seconds until coins come with their guards; 0 in nights of older games.</summary>
    public float m_CoinsIn;

    /// <summary>Whether somebody can go on with it: an older game has saved battles whose systems left nothing.</summary>
    public bool IsComplete => m_TypeStoreObjectQueue.Count > 0;

    /// <summary>Brings one of an older game up to date. When too much has changed, it can't go on, but it is paid.</summary>
    public static void UpgradeBattleSnapshotDataLogic(BattleSnapshot b, int oldVersion)
    {
        const int LastOfOtherRules = 14, LastWithoutFestivals = 11;
        if (oldVersion <= LastOfOtherRules)
            b.m_TypeStoreObjectQueue.Clear();
        if (oldVersion <= LastWithoutFestivals)
            b.m_ActivityEnemySpawnList = [];
        if (b.m_Number == 0)
            b.RecallDeeds();
        if (b.m_Deeds.Stake > 0 && b.m_FelledBosses.Exists(static boss => !boss.m_IsSmall)) // older games paid a won bet in the store, where he may not go
            (b.m_Coin, b.m_Deeds.Stake) = (2 * b.m_Coin + b.m_Deeds.Stake, 0);
    }

    /// <summary>Older games kept them only where the systems of the battle leave their values.</summary>
    void RecallDeeds()
    {
        if (Left(typeof(NightLedger)) is [int kills, int deaths, Dictionary<int, int> kinds])
            (m_Deeds.Kills, m_Deeds.Deaths, m_Deeds.KilledKinds) = (kills, deaths, new(kinds));
        if (Left(typeof(Crates)) is [_, _, List<AirDropData> used])
            m_Deeds.UsedProps = used;

        object[] Left(Type system) => m_TypeStoreObjectQueue.GetValueOrDefault(system)?.ToArray() ?? [];
    }
}

// This part notes what the hero takes, as it happens.
public sealed partial class BattleSnapshot
{
    BattleSnapshotWeaponDetail? Slot(int index) => m_BattleWeaponDetails.Find(detail => detail.m_Index == index);

    /// <summary>Puts his weapons together for those who only want to see what he has.</summary>
    public List<WeaponDetail> ShowWeapons(MapConfig? map)
    {
        var weapons = new List<WeaponDetail>();
        m_BattleSnapshotEvents.ForEach(gain => gain.Show(weapons));
        return [.. weapons.OrderBy(static weapon => weapon.Index).Take(map is ParkourMapConfig ? 1 : int.MaxValue)];
    }

    /// <summary>The weapon that he came with is there again by itself.</summary>
    public void AddWeapon(Guid weaponGuid, bool isDefault, int index)
    {
        bool isKnown = Slot(index) != null;
        if (isKnown && isDefault)
            return;
        if (!isKnown)
            m_BattleWeaponDetails.Add(new() { m_IsDefault = isDefault, m_Index = index, m_WeaponGuid = weaponGuid });
        m_BattleSnapshotEvents.Add(new BattleSnapshotGetWeapon { m_IsDefault = isDefault, m_Index = index, m_WeaponGuid = weaponGuid });
    }

    public void AddPart(int weaponIndex, Guid weaponGuid, WeaponPart weaponPart) => m_BattleSnapshotEvents.Add(
        new BattleSnapshotWeaponPart { m_WeaponIndex = weaponIndex, m_WeaponGuid = weaponGuid, m_PartGuid = weaponPart.PartConfig.Guid });

    public void AddBless(int weaponIndex, Guid weaponGuid, BlessPart blessPart) => m_BattleSnapshotEvents.Add(new BattleSnapshotBlessPart
    {
        m_WeaponIndex = weaponIndex, m_WeaponGuid = weaponGuid, m_BlessGuid = blessPart.AttributeEntryConfig.Guid, m_PartType = blessPart.Type,
    });

    public void EvoWeapon(int weaponIndex, Guid weaponGuid, WeaponEvoType weaponEvoType)
    {
        if (Slot(weaponIndex) is { } slot)
            slot.m_WeaponEvoType = weaponEvoType;
        m_BattleSnapshotEvents.Add(new BattleSnapshotEvoWeapon { m_WeaponIndex = weaponIndex, m_WeaponGuid = weaponGuid, m_WeaponEvoType = weaponEvoType });
    }

    public void SyncWeaponDetail(int weaponIndex, int killCount, float weaponTime)
    {
        if (Slot(weaponIndex) is { } slot)
            (slot.m_KillCount, slot.m_WeaponTime) = (killCount, weaponTime);
    }

    /// <summary>Takes a weapon out of the night, with everything that was on it.</summary>
    public void RemoveWeapon(int weaponIndex)
    {
        m_BattleWeaponDetails.RemoveAll(detail => detail.m_Index == weaponIndex);
        m_BattleSnapshotEvents.RemoveAll(gain => gain.WeaponIndex == weaponIndex);
    }
}

// This part keeps what systems of the battle leave, and gives it back in the same order.
public sealed partial class BattleSnapshot
{
    public void Record(IBattleSnapshotReceive receive, object value)
    {
        if (!m_TypeStoreObjectQueue.TryGetValue(receive.GetType(), out Queue<object>? values))
            m_TypeStoreObjectQueue[receive.GetType()] = values = [];
        values.Enqueue(value);
    }

    /// <summary>Takes the system's next value. False when there is none, or one of another type than it asks for.</summary>
    public bool TryReceive<T>(IBattleSnapshotReceive receive, [MaybeNullWhen(false)] out T value)
    {
        object? left = null;
        m_TypeStoreObjectQueue.GetValueOrDefault(receive.GetType())?.TryDequeue(out left);
        value = default;
        if (left is not T wanted)
            return false;
        value = wanted;
        return true;
    }

    /// <summary>Takes the system's next value; without one, it keeps what it has.</summary>
    public T Receive<T>(IBattleSnapshotReceive receive, T otherwise) => TryReceive(receive, out T? value) ? value! : otherwise;

    public void ClearRecord(IBattleSnapshotReceive receive) => m_TypeStoreObjectQueue.GetValueOrDefault(receive.GetType())?.Clear();
}
