/*
 * Saves a running battle and puts it back. SaveBattleSnapshot copies the state of the director,
 * the hero and the systems in the battle's frame into Snapshot, adds a row of round data and hands
 * it to the loader. Restore goes the other way, and its order matters: gains and pets come before
 * the hero's own values, so that the saved ones have the last word. InvalidateSnapshot closes a
 * saved battle so that it no longer counts as one to resume.
 */
namespace Vornhald.Battle.Director;

// An interrupted battle can go on.
public sealed partial class EnemySpawnComponent
{
    /// <summary>Of the running battle, as it was last saved.</summary>
    public BattleSnapshot? Snapshot { get; private set; }

    /// <summary>
    /// These are looked up in the battle's frame at each use, so no system is kept here beyond its
    /// frame.
    /// </summary>
    static OuterSystem.PropsSystem? Ground => Battle.Frame.Find<OuterSystem.PropsSystem>();
    static OuterSystem.AirDropSystem Crates => Battle.Frame.Find<OuterSystem.AirDropSystem>()!;
    /// <summary>
    /// Two systems share this type name: this one holds the kills, the one in OuterSystem how often
    /// the hero fell.
    /// </summary>
    static LevelStatisticsSystem Statistics => Battle.Frame.Find<LevelStatisticsSystem>()!;
    static OuterSystem.LevelStatisticsSystem Report => Battle.Frame.Find<OuterSystem.LevelStatisticsSystem>()!;
    static DamageSystem Damage => Battle.Frame.Find<DamageSystem>()!;

    /// <summary>
    /// Sets only what identifies the battle; its progress is filled in by SaveBattleSnapshot. It is
    /// valid at once, but without round data InvalidateSnapshot passes over it.
    /// </summary>
    static BattleSnapshot NewSnapshot(Guid hero, Guid skin, MapConfig map, MapMode mode) => new()
    {
        m_IsValid = true, m_StartDateTime = DateTime.UtcNow, m_HeroGuid = hero, m_HeroSkinGuid = skin, m_MapGuid = map.Guid, m_MapMode = mode,
    };

    /// <summary>Writes down how the battle stands. The first battle of a new player isn't worth it.</summary>
    public void SaveBattleSnapshot(bool first = false)
    {
        if (Snapshot is not { } snapshot || !Account.Instance.IsCompleteBeginnerTutorial)
            return;
        // The round to resume with is the one after the current: a save in round 3 stores 4. The
        // first save, or one before the start, stores 0.
        snapshot.m_EnemyGroupIndex = Start && !first ? Round + 1 : 0;
        snapshot.m_AsyncEnemyGroupIndex = AsyncRound;
        (snapshot.m_EndlessLoopRound, snapshot.m_TotalEndlessRound, snapshot.m_Time) = (EndlessLoopRound, TotalEndlessRound, Time);
        snapshot.m_SelectTimeLimitedReinforcement = SelectTimeLimitedReinforcementConfig?.Guid ?? Guid.Empty;
        snapshot.m_MaterialDictionary = MaterialDictionary;
        RecordHero(snapshot);
        Gains.Record(snapshot);
        (snapshot.m_TotalDamage, snapshot.m_KillCount, snapshot.m_KillTypes) =
            (Damage.TotalDamage, Statistics.KillEnemyCnt, Statistics.KillEnemyTypeDic);
        (snapshot.m_DeadCount, snapshot.m_CollectionList) = (Report.DeadCount, Ground!.CollectionList);
        snapshot.m_BattleTreasureChestDetails = Ground.GetAllTreasureChest();
        Crates.Record(snapshot);
        Battle.Get<StagePets>().Record(World, snapshot);
        // Must be added before the loader gets the snapshot, or the row would miss this save.
        // InvalidateSnapshot also takes a row as the sign that a save was made.
        snapshot.m_RoundData.Add(new RoundData
        {
            Round = IsEndless ? TotalEndlessRound : Round, Coin = Gains.Coin, KillCount = Statistics.KillEnemyCnt, Time = Time,
        });
        loader.SaveSnapshot(snapshot);
    }

    static void RecordHero(BattleSnapshot snapshot)
    {
        snapshot.m_HeroPos = (PlayerPos.X, PlayerPos.Y);
        snapshot.m_Hp = World.Get<HPData>(Hero).Hp.CurrentValue;
        snapshot.m_TotalHit = World.Get<DefenseData>(Hero).TotalHit;
        MechanicsData rules = World.Get<MechanicsData>(Hero);
        (snapshot.m_ReviveCount, snapshot.m_RefreshWeaponCount) = (rules.ReviveCount, rules.RefreshWeaponCount);
        FanaticismData frenzy = World.Get<FanaticismData>(Hero);
        (snapshot.m_FanaticismStatusColdDown, snapshot.m_FanaticismStatusTotalTime) = (frenzy.ColdDownTimer, frenzy.FanaticismTotalTimer);
    }

    /// <summary>Puts the battle back to where it was saved. The waves go on from there by themselves.</summary>
    void Restore(BattleSnapshot snapshot)
    {
        (EndlessLoopRound, TotalEndlessRound, Time) = (snapshot.m_EndlessLoopRound, snapshot.m_TotalEndlessRound, snapshot.m_Time);
        // Only the Guid was saved, so the config is looked up again; without its database the
        // selection becomes null.
        SelectTimeLimitedReinforcementConfig = Database.Get<TimeLimitedReinforcementDatabase>()?.Find(snapshot.m_SelectTimeLimitedReinforcement);
        MaterialDictionary = snapshot.m_MaterialDictionary;
        // A resumed battle sets the hero free here, as the entrance does in a new one.
        World.Remove<Disabled>(Hero);
        Gains.Receive(snapshot); // first, as blessings and pets change what the hero can stand
        PetFactory.Receive(Battle, snapshot);
        BeginReinforcement();
        // After the gains, pets and reinforcement, so that the saved hit points and counters
        // replace whatever those steps changed.
        RestoreHero(snapshot);
        (Damage.TotalDamage, Statistics.KillEnemyCnt, Statistics.KillEnemyTypeDic) =
            (snapshot.m_TotalDamage, snapshot.m_KillCount, snapshot.m_KillTypes);
        (Report.DeadCount, Ground!.CollectionList) = (snapshot.m_DeadCount, snapshot.m_CollectionList);
        foreach (BattleTreasureChestDetail chest in snapshot.m_BattleTreasureChestDetails)
            GenerateTreasureChest(new Vector2(chest.m_Pos.X, chest.m_Pos.Y), chest.m_Rarity);
        Crates.Receive(snapshot);
        // Goes straight to the size at which the entrance's zoom would end.
        camera.Size = CameraSize + LiquorData.AddCameraRigVirtualCameraLen;
    }

    static void RestoreHero(BattleSnapshot snapshot)
    {
        var place = new Vector2(snapshot.m_HeroPos.X, snapshot.m_HeroPos.Y);
        // Both the entity and the control component get the place, so that they agree on where he
        // stands.
        World.Get<Translation>(Hero).XY = Services.CenterControlComponent.PlayerPosProp = place;
        // He comes back with at least 1 hit point: a saved 0 becomes 1, while 35 stays 35.
        World.Get<HPData>(Hero).Hp.CurrentValue = Math.Max(1, snapshot.m_Hp);
        World.Get<DefenseData>(Hero).TotalHit = snapshot.m_TotalHit;
        // Taken by ref, as the values are written: without it they would land in a local copy and
        // the hero would keep his old ones. RecordHero only reads, so it needs no ref.
        ref MechanicsData rules = ref World.Get<MechanicsData>(Hero);
        (rules.ReviveCount, rules.RefreshWeaponCount) = (snapshot.m_ReviveCount, snapshot.m_RefreshWeaponCount);
        ref FanaticismData frenzy = ref World.Get<FanaticismData>(Hero);
        (frenzy.ColdDownTimer, frenzy.FanaticismTotalTimer) = (snapshot.m_FanaticismStatusColdDown, snapshot.m_FanaticismStatusTotalTime);
    }

    /// <summary>There is nothing to go on with any more.</summary>
    void InvalidateSnapshot()
    {
        // Nothing is written for a battle that was not saved yet, or that is invalid already, so a
        // second call does nothing.
        if (Snapshot is not { m_IsValid: true, m_RoundData.Count: > 0 } snapshot)
            return;
        snapshot.m_IsValid = false;
        loader.SaveSnapshot(snapshot);
    }
}
