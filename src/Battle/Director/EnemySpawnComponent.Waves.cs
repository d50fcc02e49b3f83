namespace Vornhald.Battle.Director;

// Two chains of groups: the ordered one is the clock of the battle, the other waits for its rounds.
public sealed partial class EnemySpawnComponent
{
    /// <summary>All waves of this battle; an endless run has others in each loop.</summary>
    EnemyGroupConfigAsset Waves => loader.MapConfig!.GetEnemyGroupConfigAsset(MapMode, EndlessLoopRound)
        ?? throw new InvalidOperationException($"The map {loader.MapConfig.Name} has no waves for the mode {MapMode}.");

    /// <summary>Sends the waves, from where an interrupted battle stood.</summary>
    public async Task SpawnEnemy(BattleSnapshot? snapshot)
    {
        int round = snapshot?.m_EnemyGroupIndex ?? 0;
        if (round > 0)
        {
            for (int past = 0; past < round; past++)
                EnemySpawnGroupSwitchCallback(past, replayed: true);
            camera.FinishZoom();
            await Wait.EndOfFrame();
        }
        if (snapshot != null)
            ReturnGreat(snapshot.m_GreatCreatures);
        SendWaves(round, snapshot?.m_AsyncEnemyGroupIndex ?? 0, BeginLoop(), snapshot?.m_RoundTime ?? 0);
        felledBosses.ForEach(boss => Battle.Start(_ => OpenStore(boss, Left)));
    }

    void SendWaves(int round, int asyncRound, CancellationToken left, float past = 0)
    {
        missed = past;
        if (loader.MapConfig!.IsBeginnerMap)
        {
            BeginnerSpawnEnemy(left).Forget();
            return;
        }
        CoinPropPutLogic(left).Forget();
        SyncSpawnEnemy(round, left).Forget();
        AsyncSpawnEnemy(asyncRound, left).Forget();
        CheckParkour(left);
    }

    /// <summary>The rounds, one after the other.</summary>
    public async Task SyncSpawnEnemy(int first, CancellationToken left)
    {
        EnemyGroupConfigAsset waves = Waves;
        var pickups = new PickupSchedule(waves, MapModeIsStandardOrWildOrEndless || loader.MapConfig is ParkourMapConfig ? null : Database.Get<MapDatabase>(), FestivalContents<SpecialPropSpawnConfig>(), dice);
        for (int round = first; round < waves.EnemyGroupConfigs.Count; round++)
        {
            EnemyGroupConfig group = waves.EnemyGroupConfigs[round];
            if (IsEndless && !group.IsUsedIn(EndlessLoopRound))
                continue;
            await RunRound(round, group, pickups, left);
            missed = 0;
            if (round < waves.EnemyGroupConfigs.Count - 1)
                SaveBattleSnapshot();
            TellProgress(round);
        }
    }

    async Task RunRound(int round, EnemyGroupConfig group, PickupSchedule pickups, CancellationToken left)
    {
        float past = roundTime = missed;
        if (IsEndless)
        {
            TotalEndlessRound += past > 0 ? 0 : 1;
            Battle.News.EndlessRoundBegan?.Invoke();
        }
        BeginRound(round);
        EnemySpawnGroupSwitchCallback(round, replayed: false);
        Ground?.ResetAllFarExp();
        if (past == 0)
            await SpawnFestivalGroups(round, left);
        Task creatures = StartSpawnGroups(group, left, past);
        if (Start)
        {
            PutPickups(pickups, round, group.MaxTime, left);
            PlayMusic(group.StageIndex);
        }
        await creatures;
    }

    /// <param name="past">So much of it has been before the game was closed.</param>
    public Task StartSpawnGroups(BaseEnemyGroupConfig group, CancellationToken left, float past = 0) =>
        Task.WhenAll(group.EnemySubGroupConfigs.ConvertAll(subGroup => StartSpawnGroup(group, subGroup, left, past)));

    /// <summary>Groups beside the rounds, each held back until its rounds have come.</summary>
    public async Task AsyncSpawnEnemy(int first, CancellationToken left)
    {
        List<AsyncEnemyGroupConfig> groups = Waves.AsyncEnemyGroupConfigs;
        for (AsyncRound = first; AsyncRound < groups.Count; AsyncRound++)
        {
            AsyncEnemyGroupConfig group = groups[AsyncRound];
            await Wait.Until(() => Round >= group.RoundRange.X, left);
            if (Round <= group.RoundRange.Y) // it may be too late, as endless runs leave out rounds
                await StartSpawnGroups(group, left);
        }
    }

    void PlayMusic(int stage)
    {
        if (music == null && loader.MapConfig!.BgmEventReference is not "" and { } path)
            music = Services.AudioEvent.StartEvent(path, autoRelease: false);
        Services.AudioEvent.SetStage(stage);
    }

    /// <summary>What a new round changes besides its creatures.</summary>
    void EnemySpawnGroupSwitchCallback(int round, bool replayed)
    {
        const int FirstMagnetOffer = 10, SecondMagnetOffer = 22;
        if (!Start)
            return;
        if (round == (IsEndless ? 9 : 19))
            camera.Zoom(LateSize, ZoomSeconds);
        if (!replayed && round is FirstMagnetOffer or SecondMagnetOffer && MapMode is not (MapMode.Standard or MapMode.Wild))
            MagnetAdRewardLogic(round).Forget();
    }

    /// <summary>How far new players come. Whoever has won once is none any more.</summary>
    void TellProgress(int round)
    {
        if (Battle.Loadout.HasWon || Battle.Frame.Find<OuterSystem.LevelStatisticsSystem>() is not { } statistics)
            return;
        loader.Analytics?.Track("play_independently", ("enemy_group_index", round), ("hero_level", Gains.Level),
            ("death_num", statistics.DeadCount), ("cur_weapon_detail", Gains.WeaponDictionary.ConvertAll(Describe)), ("time", Time));
    }

    static Dictionary<string, string> Describe(WeaponDetail weapon) => new()
    {
        ["weapon_name"] = weapon.WeaponConfig.Name.Key,
        ["part_list"] = string.Join("、", weapon.WeaponParts.Select(static part => part.Name.Key)),
        ["evo_type"] = weapon.WeaponEvoType.ToString(),
    };
}
