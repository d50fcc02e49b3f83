namespace Vornhald.Battle.Director;

// The life of a battle: entered, started, closed, left.
public sealed partial class EnemySpawnComponent
{
    /// <summary>Goes on with an interrupted battle.</summary>
    public Task EnterBattle<T>(BattleSnapshot snapshot) where T : class
    {
        MapConfig map = Database.Get<MapDatabase>()!.Find(snapshot.m_MapGuid)
            ?? throw new InvalidOperationException($"The map {snapshot.m_MapGuid} of the interrupted battle doesn't exist any more.");
        return EnterBattle<T>(map, snapshot.m_MapMode, snapshot);
    }

    /// <summary>From wherever the player is to a battle on the map, behind a loading form of the type.</summary>
    public async Task EnterBattle<T>(MapConfig map, MapMode mode, BattleSnapshot? snapshot) where T : class
    {
        MapMode = mode;
        EndlessLoopRound = snapshot?.m_EndlessLoopRound ?? 0;
        RefreshTimeRatio = EnemyRefreshBlockingTimeRatio = 0;
        CancellationTokenSource = new CancellationTokenSource();
        Guid hero = snapshot?.m_HeroGuid ?? loader.CurrentHero.Hero;
        Guid skin = snapshot?.m_HeroSkinGuid ?? loader.CurrentHero.Skin;
        Snapshot = snapshot ?? NewSnapshot(hero, skin, map, mode);
        Snapshot.m_Loadout ??= loader.Pack(hero, map);
        Recording = snapshot == null ? Snapshot : null;
        TakeDrinks(snapshot);
        PreInvokeStartEntries(hero);

        await screens.ShowLoading<T>(map, Database.Get<HeroDatabase>()!.Find(hero)!);
        await screens.SetProgress(5);
        await loader.UnloadHall();
        screens.SetProgress(10).Forget();
        await loader.LoadMap(hero, skin, map.Guid, mode, snapshot, share => screens.SetProgress((int)(share * 100)).Forget());
        screens.LoadHud();
        await screens.SetProgress(100);
        screens.HideLoading();
        if (snapshot == null)
            BeginAfterEntrance().Forget();
        else
            await Begin(snapshot);
        PutStoryItems();
    }

    async Task BeginAfterEntrance()
    {
        await PlayEnterBattleAnimation();
        await Begin(null);
    }

    async Task Begin(BattleSnapshot? snapshot)
    {
        screens.ShowDirection(true);
        await BattleStart(snapshot);
        await screens.OpenHud();
    }

    /// <summary>Awaited while the map is loaded, when the world and the hero are there.</summary>
    public Task BattlePrepare()
    {
        dice = new Random((int)World.Random.NextUInt());
        LoadEnemy();
        return Task.CompletedTask;
    }

    /// <summary>From a loaded battle to a running one.</summary>
    public async Task BattleStart(BattleSnapshot? snapshot)
    {
        const float DoubleSpeed = 1.5f;
        if (snapshot != null)
            Restore(snapshot);
        else
        {
            if (IsEndless)
                Gains.MaxWeaponCount = 1; // the stores sell more room
            ExecuteExtraTreasureChestSpawnEffect();
            ExecuteExtraRandomPetCreateEffect();
            SaveBattleSnapshot();
            BeginReinforcement();
        }
        Battle.Clock.GameSpeed = Snapshot?.m_MapSpeedMode == MapSpeedMode.Speed2X ? DoubleSpeed : 1;
        Battle.Frame.SetGroup("WeaponSystemGroup", enabled: true);
        Start = true;
        await SpawnEnemy(snapshot);
    }

    /// <summary>The battle is won: nothing is hurt any more, but the world goes on.</summary>
    public void CloseBattle()
    {
        Start = false;
        StopMusic();
        Battle.Frame.Find<DamageSystem>()!.Enabled = false;
    }

    /// <summary>The hero came back to life.</summary>
    public void ResumeBattle()
    {
        Snapshot!.m_IsOver = false;
        SaveMoment();
        Battle.Frame.Find<DamageSystem>()!.Enabled = true;
        ShowDirection(true);
    }

    /// <summary>The result is shown.</summary>
    public void BattleFinish()
    {
        Start = false;
        StopMusic();
    }

    /// <summary>Ends everything that belongs to the battle, and its world.</summary>
    public async Task ExitBattle()
    {
        CancellationTokenSource.Cancel();
        Start = false;
        StopMusic(); // a battle may be left without a result
        queue.Clear();
        await Wait.Frames(2); // what was cancelled ends while its world still stands
        Battle.Dispose();
        Round = AsyncRound = EndlessLoopRound = TotalEndlessRound = 0;
        Time = RefreshTimeRatio = EnemyRefreshBlockingTimeRatio = BlockingTime = 0;
        enemies = null;
        EnemyDataDic = [];
        MaterialDictionary = [];
        Snapshot = Recording = null;
        roundTime = missed = lastSave = 0;
        greatOnes.Clear();
        returned.Clear();
        openChests.Clear();
        felledBosses.Clear();
        isInStore = false;
        SelectTimeLimitedReinforcementConfig = null;
        LiquorData = default;
        LiquorReferenceData = new LiquorReferenceData();
        screens.ShowDirection(false);
    }
}
