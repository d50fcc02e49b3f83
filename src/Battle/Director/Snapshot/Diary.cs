namespace Vornhald.Battle.Director;

/// <summary>Writes down how the night stands, so that an interrupted one can go on.</summary>
sealed class Diary(NightCourse night) : NightPart(night)
{
    const float SecondsBetweenSaves = 30;

    /// <summary>The night as it was last saved.</summary>
    public BattleSnapshot? Snapshot { get; private set; }

    /// <summary>The snapshot that learns what the hero takes. There is none until the hero of an interrupted battle has back what he had.</summary>
    public BattleSnapshot? Recording { get; private set; }

    float lastSave;

    /// <summary>A chest that he has picked up.</summary>
    sealed class ClaimedChest(Rarity rarity)
    {
        /// <summary>The chest as he would find it again: smaller when he has had some of it, and none when it is empty.</summary>
        public Rarity? Rest = rarity;
        /// <summary>How often he could still have other weapons shown when it opened. Null while other choices come first.</summary>
        public int? FreeOffers;
    }

    readonly List<ClaimedChest> claimedChests = [];

    GroundLoot Ground => Battle.Frame.Find<GroundLoot>()!;
    Crates Crates => Battle.Frame.Find<Crates>()!;

    public void GoOn(BattleSnapshot snapshot)
    {
        Snapshot = snapshot;
        Night.Loops.Restore(snapshot); // creatures are made for their loop
    }

    public void Begin(Guid hero, Guid skin, MapConfig map, MapMode mode, RankedNight? ranked) => Snapshot = Recording = new BattleSnapshot
    {
        m_IsValid = true, m_StartDateTime = Night.Loader.Now, m_HeroGuid = hero, m_HeroSkinGuid = skin, m_MapGuid = map.Guid, m_MapMode = mode,
        m_IsLeaderBoard = ranked != null, m_ControlAirDrop = ranked?.ControlAirDrop == true, m_DisableDifficult = ranked?.DisableDifficult == true,
    };

    public void Tick()
    {
        if (Night.Time - lastSave >= SecondsBetweenSaves)
            SaveMoment(isRoutine: true);
    }

    /// <summary>
    /// Writes down how it stands in the middle of a round: after what can't be done again, every half minute, and when the
    /// player leaves.
    /// </summary>
    public void SaveMoment(bool isRoutine = false)
    {
        if (!Night.IsRunning || !Night.Rounds.HasBegun || Night.Loops.IsInStore || Snapshot is not { m_IsValid: true, m_IsOver: false } snapshot
            || Recording == null)
            return;
        Record(snapshot, Night.Rounds.Round, Night.Rounds.Passed);
        Save(snapshot, isRoutine);
    }

    /// <summary>Writes down how the battle stands after a round, and before the first one.</summary>
    public void SaveBattleSnapshot(bool first = false)
    {
        if (Snapshot is not { } snapshot)
            return;
        Record(snapshot, Night.IsRunning && !first ? Night.Rounds.Round + 1 : 0, roundTime: 0);
        snapshot.m_RoundData.Add(new RoundData
        {
            Round = Night.IsEndless ? Night.Loops.TotalRounds : Night.Rounds.Round, Coin = Gains.Coin, KillCount = snapshot.m_Deeds.Kills, Time = Night.Time,
        });
        Save(snapshot, isRoutine: !first);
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
        Record(snapshot, Night.Rounds.Round, Night.Rounds.Passed);
        Save(snapshot, isRoutine: false);
        return true;
    }

    /// <summary>The hero came back to life.</summary>
    public void TakeEndBack()
    {
        Snapshot!.m_IsOver = false;
        SaveMoment();
    }

    /// <summary>The first battle of a new player isn't worth a file.</summary>
    void Save(BattleSnapshot snapshot, bool isRoutine)
    {
        lastSave = Night.Time;
        snapshot.m_Number++;
        if (snapshot.m_Loadout!.IsTaught)
            Night.Loader.SaveSnapshot(snapshot, isRoutine);
    }

    /// <summary>The chest is his until he has all that is in it.</summary>
    public async Task Unpack(Rarity rarity, Task turn, Func<Task> open)
    {
        var chest = new ClaimedChest(rarity);
        claimedChests.Add(chest);
        try
        {
            await turn;
            chest.FreeOffers = World.Get<MechanicsData>(Hero).RefreshWeaponCount;
            await open();
        }
        finally
        {
            claimedChests.Remove(chest);
            Snapshot!.m_Choices++;
        }
    }

    /// <summary>Notes what is left in the chest that is open.</summary>
    public void LeaveInChest(Rarity? rest)
    {
        if (claimedChests.Find(static chest => chest.FreeOffers != null) is { } open)
            open.Rest = rest;
    }

    void Record(BattleSnapshot snapshot, int round, float roundTime)
    {
        Battle.Events.Drain(); // else what he touched in the last tick would be neither on the ground nor his
        (snapshot.m_EnemyGroupIndex, snapshot.m_RoundTime, snapshot.m_AsyncEnemyGroupIndex) = (round, roundTime, Night.Rounds.AsyncRound);
        snapshot.m_AsyncTime = Night.Rounds.AsyncPassed;
        Night.Rounds.CountThose(snapshot);
        (snapshot.m_GreatCreatures, snapshot.m_Crowds, snapshot.m_Time) = (Night.GreatOnes.Record(), Night.CommonOnes.Record(), Night.Time);
        Night.Loops.Record(snapshot);
        snapshot.m_SelectTimeLimitedReinforcement = Night.Help.Chosen?.Guid ?? Guid.Empty;
        (snapshot.m_LiquorPossessEffectData, snapshot.m_LiquorData) = ([.. Night.Drinks.Taken], Night.Drinks.Rules);
        snapshot.m_MaterialDictionary = Ground.WithMaterials(Night.Materials);
        HeroRecord.Write(Battle, snapshot);
        (snapshot.m_Coin, snapshot.m_Level, snapshot.m_ActivityCoin) = (Gains.Coin, Gains.Level, Gains.ActivityCoin);
        (snapshot.m_TreasureChestCount, snapshot.m_EndlessWeaponCount) = (Gains.TreasureChestCount, Night.IsEndless ? Gains.MaxWeaponCount : 0);
        List<ClaimedChest> inHand = claimedChests.FindAll(static chest => chest.Rest != null);
        (snapshot.m_CollectionList, snapshot.m_BattleTreasureChestDetails) = (Ground.CollectionList, [.. Ground.GetAllTreasureChest(),
            .. inHand.Select(chest => new BattleTreasureChestDetail { m_Rarity = chest.Rest!.Value, m_Pos = new Vector3(PlayerPos, 0) })]);
        snapshot.m_IsChoosing = Gains.IsChoosing;
        if (inHand.Find(static chest => chest.FreeOffers != null) is { FreeOffers: { } freeOffers })
            (snapshot.m_IsChoosing, snapshot.m_RefreshWeaponCount) = (true, freeOffers);
        (snapshot.m_BattlePropDetails, snapshot.m_PropsAtWork) = (Crates.GetAllProps(), Crates.RecordWork());
        (snapshot.m_Heals, snapshot.m_Magnets) = (Ground.Places<Buf<RestoreHpEvent>>(), Ground.Places<Magnet>());
        snapshot.m_Records = Ground.Places<Cd>();
        (snapshot.m_LastChoice, snapshot.m_GemWorth, snapshot.m_MagnetRound) = (Night.Choices.Since, Night.Choices.GemWorth, Night.Pickups.OfferedIn);
        (snapshot.m_ThingsOfRound, snapshot.m_CoinsIn) = (Night.Pickups.StillToCome, Night.Coins.Due);
        (snapshot.m_StagePets, snapshot.m_PetAddLucky) = Battle.Get<StagePets>().Record(World);
        snapshot.m_PetValues = Battle.Get<StagePets>().StagePetEntities.ConvertAll(pet => UnitMemory.Of(World, pet)!);
        Night.Festivals.Record(snapshot);
        foreach (IBattleSnapshotReceive system in Battle.Frame.All<IBattleSnapshotReceive>())
        {
            snapshot.ClearRecord(system);
            system.RecordBattleSnapshot(snapshot);
        }
        HeroRecord.WriteDeeds(Battle, snapshot.m_Deeds);
    }

    /// <summary>Puts the battle back to where it was saved. The waves go on from there by themselves.</summary>
    public void Restore(BattleSnapshot snapshot)
    {
        Night.Time = lastSave = snapshot.m_Time;
        Night.Help.Chosen = Database.Get<TimeLimitedReinforcementDatabase>().Find(snapshot.m_SelectTimeLimitedReinforcement);
        Night.Materials = snapshot.m_MaterialDictionary;
        World.Remove<Disabled>(Hero);
        if (Night.Map is ParkourMapConfig) // what he picks up there helps him for seconds
            snapshot.m_BattleWeaponDetails.FindAll(static slot => !slot.m_IsDefault).ForEach(slot => snapshot.RemoveWeapon(slot.m_Index));
        foreach (IBattleSnapshotReceive system in Battle.Frame.All<IBattleSnapshotReceive>())
            system.ReceiveBattleSnapshot(snapshot);
        Night.Drinks.Rules = snapshot.m_LiquorData; // what his blessings have changed is in it already
        (Gains.ActivityCoin, Gains.TreasureChestCount) = (snapshot.m_ActivityCoin, snapshot.m_TreasureChestCount);
        if (Night.IsEndless)
            Gains.MaxWeaponCount = snapshot.m_EndlessWeaponCount;
        Night.Help.Begin();
        PetFactory.Return(Battle, snapshot);
        Night.Festivals.Restore(snapshot);
        HeroRecord.Read(Battle, snapshot); // last, as blessings change what he can stand
        Night.Creatures.Change();
        Night.Scenes.SeenHits = snapshot.m_TotalHit; // nobody has touched him now
        Ground.CollectionList = snapshot.m_CollectionList;
        foreach (BattleTreasureChestDetail chest in snapshot.m_BattleTreasureChestDetails)
            Night.Pickups.GenerateTreasureChest(new Vector2(chest.m_Pos.X, chest.m_Pos.Y), chest.m_Rarity);
        snapshot.m_BattlePropDetails.ForEach(Crates.PutBack);
        snapshot.m_PropsAtWork.ForEach(Crates.GoOn);
        Night.Pickups.Return(snapshot);
        if (snapshot.m_LastChoice > 0)
            Night.Choices.GoOn(snapshot.m_LastChoice);
        Night.Choices.GemWorth = Math.Max(1, snapshot.m_GemWorth);
        Night.Camera.Size = Night.Scenes.UsualSize; // the rounds behind him may show more
        Night.Camera.FindHero();
        Recording = snapshot;
    }
}
