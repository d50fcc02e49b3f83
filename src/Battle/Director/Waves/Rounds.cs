namespace Vornhald.Battle.Director;

/// <summary>Two chains of groups: the ordered one is the clock of the battle, the other waits for its rounds.</summary>
sealed class Rounds(NightCourse night) : NightPart(night)
{
    /// <summary>The ordered group that comes now: the clock of the battle's progress.</summary>
    public int Round { get; private set; }
    public int AsyncRound { get; private set; }
    /// <summary>Battle time since the round began.</summary>
    public float Passed { get; private set; }
    /// <summary>Battle time since the group beside the rounds began; 0 while it waits for its round.</summary>
    public float AsyncPassed { get; private set; }
    bool hasAsyncBegun;
    /// <summary>Who has come of each sub-group, of the round and beside it.</summary>
    List<Entity>[] creatures = [], asyncCreatures = [];

    /// <summary>
    /// Whether the waves come. An interrupted battle stands nowhere before, and whoever wrote it down would send it back to its first
    /// round.
    /// </summary>
    public bool HasBegun { get; private set; }

    public void Tick()
    {
        Passed += Battle.Clock.Delta;
        AsyncPassed += hasAsyncBegun ? Battle.Clock.Delta : 0;
    }

    /// <summary>How many have come of the groups that are coming, so that nobody comes twice or never when the night goes on.</summary>
    public void CountThose(BattleSnapshot snapshot) =>
        (snapshot.m_Come, snapshot.m_AsyncCome) = (CountEach(creatures), CountEach(asyncCreatures));

    static List<int> CountEach(List<Entity>[] creatures) => [.. creatures.Select(static some => some.Count)];

    /// <summary>All waves of this battle; an endless run has others in each loop.</summary>
    public EnemyGroupConfigAsset Waves => Night.Map.GetEnemyGroupConfigAsset(Night.Mode, Night.Loops.Loop)
        ?? throw new InvalidOperationException($"The map {Night.Map.Name} has no waves for the mode {Night.Mode}.");

    /// <summary>Whether it is one of the two rounds before the boss of a tide, or his. A run has no tide.</summary>
    public bool IsEnding => !Night.IsForBoards && Night.Map is not ParkourMapConfig && Waves.EnemyGroupConfigs.Count is > 3 and int rounds
        && Round >= rounds - 3;

    /// <summary>Hit points that the round sends in a second, on average.</summary>
    public int HpPerSecond => Waves.EnemyGroupConfigs.ElementAtOrDefault(Round) is { MaxTime: > 0 } group
        ? (int)(group.EnemySubGroupConfigs.Sum(HpOf) / group.MaxTime) : 0;

    float HpOf(EnemySubGroupConfig subGroup) => subGroup.TotalCount / (float)Math.Max(1, subGroup.EnemyParams.Sum(static param => param.Weight))
        * subGroup.EnemyParams.Sum(param => param.Weight * (Night.Creatures.Templates.GetValueOrDefault(param.DataGuid)?.EnemyDataConfig.Hp ?? 0));

    /// <summary>Sends the waves, from where an interrupted battle stood.</summary>
    public async Task SpawnEnemy(BattleSnapshot? snapshot)
    {
        int round = snapshot?.m_EnemyGroupIndex ?? 0;
        if (round > 0)
        {
            for (int past = 0; past < round; past++)
                EnemySpawnGroupSwitchCallback(past, replayed: true);
            Night.Camera.FinishZoom();
            await Wait.EndOfFrame();
        }
        if (snapshot != null)
        {
            Night.Creatures.RenewIfChanged();
            Night.Creatures.BeginRound(round);
            Night.GreatOnes.Return(snapshot.m_GreatCreatures);
            Night.CommonOnes.Return(snapshot.m_Crowds);
        }
        SendWaves(Night.Loops.Begin(), snapshot);
        HasBegun = true;
        Night.Loops.OpenStores();
    }

    /// <summary>A new loop comes.</summary>
    public void StartOver() => (Round, AsyncRound, hasAsyncBegun, AsyncPassed) = (0, 0, false, 0);

    /// <summary>All that comes by itself, from the start or from where an interrupted night stood.</summary>
    public void SendWaves(CancellationToken left, BattleSnapshot? interrupted = null)
    {
        if (Night.Map.IsBeginnerMap)
        {
            Night.Lessons.BeginnerSpawnEnemy(left).Forget();
            return;
        }
        Night.Coins.CoinPropPutLogic(interrupted, left).Forget();
        interrupted?.m_ThingsOfRound?.ForEach(thing => Night.Pickups.PutLater((int)thing.X, thing.Y, left));
        SyncSpawnEnemy(interrupted, left).Forget();
        AsyncSpawnEnemy(interrupted, left).Forget();
        Night.Company.Keep(left).Forget();
        Night.Run.CheckParkour(isPlanned: interrupted?.m_ThingsOfRound != null, left);
    }

    /// <summary>The rounds, one after the other.</summary>
    async Task SyncSpawnEnemy(BattleSnapshot? interrupted, CancellationToken left)
    {
        EnemyGroupConfigAsset waves = Waves;
        PickupSchedule pickups = Night.Pickups.Plan(waves);
        for (int round = interrupted?.m_EnemyGroupIndex ?? 0; round < waves.EnemyGroupConfigs.Count; round++)
        {
            EnemyGroupConfig group = waves.EnemyGroupConfigs[round];
            if (Night.IsEndless && !group.IsUsedIn(Night.Loops.Loop))
                continue;
            await RunRound(round, group, pickups, interrupted, left);
            interrupted = null;
            if (round < waves.EnemyGroupConfigs.Count - 1)
                Night.Diary.SaveBattleSnapshot();
            TellProgress(round);
        }
    }

    async Task RunRound(int round, EnemyGroupConfig group, PickupSchedule pickups, BattleSnapshot? interrupted, CancellationToken left)
    {
        float past = interrupted?.m_RoundTime ?? 0;
        Passed = Begun(past);
        if (Night.IsEndless)
            Night.Loops.BeginRound(isNew: past <= 0);
        EnemyGroupConfig wave = Crowds.For(Waves, round, Night.IsForBoards ? 0 : Crowds.Strength(Battle));
        creatures = Night.Groups.Muster(wave, past, interrupted?.m_Come);
        Begin(round);
        EnemySpawnGroupSwitchCallback(round, replayed: false);
        Battle.Frame.Find<GroundLoot>()?.ResetAllFarExp();
        Night.Scenes.PlayWave(group.StageIndex).Forget();
        if (past == 0)
            await Night.Festivals.Come(round, left);
        Task coming = Night.Groups.StartSpawnGroups(wave, left, past, creatures);
        if (Night.IsRunning && (past == 0 || interrupted?.m_ThingsOfRound == null))
            Night.Pickups.Put(pickups, round, group.MaxTime, past, left);
        await coming;
    }

    /// <summary>A group that comes has always begun: at 0 the night would go on before it, and all would come that has come already.</summary>
    static float Begun(float past) => Math.Max(past, BattleClock.Tick);

    public void Begin(int round)
    {
        Round = round;
        Night.Creatures.BeginRound(round);
    }

    /// <summary>Groups beside the rounds, each held back until its rounds have come.</summary>
    async Task AsyncSpawnEnemy(BattleSnapshot? interrupted, CancellationToken left)
    {
        List<AsyncEnemyGroupConfig> groups = Waves.AsyncEnemyGroupConfigs;
        for (AsyncRound = interrupted?.m_AsyncEnemyGroupIndex ?? 0; AsyncRound < groups.Count; AsyncRound++)
        {
            AsyncEnemyGroupConfig group = groups[AsyncRound];
            float past = interrupted?.m_AsyncTime ?? 0;
            (hasAsyncBegun, AsyncPassed) = (false, past);
            asyncCreatures = Night.Groups.Muster(group, past, interrupted?.m_AsyncCome);
            interrupted = null;
            await Wait.Until(() => Round >= group.RoundRange.X, left);
            (hasAsyncBegun, AsyncPassed) = (true, Begun(past));
            if (Round <= group.RoundRange.Y || past > 0) // it may be too late, as endless runs leave out rounds
                await Night.Groups.StartSpawnGroups(group, left, past, asyncCreatures);
        }
        (hasAsyncBegun, AsyncPassed) = (false, 0);
    }

    /// <summary>What a new round changes besides its creatures.</summary>
    void EnemySpawnGroupSwitchCallback(int round, bool replayed)
    {
        const int FirstMagnetOffer = 10, SecondMagnetOffer = 22;
        if (!Night.IsRunning)
            return;
        if (round == (Night.IsEndless ? 9 : 19))
            Night.Scenes.ShowMore();
        if (!replayed && round is FirstMagnetOffer or SecondMagnetOffer && Night.Mode is not (MapMode.Standard or MapMode.Wild))
            Night.Pickups.MagnetAdRewardLogic(round).Forget();
    }

    /// <summary>Reports how far new players come. Whoever has won once is none any more.</summary>
    void TellProgress(int round)
    {
        if (Battle.Loadout.HasWon || Battle.Frame.Find<NightLedger>() is not { } statistics)
            return;
        Night.Loader.Analytics?.Track("play_independently", ("enemy_group_index", round), ("hero_level", Gains.Level),
            ("death_num", statistics.DeadCount), ("cur_weapon_detail", Gains.WeaponDictionary.ConvertAll(Describe)), ("time", Night.Time));
    }

    static Dictionary<string, string> Describe(WeaponDetail weapon) => new()
    {
        ["weapon_name"] = weapon.WeaponConfig.Name.Key,
        ["part_list"] = string.Join("、", weapon.WeaponParts.Select(static part => part.Name.Key)),
        ["evo_type"] = weapon.WeaponEvoType.ToString(),
    };
}
