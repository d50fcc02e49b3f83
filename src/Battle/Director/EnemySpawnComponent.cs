namespace Vornhald.Battle.Director;

/// <summary>
/// The battle director: enters a battle, starts it, and ends it. There is one for the whole run of the game; all that
/// belongs to a single battle is in its <see cref="NightCourse"/>, whose parts the battle asks by <see cref="BattleContext.Night"/>.
/// Only what the rest of the game needs of them stands here, too.
/// </summary>
public sealed class EnemySpawnComponent : IEnemySpawnComponent
{
    readonly IBattleLoader loader;
    readonly IBattleScreens screens;
    readonly IBattleCamera camera;
    /// <summary>The night that is going on, or the one that is coming: who stays at home may already choose for it.</summary>
    internal NightCourse Night { get; private set; }

    public EnemySpawnComponent(IBattleLoader loader, IBattleScreens screens, IBattleCamera camera)
    {
        (this.loader, this.screens, this.camera) = (loader, screens, camera);
        Night = NextNight();
    }

    NightCourse NextNight() => new(this, loader, screens, camera);

    /// <summary>The player's choices for a night that boards count. They are set before it begins, and it takes them along.</summary>
    public RankedNight? Ranked { get; set; }

    /// <summary>A record for the player has been put somewhere. There is one at most while the game runs, so that whoever wants them all comes back.</summary>
    internal bool HasPutRecord { get; set; }

    /// <summary>Goes on with an interrupted battle.</summary>
    public Task EnterBattle<T>(BattleSnapshot snapshot) where T : class
    {
        MapConfig map = Content.Maps.Find(snapshot.m_MapGuid)
            ?? throw new InvalidOperationException($"The map {snapshot.m_MapGuid} of the interrupted battle doesn't exist any more.");
        return EnterBattle<T>(map, snapshot.m_MapMode, snapshot);
    }

    /// <summary>Goes from wherever the player is to a battle on the map, behind a loading form of the type.</summary>
    public async Task EnterBattle<T>(MapConfig map, MapMode mode, BattleSnapshot? snapshot) where T : class
    {
        if (Snapshot != null) // a night that couldn't be loaded leaves nothing to the next but the help that he has chosen
        {
            TimeLimitedReinforcementConfig? help = SelectTimeLimitedReinforcementConfig;
            Night = NextNight();
            SelectTimeLimitedReinforcementConfig = help;
        }
        Night.Mode = mode;
        Guid hero = snapshot?.m_HeroGuid ?? loader.CurrentHero.Hero;
        Guid skin = snapshot?.m_HeroSkinGuid ?? loader.CurrentHero.Skin;
        if (snapshot == null)
            Night.Diary.Begin(hero, skin, map, mode, Ranked);
        else
            Night.Diary.GoOn(snapshot);
        Snapshot!.m_Loadout ??= loader.Pack(hero, map);
        Night.Drinks.Take(snapshot, Ranked);
        Night.Drinks.PreInvokeStartEntries(hero);

        await screens.ShowLoading<T>(map, Content.Heroes.Find(hero)!);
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
        Night.Stories.PutItems();
    }

    async Task BeginAfterEntrance()
    {
        await Night.Scenes.PlayEnterBattleAnimation();
        await Begin(null);
    }

    async Task Begin(BattleSnapshot? snapshot)
    {
        screens.ShowDirection(true);
        await BattleStart(snapshot);
        await screens.OpenHud();
    }

    /// <summary>Prepares the night while the map is loaded, when the world and the hero are there.</summary>
    public Task BattlePrepare()
    {
        Night.Dice = new Random((int)Night.Battle.World.Random.NextUInt());
        Night.Creatures.LoadEnemy();
        return Task.CompletedTask;
    }

    /// <summary>Makes a running battle of a loaded one.</summary>
    async Task BattleStart(BattleSnapshot? snapshot)
    {
        const float DoubleSpeed = 1.5f;
        BattleContext battle = Night.Battle;
        if (snapshot != null)
            Night.Diary.Restore(snapshot);
        else
        {
            if (IsEndless)
                battle.Gains.MaxWeaponCount = 1; // the stores sell more room
            Night.Drinks.ExecuteExtraTreasureChestSpawnEffect();
            Night.Drinks.ExecuteExtraRandomPetCreateEffect();
            Night.Help.Begin(); // before it is written down what he can stand
            Night.Diary.SaveBattleSnapshot();
        }
        battle.Clock.GameSpeed = Snapshot?.m_MapSpeedMode == MapSpeedMode.Speed2X ? DoubleSpeed : 1;
        battle.Frame.SetGroup(BattleFrame.Weapons, enabled: true);
        Night.IsRunning = true;
        await Night.Rounds.SpawnEnemy(snapshot);
    }

    /// <summary>The director's part of a tick.</summary>
    public void Tick()
    {
        if (!Start)
            return;
        Night.Creatures.RenewIfChanged();
        Night.Groups.Tick();
        if (!Night.Battle.Clock.IsPaused)
            Time += Night.Battle.Clock.FrameDelta;
        Night.Rounds.Tick();
        Night.Choices.Tick();
        Night.Undertow.Tick();
        Night.Diary.Tick();
        Night.Help.Tick();
        Night.Battle.Gains.Rise(Night.Left).Forget();
        Night.Scenes.ShowWounds();
    }

    /// <summary>The window was left: the battle waits, unless something else already lies over it.</summary>
    public void OnApplicationPause()
    {
        if (Start && Night.Battle.Services.CenterControlComponent.GetOpeningFormCount() <= 1)
            screens.OpenPause();
    }

    /// <summary>The battle is won: nothing is hurt any more, but the world goes on.</summary>
    public void CloseBattle()
    {
        BattleFinish();
        Damage.Enabled = false;
    }

    /// <summary>The hero came back to life.</summary>
    public void ResumeBattle()
    {
        Night.Diary.TakeEndBack();
        Damage.Enabled = true;
        screens.ShowDirection(true);
    }

    /// <summary>The result is shown.</summary>
    public void BattleFinish()
    {
        Night.IsRunning = false;
        Night.Scenes.StopMusic();
    }

    /// <summary>Ends everything that belongs to the battle, and its world.</summary>
    public async Task ExitBattle()
    {
        CancellationTokenSource.Cancel();
        BattleFinish(); // a battle may be left without a result
        await Wait.Frames(2); // what was cancelled ends while its world still stands
        Night.Battle.Dispose();
        Night = NextNight();
        screens.ShowDirection(false);
    }

    public CancellationTokenSource CancellationTokenSource => Night.Leaving;
    public bool Start => Night.IsRunning;
    public MapMode MapMode => Night.Mode;
    public float Time { get => Night.Time; internal set => Night.Time = value; }
    public int Round => Night.Rounds.Round;
    public bool IsEndless => Night.IsEndless;
    public int EndlessLoopRound => Night.Loops.Loop;
    public int TotalEndlessRound => Night.Loops.TotalRounds;
    public bool MapModeIsStandardOrWildOrEndless => Night.IsForBoards;

    public BattleSnapshot? Snapshot => Night.Diary.Snapshot;
    public void SaveMoment() => Night.Diary.SaveMoment();
    public bool WriteEnd(BattleResult result) => Night.Diary.WriteEnd(result);
    public Task Unpack(Rarity rarity, Task turn, Func<Task> open) => Night.Diary.Unpack(rarity, turn, open);
    public void LeaveInChest(Rarity? rest) => Night.Diary.LeaveInChest(rest);

    public LiquorData LiquorData { get => Night.Drinks.Rules; set => Night.Drinks.Rules = value; }
    public LiquorReferenceData LiquorReferenceData => Night.Drinks.Hooks;
    public List<BartendPossessEffectData> BartendPossessEffectDatas => Night.Drinks.Taken;
    public void Drink(BartendPossessEffectData drink) => Night.Drinks.Drink(drink);
    public const float ReinforcementTime = Reinforcement.Duration;
    public TimeLimitedReinforcementConfig? SelectTimeLimitedReinforcementConfig { get => Night.Help.Chosen; set => Night.Help.Chosen = value; }

    public int EnemyCount => Night.Creatures.Fighting.Count;
    public EntityTemplate FindTemplate(Guid variant) => Night.Creatures.FindTemplate(variant);
    public Dictionary<Guid, int> MaterialDictionary => Night.Materials;
    /// <summary>The level that it brings comes with the next tick in which the battle goes on.</summary>
    public void GatherExp(float count) => Night.Battle.Gains.GainExp(Night.Choices.Gather(count));
    public void FindCoins(int count) => Night.Battle.Gains.ModifyCoin(count);
    public void PlayLevelUpEffect(float radiusAddition = 0, float damageAddition = 0, float repelDistanceAddition = 0, bool isSupper = false) =>
        Night.Scenes.PlayLevelUpEffect(radiusAddition, damageAddition, repelDistanceAddition, isSupper);

    /// <summary>Figures for those who write the waves.</summary>
    public string Figures => FormattableString.Invariant($"""
        Creatures {EnemyCount}
        Wave {Round}, {Night.Rounds.HpPerSecond} hp/s
        Damage {Damage.TotalDamage:F0}
        Held back {Night.Groups.BlockingRatio:F3}, {Night.Groups.BlockingTime:F3} s
        """);

    // Wishes of testers.
    public void Send(BaseEnemyGroupConfig group) => Night.Groups.StartSpawnGroups(group, Night.Left).Forget();
    public void PutRecord() => Night.Pickups.GenerateCdProps();
    public void LiftCurses()
    {
        Night.Battle.Get<EndlessFate>().LiftCurses(Night.Battle);
        Night.Creatures.Change(); // otherwise they would stay as strong until the next loop
    }

    DamageSystem Damage => Night.Battle.Frame.Find<DamageSystem>()!;
}
