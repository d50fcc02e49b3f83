namespace Vornhald.Battle.Director;

// An interrupted battle can go on.
public sealed partial class EnemySpawnComponent
{
    /// <summary>Of the running battle, as it was last saved.</summary>
    public BattleSnapshot? Snapshot { get; private set; }

    public bool DisableDifficult => Snapshot is { m_DisableDifficult: true };

    /// <summary>None until the hero of an interrupted battle has back what he had.</summary>
    public BattleSnapshot? Recording { get; private set; }

    static OuterSystem.PropsSystem? Ground => Battle.Frame.Find<OuterSystem.PropsSystem>();
    static OuterSystem.AirDropSystem Crates => Battle.Frame.Find<OuterSystem.AirDropSystem>()!;

    BattleSnapshot NewSnapshot(Guid hero, Guid skin, MapConfig map, MapMode mode) => new()
    {
        m_IsValid = true, m_StartDateTime = loader.Now, m_HeroGuid = hero, m_HeroSkinGuid = skin, m_MapGuid = map.Guid, m_MapMode = mode,
        m_IsLeaderBoard = Ranked != null, m_ControlAirDrop = Ranked?.ControlAirDrop == true, m_DisableDifficult = Ranked?.DisableDifficult == true,
    };

    /// <summary>Set before a night that boards count, which takes it along.</summary>
    public RankedNight? Ranked { get; set; }

    /// <summary>Writes down how the battle stands after a round, and before the first one.</summary>
    public void SaveBattleSnapshot(bool first = false)
    {
        if (Snapshot is not { } snapshot)
            return;
        Record(snapshot, Start && !first ? Round + 1 : 0, roundTime: 0);
        snapshot.m_RoundData.Add(new RoundData { Round = IsEndless ? TotalEndlessRound : Round, Coin = Gains.Coin, KillCount = snapshot.m_Deeds.Kills, Time = Time });
        Save(snapshot);
    }

    /// <summary>
    /// The night is over, and that is written down before anybody sees it: whenever the game ends now, won is won and fallen
    /// is fallen. False when it has been counted already.
    /// </summary>
    public bool WriteEnd(BattleResult result)
    {
        if (Snapshot is not { m_IsValid: true } snapshot)
            return false;
        if (!snapshot.m_IsOver)
            (snapshot.m_IsOver, snapshot.m_Result) = (true, result);
        Record(snapshot, Round, roundTime);
        Save(snapshot);
        return true;
    }

    /// <summary>The first battle of a new player isn't worth a file.</summary>
    void Save(BattleSnapshot snapshot)
    {
        lastSave = Time;
        snapshot.m_Number++;
        if (snapshot.m_Loadout!.IsTaught)
            loader.SaveSnapshot(snapshot);
    }

    void Record(BattleSnapshot snapshot, int round, float roundTime)
    {
        (snapshot.m_EnemyGroupIndex, snapshot.m_RoundTime) = (round, roundTime);
        (snapshot.m_GreatCreatures, snapshot.m_FelledBosses) = (RecordGreat(), [.. felledBosses]);
        snapshot.m_AsyncEnemyGroupIndex = AsyncRound;
        (snapshot.m_EndlessLoopRound, snapshot.m_TotalEndlessRound, snapshot.m_Time) = (EndlessLoopRound, TotalEndlessRound, Time);
        snapshot.m_SelectTimeLimitedReinforcement = SelectTimeLimitedReinforcementConfig?.Guid ?? Guid.Empty;
        (snapshot.m_LiquorPossessEffectData, snapshot.m_LiquorData) = ([.. BartendPossessEffectDatas], LiquorData);
        snapshot.m_MaterialDictionary = MaterialDictionary;
        RecordHero(snapshot);
        (snapshot.m_Coin, snapshot.m_Level, snapshot.m_ActivityCoin) = (Gains.Coin, Gains.Level, Gains.ActivityCoin);
        (snapshot.m_TreasureChestCount, snapshot.m_EndlessWeaponCount) = (Gains.TreasureChestCount, IsEndless ? Gains.MaxWeaponCount : 0);
        (snapshot.m_CollectionList, snapshot.m_BattleTreasureChestDetails) = (Ground!.CollectionList, [.. Ground.GetAllTreasureChest(), .. ChestsInHand]);
        snapshot.m_BattlePropDetails = Crates.GetAllProps();
        (snapshot.m_StagePets, snapshot.m_PetAddLucky) = Battle.Get<StagePets>().Record(World);
        snapshot.m_ActivityEnemySpawnList = ActivityEnemySpawnList.ConvertAll(static guests => guests.Guid);
        foreach (IBattleSnapshotReceive system in Battle.Frame.All<IBattleSnapshotReceive>())
        {
            snapshot.ClearRecord(system);
            system.RecordBattleSnapshot(snapshot);
        }
        RecordDeeds(snapshot.m_Deeds);
    }

    static void RecordDeeds(NightDeeds deeds)
    {
        OuterSystem.LevelStatisticsSystem kills = Battle.Frame.Find<OuterSystem.LevelStatisticsSystem>()!;
        (deeds.Kills, deeds.Deaths, deeds.KilledKinds) = (kills.KillEnemyCount, kills.DeadCount, new(kills.KillEnemyTypeDic));
        deeds.Damage = Battle.Frame.Find<DamageSystem>()!.TotalDamage;
        (deeds.TotalExp, deeds.HasRecord, deeds.UsedProps) = (Gains.TotalExp, Gains.HasCd, Crates.UsedPropList);
        deeds.Stake = Battle.Get<EndlessDeals>().Stake;
        World.TryGet(Hero, out DefenseData defense);
        (deeds.Hits, deeds.Defence) = (defense.Hits, defense.Defense);
        World.TryGet(Hero, out MoveData way);
        (deeds.Way, deeds.LongestStop, deeds.HasRested) = (way.Way, way.MaxStopTime, way.AchievementFlag);
        World.TryGet(Hero, out Player player);
        (deeds.CoinAddition, deeds.PrestigeAddition) = (player.CoinAddition.Value, player.PrestigeAddition.Value);
        deeds.HpRecovery = World.Get<HPData>(Hero).HpRecovery;
        deeds.Foe = !World.TryGet(Hero, out Dead fall) ? Guid.Empty
            : World.TryGet(fall.Killer, out Enemy foe) ? Database.Get<EnemyDatabase>()!.Values[foe.Index].Guid : deeds.Foe; // who may be gone by now
    }

    static void RecordHero(BattleSnapshot snapshot)
    {
        snapshot.m_HeroPos = PlayerPos;
        HPData life = World.Get<HPData>(Hero);
        if (World.Has<FanaticismStatus>(Hero) && !snapshot.m_LiquorData.FanaticismForever) // which leaves his hit points alone
            life.ModifyMaxValue(ratio: true, -FanaticismStatus.Bonus); // a frenzy doesn't outlast the game
        (snapshot.m_Hp, snapshot.m_MaxHp) = (Math.Min(life.Hp.CurrentValue, life.Hp.MaxValue.Value), life.Hp.MaxValue.Value);
        snapshot.m_TotalHit = World.Get<DefenseData>(Hero).TotalHit;
        MechanicsData rules = World.Get<MechanicsData>(Hero);
        (snapshot.m_ReviveCount, snapshot.m_RefreshWeaponCount, snapshot.m_Rules) = (rules.ReviveCount, rules.RefreshWeaponCount, rules);
        if (World.TryGet(Hero, out ParkourState run))
            (snapshot.m_RunTimer, snapshot.m_RunLead) = (run.Timer, run.LeadDistance);
        FanaticismData frenzy = World.Get<FanaticismData>(Hero);
        (snapshot.m_FanaticismStatusColdDown, snapshot.m_FanaticismStatusTotalTime) = (frenzy.ColdDownTimer, frenzy.FanaticismTotalTimer);
    }

    /// <summary>Puts the battle back to where it was saved. The waves go on from there by themselves.</summary>
    void Restore(BattleSnapshot snapshot)
    {
        (EndlessLoopRound, TotalEndlessRound, Time) = (snapshot.m_EndlessLoopRound, snapshot.m_TotalEndlessRound, snapshot.m_Time);
        SelectTimeLimitedReinforcementConfig = Database.Get<TimeLimitedReinforcementDatabase>()?.Find(snapshot.m_SelectTimeLimitedReinforcement);
        MaterialDictionary = snapshot.m_MaterialDictionary;
        World.Remove<Disabled>(Hero);
        if (loader.MapConfig is ParkourMapConfig) // what he picks up there helps him for seconds
            snapshot.m_BattleWeaponDetails.FindAll(static slot => !slot.m_IsDefault).ForEach(slot => snapshot.RemoveWeapon(slot.m_Index));
        foreach (IBattleSnapshotReceive system in Battle.Frame.All<IBattleSnapshotReceive>())
            system.ReceiveBattleSnapshot(snapshot);
        LiquorData = snapshot.m_LiquorData; // what his blessings have changed is in it already
        (Gains.ActivityCoin, Gains.TreasureChestCount) = (snapshot.m_ActivityCoin, snapshot.m_TreasureChestCount);
        if (IsEndless)
            Gains.MaxWeaponCount = snapshot.m_EndlessWeaponCount;
        BeginReinforcement();
        PetFactory.Return(Battle, snapshot.m_StagePets, snapshot.m_PetAddLucky, snapshot.m_HeroPos);
        ActivityEnemySpawnList.RemoveAll(guests => !snapshot.m_ActivityEnemySpawnList.Contains(guests.Guid));
        RestoreHero(snapshot); // last, as blessings change what he can stand
        felledBosses = [.. snapshot.m_FelledBosses];
        Ground!.CollectionList = snapshot.m_CollectionList;
        foreach (BattleTreasureChestDetail chest in snapshot.m_BattleTreasureChestDetails)
            GenerateTreasureChest(new Vector2(chest.m_Pos.X, chest.m_Pos.Y), chest.m_Rarity);
        snapshot.m_BattlePropDetails.ForEach(Crates.PutBack);
        camera.Size = loader.MapConfig is ParkourMapConfig run ? run.CameraDistance : LateSize;
        Recording = snapshot;
    }

    void RestoreHero(BattleSnapshot snapshot)
    {
        World.Get<Translation>(Hero).XY = Services.CenterControlComponent.PlayerPosProp = snapshot.m_HeroPos;
        World.Get<LocalToWorld>(Hero) = LocalToWorld.At(snapshot.m_HeroPos, 1); // else he would pick up what lies where battles begin
        NightDeeds deeds = snapshot.m_Deeds;
        World.Get<MoveData>(Hero) = new MoveData
        {
            LastPos = new Vector3(snapshot.m_HeroPos, 0), // he hasn't walked here
            Way = deeds.Way, TotalMoveX = deeds.Way, MaxStopTime = deeds.LongestStop, AchievementFlag = deeds.HasRested,
        };
        ref HPData life = ref World.Get<HPData>(Hero);
        if (snapshot.m_MaxHp > 0)
            life.Hp.MaxValue.BasicValue *= snapshot.m_MaxHp / life.Hp.MaxValue.Value; // soup and pets have raised it, too
        life.Hp.CurrentValue = snapshot.m_Hp > 0 ? snapshot.m_Hp : 1;
        (World.Get<DefenseData>(Hero).TotalHit, World.Get<DefenseData>(Hero).Hits) = (snapshot.m_TotalHit, deeds.Hits);
        lastTotalHit = snapshot.m_TotalHit; // nobody has touched him now
        if (World.TryGet(Hero, out StillState seat) && seat.Time > 0) // he has sat through some of it already
            World.Get<StillState>(Hero).Time = Math.Max(0, seat.Time - snapshot.m_Time);
        ref MechanicsData rules = ref World.Get<MechanicsData>(Hero);
        (rules.ReviveCount, rules.RefreshWeaponCount) = (snapshot.m_ReviveCount, snapshot.m_RefreshWeaponCount);
        if (World.Has<ParkourState>(Hero) && snapshot.m_RunTimer > 0)
            (World.Get<ParkourState>(Hero).Timer, World.Get<ParkourState>(Hero).LeadDistance) = (snapshot.m_RunTimer, snapshot.m_RunLead);
        ref FanaticismData frenzy = ref World.Get<FanaticismData>(Hero);
        (frenzy.ColdDownTimer, frenzy.FanaticismTotalTimer) = (snapshot.m_FanaticismStatusColdDown, snapshot.m_FanaticismStatusTotalTime);
    }
}
