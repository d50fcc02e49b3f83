namespace Vornhald.Battle.Director;

/// <summary>
/// Everything needed to go on with a battle after the game was closed. It is saved at the start and after each round,
/// and invalid once the battle is settled. The members are written in this order.
/// </summary>
[Serializable]
public sealed class BattleSnapshot
{
    public bool m_IsValid;
    public DateTime m_StartDateTime;
    public Guid m_HeroGuid;
    public Guid m_HeroSkinGuid;
    public Guid m_MapGuid;
    public MapMode m_MapMode;
    public bool m_IsLeaderBoard;
    public MapSpeedMode m_MapSpeedMode;
    /// <summary>Crates bring the carried props in their order instead of at random.</summary>
    public bool m_ControlAirDrop;
    public bool m_DisableDifficult;
    /// <summary>The round to go on with.</summary>
    public int m_EnemyGroupIndex;
    public int m_AsyncEnemyGroupIndex;
    public int m_EndlessLoopRound;
    public int m_TotalEndlessRound;
    public Vector2 m_HeroPos;
    public List<BattleSnapshotWeaponDetail> m_BattleWeaponDetails = [];
    /// <summary>What the hero gained, in its order: it is done again in the new battle.</summary>
    public List<IBattleSnapshotEvent> m_BattleSnapshotEvents = [];
    public List<BattleTreasureChestDetail> m_BattleTreasureChestDetails = [];
    public List<BattlePropDetail> m_BattlePropDetails = [];
    public List<Guid> m_ActivityEnemySpawnList = [];
    public Dictionary<Guid, int> m_MaterialDictionary = [];
    public List<Guid>? m_CollectionList;
    public int m_EndlessWeaponCount;
    public List<Guid>? m_StagePets;
    public float m_Coin;
    public int m_ActivityCoin;
    public int m_Level;
    public float m_Time;
    public float m_Hp;
    public float m_MaxHp;
    public float m_TotalHit;
    public float m_PetAddLucky;
    public int m_ReviveCount;
    public int m_TreasureChestCount;
    /// <summary>What systems put in for themselves, by their class.</summary>
    public Dictionary<Type, Queue<object>> m_TypeStoreObjectQueue = [];
    public Guid m_SelectTimeLimitedReinforcement;
    public float m_FanaticismStatusColdDown;
    public float m_FanaticismStatusTotalTime;
    public int m_RefreshWeaponCount;
    public List<RoundData> m_RoundData = [];
    public LiquorData m_LiquorData;
    public int m_Chapter;
    public int m_MapLevel;

    /// <summary>Puts a value away for a system, which takes its values back in the same order.</summary>
    public void Record(IBattleSnapshotReceive receiver, object value)
    {
        if (!m_TypeStoreObjectQueue.TryGetValue(receiver.GetType(), out Queue<object>? values))
            m_TypeStoreObjectQueue[receiver.GetType()] = values = new Queue<object>();
        values.Enqueue(value);
    }

    /// <summary>The next value; false when there is none, so that the system keeps its own.</summary>
    public bool TryReceive<T>(IBattleSnapshotReceive receiver, ref T value)
    {
        if (!m_TypeStoreObjectQueue.TryGetValue(receiver.GetType(), out Queue<object>? values)
            || !values.TryDequeue(out object? stored))
            return false;
        value = (T)stored;
        return true;
    }

    public void ClearRecord(IBattleSnapshotReceive receiver) => m_TypeStoreObjectQueue.Remove(receiver.GetType());
}

/// <summary>A system of the battle that has something to remember.</summary>
public interface IBattleSnapshotReceive
{
    void RecordBattleSnapshot(BattleSnapshot snapshot);
    void ReceiveBattleSnapshot(BattleSnapshot snapshot);
}
